// What the hate's clips make happen.
#include "game/foundation/part_of.h"
#include "game/monsters/hate_monster.h"
#include "game/monsters/monster_switches.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"

namespace {

// Stands beside its animator.
class HateMonsterEvents : public PartOf<HateMonster> {
 public:
  // ---- how it moves
  void Jump() { whole().Jump(); }
  // Only the stored speed is cleared; if it still walks, SpeedDirection builds that up again from
  // 0.
  void DoNotMoveX() { whole().movingSpeed = 0; }
  // When it is repelled by a light on its left, it now flies to the right at full speed.
  void RepellInAir() { whole().repellgroundTouch = false; }
  // From here on a light on its left leaves it standing instead.
  void RepellOnGround() { whole().repellgroundTouch = true; }
  void ResetJumpOnTrigger() { whole().ResetJumpOnTrigger(); }
  void ResetOneTimeAnimation() { whole().ResetOneTimeAnimation(); }
  // HateMonster::Rage sets this flag, and each roar of Agro clears it as well.
  void ResetLetterHit() { object().Get<Animator>()->SetBool("letterHit", false); }
  // The check sits on the monster's own object, not beside the animator.
  void InkularityPossible() { whole().object().Get<InkularityCheck>()->inkularityPossible = true; }

  // ---- whom it has caught: the clip has a picture of him
  void HideOriginalHero() {
    if (World::myHeroController) World::myHeroController->HideHeroSprites(true);
  }

  // ---- its music
  void GetHateMusic() {
    // The first one named "hate" is taken, so there has to be at least one.
    Menu::LoadSpecialMusicAudio(Named(AudioMixer::staticGameMusic, "hate")[0], true);
  }
  void StartHateMusic() { whole().StartHateMusic(); }
  void StopHateMusic() { whole().StopHateMusic(); }

 private:
  BOOST_DESCRIBE_CLASS(HateMonsterEvents, (Component),
                       (Jump, DoNotMoveX, RepellInAir, RepellOnGround, ResetJumpOnTrigger,
                        ResetOneTimeAnimation, ResetLetterHit, InkularityPossible, HideOriginalHero,
                        GetHateMusic, StartHateMusic, StopHateMusic),
                       (), ())
};

COMPONENTS(HateMonsterEvents);

}  // namespace
