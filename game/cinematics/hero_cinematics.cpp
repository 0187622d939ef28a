#include "game/cinematics/hero_cinematics.h"

#include "engine/physics/collider.h"
#include "game/hero/hero_controller.h"
#include "game/play/menu.h"

COMPONENTS(HeroCinematicReactions);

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
  triggerEntered = !reactions->again;
  reactions->act(*this);
  if (musicVolumeDown) Menu::MusicVolumeUp(false, Menu::normalFadeSpeed);
  if (activateCinematicAnimationImidiatly) ActivateCinematicAnimation();
  else if (activateCinematicAnimationWithDelay) ActivateCinematicAnimationIn(activationDelay);
}

// ---- the hero

void HurryOn(HeroController& hero, int direction) {
  constexpr float kHurry = 1.1f;  // of his running speed
  hero.blockMovent.By({}, {.runs = hero.runningSpeed() * kHurry * static_cast<float>(direction)});
  hero.SwitchFeetColliders(true, false);
}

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
  if (Hero()) HurryOn(*Hero(), 1);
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
