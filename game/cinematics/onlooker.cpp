// He stands before a scene that only shows him something. Once its clip has said "MayGoOn", whoever
// presses a key has seen enough: he goes on, and so does the scene, in one picture with him.
// Whoever has held a key all the time strolls on beside it. Where nothing lies beyond it, the scene
// hurries, and so it does where he has left it behind.
#include <cmath>

#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "game/camera/camera_manager.h"
#include "game/input/my_input.h"
#include "game/play/hero.h"
#include "game/play/world.h"

namespace {

constexpr float kStroll = 0.25f;  // of his running speed
constexpr float kMeanwhile = 2;   // times as fast goes the scene beside him,
constexpr float kHurries = 3;     // times as fast
constexpr float kWide = 5;        // units to both sides of its place that are a part of the scene

class Onlooker : public Component {
 public:
  Ref<Object> eye;       // a SceneView, that films until then; none: the scene's own camera does
  bool hurries = false;  // he has nowhere to go, so his key moves on the clip in place of him

  void MayGoOn() { Run(hurries ? HurryOn() : LetHimGo()); }

 private:
  static bool LooksOn() {
    Ref<Hero> hero = World::myHeroController;
    return hero && hero->blockMovent && !Hero::heroDied;
  }

  Routine LetHimGo() {
    for (; LooksOn() && !MyInput::PlayerGoesOn(); co_await NextFrame())
      if (eye) Stroll(MyInput::GetHorizontalAxisValue());
    Pace() = 1;
    if (!LooksOn()) co_return;
    World::myHeroController->AllowMovement();
    if (eye) eye->Send("GoAlong");
    else object().Send("ResetCameraCinematics");
    for (;; co_await NextFrame())
      Pace() = myClasses::CameraManager::ShowsAt(transform().position().x, kWide) ? 1 : kHurries;
  }

  float& Pace() const { return object().Get<Animator>()->speed; }

  // So slowly that both fit into one picture until it is over.
  void Stroll(float way) {
    Hero& hero = *World::myHeroController;
    Pace() = way == 0 ? 1 : kMeanwhile;
    if (way == 0) return hero.blockMovent.By({}, {.rests = true});
    hero.blockMovent.By({}, {.runs = std::copysign(kStroll, way) * hero.runningSpeed()});
    eye->Send("TakeHimIn");
  }

  Routine HurryOn() {
    Animator& clip = *object().Get<Animator>();
    const std::string moment = clip.state();
    for (; clip.state() == moment; co_await NextFrame())
      if (MyInput::PlayerGoesOn()) clip.speed = kHurries;
    clip.speed = 1;
  }

  BOOST_DESCRIBE_CLASS(Onlooker, (Component), (eye, hurries, MayGoOn), (), ())
};

COMPONENTS(Onlooker);

}  // namespace
