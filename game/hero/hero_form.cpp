// What the hero consists of by now, and what he bumps into things with.
#include "game/hero/hero_ink.h"
#include "game/hero/hero_motion.h"
#include "game/play/world.h"

namespace {
constexpr float kFeetHeight = 0.36f;  // of the circle on which he stands
constexpr float kFeetHeightWithoutLegs = 1.65f;
}  // namespace

void HeroController::GetGroundCheckPosition() {
  // The second check serves while he is head and body, the first from his legs on. A mere head
  // keeps the one he has.
  if (form != Form::Head) ground_->usedGroundCheck = allGroundChecks.at(bodyAndHead ? 1 : 0);
}

// Fits colliders, sprites and animator to the form he has, so form has to be set before.
void HeroController::ConfigureHero() {
  headSprite->object().SetActive(true);
  if (form == Form::Head) return;
  heroHead->object().Get<CircleCollider>()->SetEnabled(false);
  CollidersActive(true);
  heroSprites->object().Child("h")->SetActive(!bodyAndHead);

  if (bodyAndHead) {
    heroAssembling = false;
    // SwitchToBodyAndHead lifts this block and the one from Grow together, through
    // ResetBlockMovement.
    blockHorizontalMovement = true;
    BodyColliderSize(headAndBodyColliderSize);
    ChangeFeetColliderHeight(kFeetHeightWithoutLegs);
    animator->SetTrigger("oe_fusion");
    return;
  }
  animator->SetBool("complete_hero", true);
  if (bodyHeadAndFeet) {
    blockHorizontalMovement = false;
    BodyColliderSize(normalBodyColliderSize);
    ChangeFeetColliderHeight(kFeetHeight);
    thisRigidBody->gravityScale = originalGravityScale;
  } else {
    // Neither body nor legs alone, so he is whole: his arms show without a wait.
    Run(ArmsVisible(0, true));
  }
}

// The next hero of this chapter begins with what he has.
void HeroController::GetBody() {
  form = World::form = Form::Body;
  Grow();
}

void HeroController::GetFeet() {
  form = World::form = Form::Legs;
  Grow();
  animator->SetBool("hbf_fusion", true);
}

// Callers set form first, since the last two steps read it. He stays blocked until his clips call
// HeroEvents to free him.
void HeroController::Grow() {
  SwitchFeetColliders(false, true);
  blockMovent = true;
  CeroOutHorizontalMovement(false);
  GetGroundCheckPosition();
  ConfigureHero();
}

void HeroController::HeroIsCompleted() {
  animator->SetTrigger("switchToComplete");
  form = World::form = Form::Whole;
  for (Ref<HeroInkController> drip : object().GetAllBelow<HeroInkController>(Include::Everything))
    drip->SetSpriteRendererActive(true);
}

void HeroController::TakeArm(float direction) {
  CeroOutHorizontalMovement(false);
  Flip(direction);
  animator->SetTrigger("take_arm");
  blockMovent.By({*animator, "take_r"});
  // The found arm is destroyed 0.3 seconds after this call too, so his own appear as it goes.
  Run(ArmsVisible(0.3f, true));
}

Routine HeroController::ArmsVisible(float waitTime, bool condition) {
  if (waitTime > 0) co_await Seconds(waitTime);
  for (const Ref<Transform>& arm : armSprites)
    arm->object().Get<SpriteRenderer>()->SetEnabled(condition);
}

// ---- colliders -----------------------------------------------------------------------------

void Hero::CollidersActive(bool condition) {
  // Remembered for SwitchFeetColliders, which would otherwise turn the feet back on while his
  // colliders are meant to be off.
  collidersActive = condition;
  feetCollider->SetEnabled(condition);
  bodyCollider->SetEnabled(condition);
}

// One circle slides and holds by turns: a second one would enter every trigger anew.
void Hero::SwitchFeetColliders(bool noFriction, bool friction) {
  if (!collidersActive) return;
  // (false, true) holds with friction 1, (true, false) slides with 0, and (false, false) turns the
  // circle off. If both are true, friction wins.
  feetCollider->SetEnabled(noFriction || friction);
  feetCollider->SetFriction(friction ? 1 : 0);
}

void HeroController::ChangeFeetColliderHeight(float height) {
  // Only the height changes, 1.65 without legs and 0.36 with them; the sideways offset stays.
  feetCollider->SetOffset({feetCollider->offset.x, height});
}

void HeroController::BodyColliderSize(const BoxShape& shape) {
  bodyCollider->SetSize(shape.size);
  bodyCollider->SetOffset(shape.offset);
}

void Hero::ActivateAllPhysics() {
  thisRigidBody->kinematic = false;
  CollidersActive(true);
}

void Hero::DeactivateAllPhysics() {
  // Afterwards SwitchFeetColliders does nothing until CollidersActive(true) runs again, as in
  // ActivateAllPhysics.
  thisRigidBody->StandStill();
  CollidersActive(false);
}

void Hero::ChangePhysics(float gravityScale, float linearDrag) {
  // The old values aren't kept here. For gravity, originalGravityScale is what ConfigureHero goes
  // back to once he has legs.
  thisRigidBody->gravityScale = gravityScale;
  thisRigidBody->drag = linearDrag;
}
