// What words do to a turret: they are its target, or it overlooks the hero, or it breaks down.
#include "engine/resources/proof.h"
#include "game/machines/turret.h"
#include "game/platform/vellix_achievement.h"
#include "game/world/assets.h"

namespace {

using Words = std::vector<std::string_view>;
const Words kTargets{"prey", "mark", "target"};
const Words kOverlooks{"ignore", "stealth", "evade", "hide", "avoid"};
const Words kBreaks{"error", "irritate", "distract", "glitch", "failure",
                    "jam",   "stall",    "disable",  "damage", "deactivate"};

bool IsOneOf(const Words& words, const std::string& word) {
  return std::find(words.begin(), words.end(), word) != words.end();
}

// Stands on a turret in place of Assets.
class Assets_Shoot : public Assets {
 public:
  Ref<Shoot> shootScript;

  void ActivateAsset(bool condition, const std::string& wordCraft,
                     Ref<Transform> middleLetter) override {
    if (condition) CheckAchivement(wordCraft);
    if (IsOneOf(kTargets, wordCraft)) {
      shootScript->target = condition ? middleLetter : nullptr;  // none: the hero
      VellixAchievement::UnlockTarget();
    } else if (IsOneOf(kOverlooks, wordCraft)) {
      shootScript->ignore = condition;
    } else if (IsOneOf(kBreaks, wordCraft)) {
      shootScript->error = condition;
      SetFlag("error", condition);
      SetFlag(wordCraft, condition);  // its clip may have something for just this one
    } else if (condition) {
      Trigger(wordCraft);  // what it has for others it shows once
    }
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(shootScript), "shootScript", "the turret that its words drive");
    proof.ExpectParameter(myAnimator, "error", "myAnimator");
  }

 private:
  BOOST_DESCRIBE_CLASS(Assets_Shoot, (Assets), (shootScript), (), ())
};
COMPONENTS(Assets_Shoot);

}  // namespace
