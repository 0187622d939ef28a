// What words do to a turret: they are its target, or it overlooks the hero, or it breaks down.
#include "engine/resources/proof.h"
#include "game/machines/turret.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/world.h"
#include "game/world/assets.h"

namespace {

const std::vector<std::string> kTargets{"prey", "mark", "target"};
const std::vector<std::string> kOverlooks{"ignore", "stealth", "evade", "hide", "avoid"};
// Its clip has a flag for each of these.
const std::vector<std::string> kBreaks{"error", "irritate", "distract", "glitch", "failure",
                                       "jam",   "stall",    "disable",  "damage", "deactivate"};

bool Among(const std::vector<std::string>& words, const std::string& word) {
  return std::find(words.begin(), words.end(), word) != words.end();
}

// Takes the place of Assets on a turret. A reaction lasts until its word goes away as a whole.
class Assets_Shoot : public Assets {
 public:
  Ref<Shoot> shootScript;

  void ActivateAsset(bool condition, const std::string& wordCraft,
                     Ref<Transform> wcCenterLetter) override {
    CheckAchivement(wordCraft);
    if (Among(kTargets, wordCraft)) {
      PassTransformToShoot(condition, wcCenterLetter);
      VellixAchievement::UnlockTarget();
    } else if (Among(kBreaks, wordCraft)) {
      GoToState(wordCraft, condition);
    } else if (Among(kOverlooks, wordCraft)) {
      shootScript->ignore = condition;
    }
  }

  void Check(Proof& proof) override {
    for (const std::string& word : kBreaks) proof.ExpectParameter(myAnimator, word, "myAnimator");
  }

 private:
  void PassTransformToShoot(bool condition, Ref<Transform> newTarget) const {
    if (condition) shootScript->ReplaceTargetWith(newTarget);
    else if (World::hero) shootScript->ReplaceTargetWith(World::hero->transform());
  }
  void GoToState(const std::string& wordCraft, bool condition) const {
    SetFlag(wordCraft, condition);
    shootScript->Error(condition);
  }

  BOOST_DESCRIBE_CLASS(Assets_Shoot, (Assets), (shootScript), (), ())
};
COMPONENTS(Assets_Shoot);

}  // namespace
