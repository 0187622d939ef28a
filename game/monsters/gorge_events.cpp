// What the gorge's clips and its tongue make happen.
#include "game/foundation/part_of.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/gorge.h"

namespace {

constexpr float kKnock = 9;       // units a second
constexpr float kComesRound = 1;  // seconds

// Stands beside its animator.
class GorgeAnimationEvents : public PartOf<Gorge> {
 public:
  // ---- moved by clips of one that lurks deep below the road
  bool lerpGorge = false;
  float gorgePositionLerpIndex = 0;  // how far it has come up to its catch

  void Frame() override {
    if (lerpGorge) whole().RiseToCatch(gorgePositionLerpIndex);
  }
  void EnableEatTriggers(bool condition) { whole().EnableEatTriggers(condition); }
  void StomachReactions() { whole().StomachReactions(); }

  // ---- who stands by as it wakes
  void KnockOutHero() {
    if (Ref<HeroController> hero = HeroController::Instance())
      hero->KnockOutHero(kKnock, 1, kComesRound);
  }
  void BlockHeroMovement() {
    if (Ref<HeroController> hero = HeroController::Instance()) hero->BlockMovementToIdle();
  }
  void ReleaseHeroMovement() {
    if (Ref<HeroController> hero = HeroController::Instance()) hero->AllowMovement();
  }

 private:
  BOOST_DESCRIBE_CLASS(GorgeAnimationEvents, (Component),
                       (lerpGorge, gorgePositionLerpIndex, EnableEatTriggers, StomachReactions,
                        KnockOutHero, BlockHeroMovement, ReleaseHeroMovement),
                       (), ())
};

class GorgeTongue : public PartOf<Gorge> {
 public:
  void TriggerEnter(Collider& other) override { whole().Lick(other); }

 private:
  BOOST_DESCRIBE_CLASS(GorgeTongue, (Component), (), (), ())
};

COMPONENTS(GorgeAnimationEvents, GorgeTongue);

}  // namespace
