/*
 * Hands the hero to a scene: a trigger, or a caller from outside, sets off Execute, which runs the
 * chosen reaction once and may then start the scene's animation. The reactions are built from the
 * methods below, which brake, hold, turn or free him and set his animator. They reach him through
 * Hero() and leave him alone while there is none. What has run is kept in triggerEntered, which
 * Execute tests and TriggerExit sets anew.
 */
#include "game/cinematics/hero_cinematics.h"

#include <cmath>

#include "engine/physics/collider.h"
#include "game/foundation/object_tree.h"
#include "game/hero/hero_controller.h"
#include "game/play/menu.h"
#include "game/world/activation_triggers.h"

namespace {

constexpr float kStands = 0.5f;  // units a second

// Beside an activation trigger: of all its scenes, what that wakes plays the one of this number.
class HeroCinematics : public Component, public ActivationConfiguration {
 public:
  int cinematicIndex = 0;

  void Configure(const std::vector<Ref<Object>>& things) override {
    if (!things.empty()) Activate(*things.front());
  }
  void Activate(Object& activationObject) const {
    Ref<Animator> animator = myClasses::AnimationManager::GetMainAnimator(activationObject);
    if (!animator) return;
    // The number goes in before the trigger, so that it is already there when the animator chooses
    // by it.
    animator->SetInt("cinematic_index", cinematicIndex);
    animator->SetTrigger("activate");
  }

 private:
  BOOST_DESCRIBE_CLASS(HeroCinematics, (Component), (cinematicIndex), (), ())
};

COMPONENTS(HeroCinematicReactions, HeroCinematics);

}  // namespace

// ---- when a reaction runs

void HeroCinematicReactions::TriggerEnter(Collider& other) {
  if (other.object().tag() == "Player") Execute();
}

// Leaving settles the mark whatever has run: with alwaysTrigger it is armed again, without it
// Execute does nothing from now on, even if its reaction could be asked for again.
void HeroCinematicReactions::TriggerExit(Collider& other) {
  if (other.object().tag() != "Player") return;
  triggerEntered = !alwaysTrigger;
  if (Hero()) Hero()->animator->SetBool("scared", false);  // he no longer sees what scares him
}

void HeroCinematicReactions::Execute() {
  if (triggerEntered) return;
  // Read before act, because act may put another reaction in this one's place, as MeetTheMaw does.
  triggerEntered = !reactions->again;
  reactions->act(*this);
  if (musicVolumeDown) Menu::MusicVolumeUp(false, Menu::normalFadeSpeed);
  if (activateCinematicAnimationImidiatly) ActivateCinematicAnimation();
  else if (activateCinematicAnimationWithDelay) ActivateCinematicAnimationIn(activationDelay);
}

// ---- the hero

void HurryOn(HeroController& hero, int direction) {
  constexpr float kHurry = 1.1f;  // of his running speed
  // The sign comes from direction alone: a running speed of 5 and -1 give 5 * 1.1 * -1 = -5.5.
  hero.blockMovent.By({}, {.runs = hero.runningSpeed() * kHurry * static_cast<float>(direction)});
  hero.SwitchFeetColliders(true, false);
}

Ref<HeroController> HeroCinematicReactions::Hero() {
  if (!heroController) heroController = HeroController::Instance();
  return heroController;
}

void HeroCinematicReactions::SetKinematic(HeroController& hero, bool kinematic) const {
  if (kinematic) hero.thisRigidBody->StandStill();
  else hero.thisRigidBody->kinematic = false;
}

void HeroCinematicReactions::MakeKinematic() {
  Ref<HeroController> hero = Hero();
  if (!hero) return;
  SetKinematic(*hero, isKinematic);
  // Only a block that is already there is renewed; a hero who is free to move isn't blocked here.
  if (hero->blockMovent) hero->blockMovent.By({});
}

// With releaseBlockMovement it frees him instead of stopping him. His body follows isKinematic in
// both cases.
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
  // A clip can call this by name, past Execute, so the mark is set here too.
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

// Who runs on doesn't slide along in fright.
void HeroCinematicReactions::Startle() {
  // Both directions count: at -0.3 he is startled, at -0.5 he isn't.
  if (Hero() && std::abs(Hero()->heroVelocity.x) < kStands) Hero()->GoToScared(0);
}

// Asked for while he is in the air, this is dropped and not put off until he lands.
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

// Reads the fields the other way round than StopWalking. With releaseBlockMovement false and
// isKinematic true, that one blocks him and stills his body, and this one undoes both.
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
