// What the Maw's clips can make happen, and those of whatever else has a part in the last fight.
#include "engine/graphics/camera.h"
#include "engine/physics/collider.h"
#include "engine/sound/audio_listener.h"
#include "game/camera/camera_follow.h"
#include "game/camera/camera_manager.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/cinematics/hero_cinematics.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/garmr.h"
#include "game/fight/monster_spawner.h"
#include "game/fight/recurring_events.h"
#include "game/fight/showdown.h"
#include "game/fight/tubes.h"
#include "game/hero/hero_controller.h"
#include "game/play/menu.h"
#include "game/play/world.h"

namespace {

constexpr float kNoLedge = 1;       // seconds
constexpr float kHandGoes = 0.75f;  // seconds
constexpr float kMusicGoes = 0.3f;  // volume a second

// Many of these methods only hand a clip's call on to the fight through Fight(). So a clip that
// calls them needs a FenrirFight that has already been created.
class FenrirEvents : public Component {
 public:
  Ref<Transform> newHeroSpawnPoint;                 // from the second phase on
  Ref<HeroCinematicReactions> epilogue;             // the results, and what comes then
  std::vector<Ref<Collider>> cliffHangerColliders;  // ledges that come and go
  // ---- of a film that takes over from the fight
  Ref<Animator> fenrirCinematic;
  Ref<Camera> cinematicCamera;
  Ref<Object> gamePlayFenrinr;  // is gone by then

  // ---- its course
  void PlayBossFightIntro() { Fight().playShowdownCinematic->ExecuteBeforeFight(); }
  // Phase 0 tells SetPhase that the opening is over: it calls Begin, turns the 0 into 1 and
  // memorizes that, so the fight starts in phase 1 and 0 is not kept.
  void StartBossFight() {
    Fight().playShowdownCinematic->FinishIntro();
    Fight().SetPhase(0);
    CinematicOverlayCamera::Hide();
  }
  // It runs as a routine because he may be dead when the clip calls, and the next phase then has
  // to wait for him.
  void BeginNextPhase() { Run(AdvanceOnceHeLives()); }
  // Moves the object tagged "start_point" itself, and does nothing if that object or the new place
  // is missing.
  void SetNewSpawnPoint() {
    if (Ref<Object> start = FindTagged("start_point"); start && newHeroSpawnPoint)
      start->transform().SetPosition(newHeroSpawnPoint->position());
  }
  void LoadEpilogue() {
    FenrirFight::Leave();
    epilogue->Execute();
  }

  // ---- words
  void GoToLetterAnimation() { Fight().GoToLetterAnimation(); }
  void OpenTubes() { Fight().OpenTubes(); }
  // Of the hound's word.
  void SweepTubes() { Fight().teleporterConfiguratorFenrirScript->Expect(); }
  void ReconfigureUseMachine() { Fight().ReconfigureUseMachine(); }
  void TriggerPlayerCreatesWords() { Fight().playerCreatesWord->OnTriggerEvent(); }
  void AttackLightningOnSpawnsorConsequences() { Fight().DeactivateSpawnsor(); }

  void TriggerFenrirDeactivatesSpawnsor() {
    Fight().fenrirDeactivateSpawnsorAttack->OnTriggerEvent();
  }

  // ---- monsters: a good word drives away those that are on their way
  void CallMonsters() {
    for (const Ref<SpawnMonstersBossFight>& spawner : FindAll<SpawnMonstersBossFight>())
      spawner->OnTriggerEvent();
  }
  void TriggerMonsterCreation() { Fight().monsterAttacks->TriggerMonsterCreation(); }
  void GoldenLightCleanup() { Fight().monsterAttacks->GoldenLightCleanup(); }

  // ---- blows
  void HitHeroWithHand() { Fight().fenrirSmashOrUndergroundAttack->HitHeroWithHand(); }
  void ExecuteDeathWave() { Fight().StartDeathWave(); }
  void StartShockWave() { Fight().Attacks()->StartShockWave(); }
  void GotoTunnelshockLeft() { Fight().SetFenrirTrigger("tunnelshockLeft"); }
  void GotoTunnelshockRight() { Fight().SetFenrirTrigger("tunnelshockRight"); }
  void TriggerFenrirAgroAttack() { Fight().fenrirAgroAttack->OnTriggerEvent(); }
  void TriggerPlatformLighting() { Fight().fenrirPlatformLightningAttack->OnTriggerEvent(); }
  // 1: if he is in the tunnel, it strikes there next.
  void CheckHeroPosition_RecurringEventIndex(int recurringEventIndex) {
    // Any index but 1 does nothing, and neither does 1 while there is no hero or he is above
    // ground. Otherwise the blow is ordered at once and the right hand is put away 0.75 seconds
    // later.
    Ref<HeroController> hero = HeroController::Instance();
    if (recurringEventIndex != 1 || !hero || !Fight().IsUnderground(hero->transform().position()))
      return;
    Fight().fenrirSmashOrUndergroundAttack->AttackHero();
    CallIn(kHandGoes, &FenrirEvents::DeactivateRightHandForLightAttack);
  }
  void ActivateRightHandForLightAttack() { Fight().ActivateRightHandForLightAttack(); }
  void DeactivateRightHandForLightAttack() { Fight().DeactivateRightHandForLightAttack(); }
  void CamShake() { FenrirFight::Quake(); }

  // ---- the arena
  void OpenGates() { Fight().OpenGates(); }
  void CloseGates() { Fight().CloseGates(); }
  void PullUpLadder() { Fight().Attacks()->PullUpLadder(); }
  void CloseOngineGate() { Fight().ongineGate->SetTrigger("close"); }
  // The same trigger, "closed", that FenrirFight sets for one who comes back to a later phase; the
  // gate above gets "close" instead.
  void CloseOngineGateNoAnimation() { Fight().ongineGate->SetTrigger("closed"); }
  // 1: he can hang from them. Otherwise he falls.
  void EnableCliffHangers_BitCondition(int bitCondition) {
    // With 1 the ledges are switched on and the call below does nothing. With 0 they are switched
    // off first, and then he is made to let go.
    for (const Ref<Collider>& ledge : cliffHangerColliders) ledge->SetEnabled(bitCondition == 1);
    ForceHeroOfCliff(bitCondition == 1);
  }
  // True leaves him as he is; only false makes him let go, for kNoLedge seconds. The routine is
  // started on the hero, not on this component.
  void ForceHeroOfCliff(bool condition) {
    Ref<HeroController> hero = HeroController::Instance();
    if (!condition && hero) hero->Run(hero->ForceletgoOfCliffFor(kNoLedge));
  }

  // ---- the hero and the hound, when a scene takes over
  void EndStingEffect() {
    Ref<HeroController> hero = HeroController::Instance();
    if (hero && hero->isIntoxicated) hero->EndStingEffect();
  }
  void HideFightGarmr() { Fight().myGarmrController->HideGarmr(true); }
  void DisableHero() {
    if (Ref<HeroController> hero = HeroController::Instance()) hero->Run(hero->DisableHero());
  }
  // Before the last phase the music plays on. With three phases, phase 2 changes nothing, while
  // from phase 3 on the volume sinks by 0.3 a second, so a volume of 1 takes a little over three
  // seconds.
  void BossMusicDown() {
    if (Fight().phase() >= FenrirFight::kPhases) Menu::MusicVolumeUp(false, kMusicGoes);
  }
  // Without both the film's Maw and its camera nothing is touched, so the fight keeps its own
  // picture. Otherwise the new camera and its ears are switched on first, and what belongs to the
  // fight goes only at the end of the frame.
  void SwitchToCinematicFenrir() {
    if (!fenrirCinematic || !cinematicCamera) return;
    fenrirCinematic->SetTrigger("activate");
    cinematicCamera->SetEnabled(true);
    if (Ref<AudioListener> ears = cinematicCamera->object().Get<AudioListener>())
      ears->SetEnabled(true);
    if (Ref<Object> paper = FindTagged("paper_overlay"))
      cinematicCamera->Run(
          myClasses::CameraManager::PassPaperOverlay(&paper->transform(), cinematicCamera));
    CinematicOverlayCamera::Show();
    // Started on the camera, which DeactivateGamePlayStuff leaves on, and not on this component,
    // which may not outlast the switch.
    cinematicCamera->Run(LeaveTheStage(this));
  }
  // Each of the three may be missing and is then passed over. It stands in the list below as well,
  // so it can also be called by itself.
  void DeactivateGamePlayStuff() {
    if (gamePlayFenrinr) gamePlayFenrinr->SetActive(false);
    if (Ref<CameraFollow> rig = CameraFollow::GetInstance()) rig->object().SetActive(false);
    if (World::hero) World::hero->SetActive(false);
  }

 private:
  // Static, with a Ref instead of a bare this: the component may be gone once the frame has ended,
  // and the test after the wait catches that.
  static Routine LeaveTheStage(Ref<FenrirEvents> events) {
    co_await EndOfFrame();
    if (events) events->DeactivateGamePlayStuff();
  }

  // A good word counts, whatever he dies of meanwhile.
  Routine AdvanceOnceHeLives() {
    // Worked out before the wait. If this is called twice while he is dead in phase 1, both calls
    // go on to 2, and no phase is skipped.
    int next = Fight().phase() + 1;
    while (HeroController::heroDied || !HeroController::Instance()) co_await NextFrame();
    Fight().lettersFall->TakeBack();
    Fight().SetPhase(next);
    // No test is needed here: the loop above ends only when there is a hero, and nothing is
    // awaited in between.
    HeroController::Instance()->DropLetter();
    // SetPhase has just memorized the phase, so this must come after it. From phase 2 on he starts
    // from the new place.
    if (World::GetMemorizedPhase() > 1) SetNewSpawnPoint();
  }

  // FenrirFight::Create sets this instance. It is dereferenced without a test, so nothing here may
  // ask for the fight before that.
  static FenrirFight& Fight() { return *FenrirFight::PreviouslyCreatedInstance(); }

  // Boost.Describe knows only the members that are listed here. A field or method added above has
  // to be entered too, or it can't be found by its name.
  BOOST_DESCRIBE_CLASS(
      FenrirEvents, (Component),
      (newHeroSpawnPoint, epilogue, cliffHangerColliders, fenrirCinematic, cinematicCamera,
       gamePlayFenrinr, PlayBossFightIntro, StartBossFight, BeginNextPhase, SetNewSpawnPoint,
       LoadEpilogue, GoToLetterAnimation, OpenTubes, SweepTubes, ReconfigureUseMachine,
       TriggerPlayerCreatesWords, AttackLightningOnSpawnsorConsequences,
       TriggerFenrirDeactivatesSpawnsor, CallMonsters, TriggerMonsterCreation, GoldenLightCleanup,
       HitHeroWithHand, ExecuteDeathWave, StartShockWave, GotoTunnelshockLeft, GotoTunnelshockRight,
       TriggerFenrirAgroAttack, TriggerPlatformLighting, CheckHeroPosition_RecurringEventIndex,
       ActivateRightHandForLightAttack, DeactivateRightHandForLightAttack, CamShake, OpenGates,
       CloseGates, PullUpLadder, CloseOngineGate, CloseOngineGateNoAnimation,
       EnableCliffHangers_BitCondition, ForceHeroOfCliff, EndStingEffect, HideFightGarmr,
       DisableHero, BossMusicDown, SwitchToCinematicFenrir, DeactivateGamePlayStuff),
      (), ())
};

COMPONENTS(FenrirEvents);

}  // namespace
