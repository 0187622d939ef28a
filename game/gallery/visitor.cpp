#include "engine/animation/animator.h"
#include "game/camera/camera_follow.h"
#include "game/flow/menu.h"
#include "game/hero/hero_controller.h"
#include "game/world/world.h"

namespace {

// A hero who needs no player: he walks to a place and stays there. Play begins with him.
class Visitor : public HeroController {
 public:
  float speed = 4;
  Ref<Transform> goal;

  void Create() override {
    thisRigidBody = object().Get<Body>();
    World::hero = object();
    World::myHeroController = this;
    Menu::menuActive = false;
    Menu::gameStarted = true;
  }
  void Start() override {
    CameraFollow::hero = transform();
    if (Ref<Menu> menu = Menu::Instance()) menu->menuType = Menu::GAME_MENU;
  }
  void Frame() override {}
  void Late() override {}
  void Step() override {
    bool walks = transform().position().x < goal->position().x;
    thisRigidBody->velocity.x = walks ? speed : 0;
    object().Get<Animator>()->SetBool("walks", walks);
  }

 private:
  BOOST_DESCRIBE_CLASS(Visitor, (HeroController), (speed, goal), (), ())
};

COMPONENTS(Visitor);

}  // namespace
