// What feels the hate's surroundings: its back, its mouth, its soles, and what hits it from above.
#include "game/environment/danger.h"
#include "game/foundation/part_of.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/hate_monster.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"

namespace {

// Soles kill only while the hate above them is awake and isn't already ripping off his head; soles
// with no HateMonster above them never do.
bool StepsOnHim(const Object& soles) {
  Ref<HateMonster> hate = soles.GetAbove<HateMonster>();
  return hate && hate->activate && !hate->rippingHerosHead;
}
void StepOnHim(Hero&, Object& soles) { soles.GetAbove<HateMonster>()->StepOnHero(); }

const Register<Death> death{{"hate_soles",
                             {.animation = "spikes_death",
                              .sound = "pierced",
                              .body = Death::Sinks,
                              .kills = StepsOnHim,
                              .also = StepOnHim}}};

}  // namespace

// Each trigger plays one part, picked by triggerType. triggerActive makes it fire once: crush and
// rip_head stay spent, head is armed again when he leaves.
class HateMonsterReactionTriggers : public PartOf<HateMonster> {
 public:
  enum Type { crush, head, rip_head };
  Type triggerType = crush;

  void TriggerEnter(Collider& other) override {
    if (!IsAwake()) return;
    if (triggerType == crush && other.object().tag() == "stone_death") {
      triggerActive = false;
      whole().Crush();
    } else if (triggerType == head && other.object().tag() == "Player") {
      Ref<HeroController> hero = HeroController::Instance();
      // Only a hero in the air who isn't rising lands on it: at a velocity.y of -4 he bounces, at
      // 2 he passes. Returning here leaves the trigger armed.
      if (!hero || whole().rippingHerosHead || hero->heroIsgrounded ||
          hero->thisRigidBody->velocity.y > 0)
        return;
      triggerActive = false;
      hero->MarioJump();
      whole().Bump();
    }
  }

  // Whoever leaves golden light is caught then.
  void TriggerStay(Collider& other) override {
    // Asked for as long as he stays inside, since the light may go out or the hate may land after
    // he has entered.
    if (triggerType != rip_head || !IsAwake() || other.object().tag() != "Player") return;
    Ref<HeroController> hero = HeroController::Instance();
    if (!hero || Hero::heroDied || World::bossFightWon || !whole().IsGrounded() ||
        whole().teleporting ||
        WordCraft::GoldenLightIntersectsWithPoint(hero->transform().position()))
      return;
    triggerActive = false;
    if (!whole().inkularityStarted) whole().RippHerosHead(*hero);
  }

  void TriggerExit(Collider& other) override {
    // This can't ask IsAwake() first: triggerActive is false after a bump, so the head would never
    // be armed again.
    if (triggerType == head && other.object().tag() == "Player") triggerActive = true;
  }

 private:
  bool IsAwake() const { return triggerActive && whole().activate && !Menu::IsOpen(); }

  bool triggerActive = true;

  BOOST_DESCRIBE_NESTED_ENUM(Type, crush, head, rip_head)
  BOOST_DESCRIBE_CLASS(HateMonsterReactionTriggers, (Component), (triggerType), (), ())
};
COMPONENTS(HateMonsterReactionTriggers);
