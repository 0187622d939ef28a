// He stands before a scene that only shows him something. Once its clip has said "MayGoOn", whoever
// presses a key has seen enough: he goes on, and so does the scene, in one picture with him.
#include "engine/object/object.h"
#include "game/input/my_input.h"
#include "game/play/hero.h"
#include "game/play/world.h"

namespace {

class Onlooker : public Component {
 public:
  Ref<Object> eye;  // a SceneView, that films until then; none: the scene's own camera does

  void MayGoOn() { Run(LetHimGo()); }

 private:
  static bool LooksOn() {
    Ref<Hero> hero = World::myHeroController;
    return hero && hero->blockMovent && !Hero::heroDied;
  }

  Routine LetHimGo() {
    while (LooksOn() && !MyInput::PlayerGoesOn()) co_await NextFrame();
    if (!LooksOn()) co_return;
    World::myHeroController->AllowMovement();
    if (eye) eye->Send("GoAlong");
    else object().Send("ResetCameraCinematics");
  }

  BOOST_DESCRIBE_CLASS(Onlooker, (Component), (eye, MayGoOn), (), ())
};

COMPONENTS(Onlooker);

}  // namespace
