// What the Maw's clips can make happen, and those of whatever else has a part in the last fight.
#include "game/camera/camera_follow.h"
#include "game/camera/main_camera.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/cinematics/hero_cinematics.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/fight_events.h"
#include "game/fight/garmr.h"
#include "game/fight/monster_spawner.h"
#include "game/fight/showdown.h"
#include "game/fight/tubes.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"

namespace {

constexpr float kQuake = 0.05f, kQuakeFades = 0.001f;

class FenrirEvents : public Component {
 public:
  Ref<Transform> newHeroSpawnPoint;      // from the second phase on
  Ref<HeroCinematicReactions> epilogue;  // the results, and what comes then

  // ---- its course
  void PlayBossFightIntro() { Fight().playShowdownCinematic->ExecuteBeforeFight(); }
  void StartBossFight() {
    Fight().playShowdownCinematic->FinishIntro();
    Fight().SetPhase(0);
    CinematicOverlayCamera::Hide();
  }
  void BeginNextPhase() { Run(AdvanceOnceHeLives()); }
  void SetNewSpawnPoint() {
    if (Ref<Object> start = FindTagged("start_point"); start && newHeroSpawnPoint)
      start->transform().SetPosition(newHeroSpawnPoint->position());
  }
  void LoadEpilogue() { epilogue->Execute(); }

  // ---- words
  void GoToLetterAnimation() { Fight().GoToLetterAnimation(); }
  void OpenTubes() { Fight().OpenTubes(); }
  // Of the hound's word.
  void SweepTubes() { Fight().teleporterConfiguratorFenrirScript->Expect(); }
  void ReconfigureUseMachine() { Fight().ReconfigureUseMachine(); }
  void TriggerPlayerCreatesWords() { Fight().playerCreatesWord->OnTriggerEvent(); }
  void AttackLightningOnSpawnsorConsequences() { Fight().DeactivateSpawnsor(); }

  // ---- monsters: a good word drives away those that are on their way
  void CallMonsters() {
    for (const Ref<SpawnMonstersBossFight>& spawner : FindAll<SpawnMonstersBossFight>())
      spawner->OnTriggerEvent();
  }
  void GoldenLightCleanup() {
    for (const Ref<SpawnMonstersBossFight>& spawner : FindAll<SpawnMonstersBossFight>()) {
      spawner->Stop();
      spawner->GoldenLightCleanup();
    }
  }

  // ---- blows
  void HitHeroWithHand() { Fight().fenrirSmashOrUndergroundAttack->HitHeroWithHand(); }
  void TriggerFenrirAgroAttack() { Fight().fenrirAgroAttack->OnTriggerEvent(); }
  void TriggerPlatformLighting() { Fight().fenrirPlatformLightningAttack->OnTriggerEvent(); }
  // 1: if he is in the tunnel, it strikes there next.
  void CheckHeroPosition_RecurringEventIndex(int recurringEventIndex) {
    Ref<HeroController> hero = HeroController::Instance();
    if (recurringEventIndex != 1 || !hero || !Fight().IsUnderground(hero->transform().position()))
      return;
    Fight().fenrirSmashOrUndergroundAttack->AttackHero();
  }
  void CamShake() { MainCamera::ShakeCamera(kQuake, kQuakeFades); }

  // ---- the arena
  void CloseOngineGate() { Fight().ongineGate->SetTrigger("close"); }

  // ---- the hero and the hound, when a scene takes over
  void EndStingEffect() {
    Ref<HeroController> hero = HeroController::Instance();
    if (hero && hero->isIntoxicated) hero->EndStingEffect();
  }
  void HideFightGarmr() { Fight().myGarmrController->GarmrActive(false); }

 private:
  // A good word counts, whatever he dies of meanwhile.
  Routine AdvanceOnceHeLives() {
    int next = Fight().phase() + 1;
    while (HeroController::heroDied || !HeroController::Instance()) co_await NextFrame();
    Fight().lettersFall->TakeBack();
    Fight().SetPhase(next);
    HeroController::Instance()->DropLetter();
    if (World::GetMemorizedPhase() > 1) SetNewSpawnPoint();
  }

  static FenrirFight& Fight() { return *FenrirFight::PreviouslyCreatedInstance(); }

  BOOST_DESCRIBE_CLASS(FenrirEvents, (Component),
                       (newHeroSpawnPoint, epilogue, PlayBossFightIntro, StartBossFight,
                        BeginNextPhase, LoadEpilogue, GoToLetterAnimation, OpenTubes, SweepTubes,
                        ReconfigureUseMachine, TriggerPlayerCreatesWords,
                        AttackLightningOnSpawnsorConsequences, CallMonsters, GoldenLightCleanup,
                        HitHeroWithHand, TriggerFenrirAgroAttack, TriggerPlatformLighting,
                        CheckHeroPosition_RecurringEventIndex, CamShake, CloseOngineGate,
                        EndStingEffect, HideFightGarmr),
                       (), ())
};

COMPONENTS(FenrirEvents);

}  // namespace
