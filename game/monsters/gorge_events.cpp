// What the gorge's clips and its tongue make happen.
#include "engine/resources/proof.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/gorge.h"

namespace {

constexpr float kKnock = 9, kComesRound = 1;

// Stands beside its animator.
class GorgeAnimationEvents : public Component {
 public:
  // ---- moved by clips of one that lurks deep below the road
  bool lerpGorge = false;
  float gorgePositionLerpIndex = 0;  // how far it has come up to its catch

  void Create() override { gorge_ = object().GetAbove<Gorge>(); }
  void Frame() override {
    if (lerpGorge) gorge_->RiseToCatch(gorgePositionLerpIndex);
  }
  void Check(Proof& proof) override {
    proof.Expect(bool(object().GetAbove<Gorge>()), "enabled", "a Gorge here or above");
  }

  void EnableEatTriggers(bool condition) { gorge_->EnableEatTriggers(condition); }
  void StomachReactions() { gorge_->StomachReactions(); }
  // It needs nobody to tell it where its tongue is, nor what a word has done.
  void GetLocalTongueSnapHeight() {}
  void WordCraftGorge() {}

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
  Ref<Gorge> gorge_;

  BOOST_DESCRIBE_CLASS(GorgeAnimationEvents, (Component),
                       (lerpGorge, gorgePositionLerpIndex, EnableEatTriggers, StomachReactions,
                        GetLocalTongueSnapHeight, WordCraftGorge, KnockOutHero, BlockHeroMovement,
                        ReleaseHeroMovement),
                       (), ())
};

class GorgeTongue : public Component {
 public:
  void TriggerEnter(Collider& other) override { object().GetAbove<Gorge>()->Lick(other); }
  void Check(Proof& proof) override {
    proof.Expect(bool(object().GetAbove<Gorge>()), "enabled", "a Gorge above");
  }

 private:
  BOOST_DESCRIBE_CLASS(GorgeTongue, (Component), (), (), ())
};

COMPONENTS(GorgeAnimationEvents, GorgeTongue);

}  // namespace
