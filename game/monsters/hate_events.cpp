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
  // ---- how it moves; it goes on by itself
  void Jump() { whole().Jump(); }
  void DoNotMoveX() { whole().movingSpeed = 0; }
  void MoveX() {}
  void RepellInAir() { whole().repellgroundTouch = false; }
  void RepellOnGround() { whole().repellgroundTouch = true; }

  // ---- what has ended
  void PlayingAggro() { whole().aggroAnimationPlaying = true; }
  void NotPlayingAgro() { whole().aggroAnimationPlaying = false; }
  void ResetLetterHit() { whole().ResetLetterHit(); }
  void ResetJumpOnTrigger() { whole().ResetJumpOnTrigger(); }
  void ResetOneTimeAnimation() { whole().ResetOneTimeAnimation(); }

  // ---- whom it has caught: the clip has a picture of him
  void HideOriginalHero() {
    if (World::myHeroController) World::myHeroController->HideHeroSprites(true);
  }
  void InkularityPossible() {
    if (Ref<InkularityCheck> check = whole().object().Get<InkularityCheck>())
      check->SetInkularityPossible(true);
  }

  // ---- its music
  void GetHateMusic() {
    Menu::LoadSpecialMusicAudio(Named(AudioMixer::staticGameMusic, "hate")[0], true);
  }
  void StartHateMusic() { whole().StartHateMusic(); }
  void StopHateMusic() { whole().StopHateMusic(); }

 private:
  BOOST_DESCRIBE_CLASS(HateMonsterEvents, (Component),
                       (Jump, DoNotMoveX, MoveX, RepellInAir, RepellOnGround, PlayingAggro,
                        NotPlayingAgro, ResetLetterHit, ResetJumpOnTrigger, ResetOneTimeAnimation,
                        HideOriginalHero, InkularityPossible, GetHateMusic, StartHateMusic,
                        StopHateMusic),
                       (), ())
};

COMPONENTS(HateMonsterEvents);

}  // namespace
