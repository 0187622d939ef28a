#include "game/hero/hero_controller.h"
#include "game/play/game_flow.h"
#include "game/play/world.h"

namespace {

// Leads the hero to a place without a player; from there on he is free. Play begins with him.
class Visitor : public Component {
 public:
  static constexpr int kOrder = 1;  // the hero first

  float speed = 4;
  Ref<Transform> goal;

  void Start() override {
    Menu::menuActive = false;
    Menu::gameStarted = true;
    if (Ref<GameFlow> menu = GameFlow::Instance()) menu->menuType = GameFlow::GAME_MENU;
    hero_ = object().Get<HeroController>();
    World::hero = object();  // rain falls on him
    hero_->heroAssembling = false;
    hero_->heroIsgrounded = true;
    hero_->blockMovent.By(*this, {.runs = speed});
    hero_->SwitchFeetColliders(true, false);
  }

  void Frame() override {
    if (!hero_->errand().runs) return;
    if (transform().position().x >= goal->position().x) hero_->LetGo(*this);
    hero_->animator->SetFloat("walkRawInput", 1);
    hero_->animator->SetFloat("WalkRunIndex", speed / hero_->runningSpeed());
  }

 private:
  Ref<HeroController> hero_;

  BOOST_DESCRIBE_CLASS(Visitor, (Component), (speed, goal), (), ())
};

COMPONENTS(Visitor);

}  // namespace
