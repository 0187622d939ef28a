#include "game/cinematics/hero_cinematics.h"

#include "engine/physics/collider.h"
#include "engine/sound/audio_listener.h"
#include "engine/time/time.h"
#include "game/camera/camera_follow.h"
#include "game/cinematics/cinematic_inputs.h"
#include "game/flow/game_flow.h"
#include "game/hero/hero_controller.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"

COMPONENTS(HeroCinematicReactions);

namespace {

constexpr float kFearArrives = 2, kRunsOn = 0.3f;  // seconds
constexpr float kHurry = 1.1f;                     // of his running speed
constexpr float kRestartMenuFade = 0.4f;

}  // namespace

// ---- when a reaction runs

void HeroCinematicReactions::TriggerEnter(Collider& other) {
  if (other.object().tag() == "Player") Execute();
}

void HeroCinematicReactions::TriggerExit(Collider& other) {
  if (other.object().tag() != "Player") return;
  triggerEntered = !alwaysTrigger;
  if (Hero()) Hero()->animator->SetBool("scared", false);  // he no longer sees what scares him
}

void HeroCinematicReactions::Execute() {
  if (triggerEntered) return;
  triggerEntered = reactions != Reactions::SwitchToBossIntroCinematic;
  React();
  if (musicVolumeDown) Menu::MusicVolumeUp(false, Menu::normalFadeSpeed);
  if (activateCinematicAnimationImidiatly) ActivateCinematicAnimation();
  else if (activateCinematicAnimationWithDelay) ActivateCinematicAnimationIn(activationDelay);
}

void HeroCinematicReactions::React() {
  Ref<HeroController> hero = Hero();
  switch (reactions) {
    case Reactions::MakeKinematic: return MakeKinematic();
    case Reactions::Stop: return StopWalking();
    case Reactions::Balance_Scared: return BalanceScared();
    case Reactions::LoadChapter:
      DisableCinematicBlacks();
      MakeKinematic();
      Run(LoadChapter());
      return;
    case Reactions::ShowRestartMenu: return GameFlow::GoToRestartMenu(kRestartMenuFade);
    case Reactions::SwitchToCinematic:
      MakeKinematic();
      GotoCinematicIdle();
      StartLerpToCinematicHero();
      ChangeCameraFollowGizmo();
      if (leapOfFaithCinematic) lofH = FindTagged("lof_h");
      else EnableCinematicBlacks();
      return;
    case Reactions::DontMove: return DontMove();
    case Reactions::GarnrFearBuildUp:
      StopWalking();
      CallIn(kFearArrives, &HeroCinematicReactions::BalanceScared);
      DeactivateGoldenSonar();
      PassAudioClip(0);
      return EnableCinematicBlacks();
    case Reactions::SwitchToBossIntroCinematic:
      reactions = Reactions::GoToCinematicIdle;  // when it is asked again
      ActivateCinematicAnimation();
      ChangeCameraFollowGizmo();
      CameraFollow::resetCamera = false;
      return EnableCinematicBlacks();
    case Reactions::GoToCinematicIdle:
      StopWalking();
      GotoCinematicIdle();
      if (hero) hero->Flip(1);
      return;
    case Reactions::ScrambleTutPushLetter:
      EnableCinematicBlacks();
      if (Menu::wordScramblerTutButtonTextShownDone) return;
      if (Hud::Instance) Hud::Instance->AllowTouchControl(true, true);
      StopWalking();
      GrabLetter();
      return CallIn(kRunsOn, &HeroCinematicReactions::ForceRunning);
    case Reactions::ScrambleTutStart:
      if (!Menu::wordScramblerTutButtonTextShownDone) {
        StopWalking();
        AllowHeroMovement();
        DisableCinematicBlacks();
      }
      return Destroy(object());
    case Reactions::AfterFearBuildUp:
      MakeKinematic();
      ChangeCameraFollowGizmo();
      CinematicHeroActive(true);
      if (hero) Run(hero->DisableHero());
      return ActivateCinematicAnimation();
    case Reactions::JustTriggerAnimation:
      if (activationDelay <= 0) return ActivateCinematicAnimation();
      return ActivateCinematicAnimationIn(activationDelay);
    case Reactions::GoToSimpleCinematicCamera:
      BlockHeroAndGoToIdle();
      CancelScramble();
      Run(ActivateCinematicCameraIn(activationDelay));
      return;
  }
}

// ---- the hero

Ref<HeroController> HeroCinematicReactions::Hero() {
  if (!heroController) heroController = HeroController::Instance();
  return heroController;
}

void HeroCinematicReactions::SetKinematic(HeroController& hero, bool kinematic) const {
  Body& body = *hero.thisRigidBody;
  body.kinematic = kinematic;
  if (!kinematic) return;
  body.velocity = vec2(0);
  body.spin = 0;
}

void HeroCinematicReactions::MakeKinematic() {
  Ref<HeroController> hero = Hero();
  if (!hero) return;
  SetKinematic(*hero, isKinematic);
  if (hero->blockMovent) hero->blockMovent.By({});
}

void HeroCinematicReactions::StopWalking() {
  Ref<HeroController> hero = Hero();
  if (!hero) return;
  if (releaseBlockMovement) hero->blockMovent = false;
  else hero->blockMovent.By({}, {.rests = true, .brakes = brakeSpeeds});
  SetKinematic(*hero, isKinematic);
  if (flip) hero->Flip(static_cast<float>(flipDirection));
}

void HeroCinematicReactions::DontMove() {
  EnableCinematicBlacks();
  StopWalking();
  GotoCinematicIdle();
  triggerEntered = true;
  MakeKinematic();
  StartLerpToCinematicHero();
}

void HeroCinematicReactions::BalanceScared() {
  StopWalking();
  GotoBalanceScared();
}

void HeroCinematicReactions::GotoBalanceScared() {
  if (!Hero()) return;
  Hero()->animator->SetTrigger("balance");
  Hero()->animator->SetBool("scared", true);
}

void HeroCinematicReactions::Startle() {
  if (Hero()) Hero()->GoToScared(0);
}

void HeroCinematicReactions::GotoCinematicIdle() {
  if (Hero() && Hero()->heroIsgrounded) Hero()->GoToCinematicIdle();
}

void HeroCinematicReactions::BlockHeroAndGoToIdle() {
  if (Hero() && Hero()->heroIsgrounded) Hero()->BlockMovementToIdle();
}

void HeroCinematicReactions::GrabLetter() {
  if (Hero()) Hero()->animator->SetBool("pushBegin", true);
}

void HeroCinematicReactions::ForceRunning() {
  Ref<HeroController> hero = Hero();
  if (!hero) return;
  hero->blockMovent.By({}, {.runs = hero->runningSpeed * kHurry});
  hero->SwitchFeetColliders(true, false);
}

void HeroCinematicReactions::ReleaseBlockMovement() {
  Ref<HeroController> hero = Hero();
  if (!hero) return;
  hero->blockMovent = releaseBlockMovement;
  SetKinematic(*hero, !isKinematic);
  hero->animator->SetTrigger("forceIdle");
}

void HeroCinematicReactions::AllowHeroMovement() {
  if (Hero()) Hero()->AllowMovement();
}

// ---- his double

void HeroCinematicReactions::Frame() {
  CinematicView::Frame();
  if (lerpToCinematicHero) GlideToCinematicHero();
}

void HeroCinematicReactions::StartLerpToCinematicHero() {
  if (!Hero() || !cinematicHero) return;
  lerpToCinematicHero = true;
  lerpStartPosition = Hero()->transform().position();
}

void HeroCinematicReactions::GlideToCinematicHero() {
  Ref<HeroController> hero = Hero();
  if (!hero || !cinematicHero || (!hero->heroIsgrounded && !lerpInAir)) return;
  lerpIndex = Clamp01(lerpIndex + Time::delta() * lerpSpeed);
  hero->transform().SetPosition(Lerp(lerpStartPosition, cinematicHero->position(), lerpIndex));
  if (lerpIndex < 1) return;
  lerpToCinematicHero = false;
  CinematicHeroActive(true);
  Run(hero->DisableHero());
  if (leapOfFaithCinematic) CallIn(0, &HeroCinematicReactions::DisableLofH);
  ActivateCinematicAnimation();
}

void HeroCinematicReactions::CinematicHeroActive(bool condition) {
  if (!cinematicHero) return;
  cinematicHero->object().SetActive(condition);
  if (Ref<AudioListener> ears = cinematicHero->object().Get<AudioListener>())
    ears->SetEnabled(condition);
}

void HeroCinematicReactions::CameraArrived() {
  Ref<CinematicInputs> inputs = leapOfFaithCinematic ? object().Get<CinematicInputs>() : nullptr;
  if (inputs) inputs->enableJump = true;
}

// The scene has a letter of its own to carry the double.
void HeroCinematicReactions::DisableLofH() {
  if (Ref<LetterBehaviour> letter = lofH ? lofH->Get<LetterBehaviour>() : nullptr) {
    letter->EnableAnimator(false);
    letter->enableColliders = false;
    if (letter->letterSprite) letter->letterSprite->SetActive(false);
    letter->SetEnabled(false);
  }
  if (Ref<CinematicInputs> inputs = object().Get<CinematicInputs>()) inputs->enableInputs = true;
}
