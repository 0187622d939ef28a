/*
 * Unlocks achievements when a collider enters, one for each entry of the object's list.
 */
#include <vector>

#include "engine/physics/collider.h"
#include "game/platform/vellix_achievement.h"

namespace {

// A place that is only reached by a feat.
class AchievementTrigger : public Component {
 public:
  enum ACHIEVEMENT { UNBURNED, FEARFIRE };

  std::vector<ACHIEVEMENT> mAchievment;

  void TriggerEnter(Collider&) override {
    // One place can grant both feats. Whatever isn't UNBURNED counts as FEARFIRE, so a new value
    // needs its own branch.
    for (ACHIEVEMENT feat : mAchievment)
      if (feat == UNBURNED) VellixAchievement::UnlockTheUnburned();
      else VellixAchievement::UnlockFearFire();
  }

 private:
  BOOST_DESCRIBE_NESTED_ENUM(ACHIEVEMENT, UNBURNED, FEARFIRE)
  BOOST_DESCRIBE_CLASS(AchievementTrigger, (Component), (mAchievment), (), ())
};

COMPONENTS(AchievementTrigger);

}  // namespace
