// What the hate's clips make happen.
#include "engine/resources/proof.h"
#include "game/monsters/hate_monster.h"
#include "game/monsters/monster_switches.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"

namespace {

// Stands beside its animator.
class HateMonsterEvents : public Component {
 public:
  void Create() override { hate_ = object().GetAbove<HateMonster>(); }
  void Check(Proof& proof) override {
    proof.Expect(bool(object().GetAbove<HateMonster>()), "enabled", "a HateMonster here or above");
  }

  // ---- how it moves; it goes on by itself
  void Jump() { hate_->Jump(); }
  void DoNotMoveX() { hate_->movingSpeed = 0; }
  void MoveX() {}
  void RepellInAir() { hate_->repellgroundTouch = false; }
  void RepellOnGround() { hate_->repellgroundTouch = true; }

  // ---- what has ended
  void PlayingAggro() { hate_->aggroAnimationPlaying = true; }
  void NotPlayingAgro() { hate_->aggroAnimationPlaying = false; }
  void ResetLetterHit() { hate_->ResetLetterHit(); }
  void ResetJumpOnTrigger() { hate_->ResetJumpOnTrigger(); }
  void ResetOneTimeAnimation() { hate_->ResetOneTimeAnimation(); }

  // ---- whom it has caught: the clip has a picture of him
  void HideOriginalHero() {
    if (World::myHeroController) World::myHeroController->HideHeroSprites(true);
  }
  void InkularityPossible() {
    if (Ref<InkularityCheck> check = hate_->object().Get<InkularityCheck>())
      check->SetInkularityPossible(true);
  }

  // ---- its music
  void GetHateMusic() {
    Menu::LoadSpecialMusicAudio(Named(AudioMixer::staticGameMusic, "hate")[0], true);
  }
  void StartHateMusic() { hate_->StartHateMusic(); }
  void StopHateMusic() { hate_->StopHateMusic(); }

 private:
  Ref<HateMonster> hate_;

  BOOST_DESCRIBE_CLASS(HateMonsterEvents, (Component),
                       (Jump, DoNotMoveX, MoveX, RepellInAir, RepellOnGround, PlayingAggro,
                        NotPlayingAgro, ResetLetterHit, ResetJumpOnTrigger, ResetOneTimeAnimation,
                        HideOriginalHero, InkularityPossible, GetHateMusic, StartHateMusic,
                        StopHateMusic),
                       (), ())
};

COMPONENTS(HateMonsterEvents);

}  // namespace
