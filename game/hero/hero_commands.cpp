// What cinematics, monsters, machines and the hero's own clips tell him to do. A timed command
// takes back what it did, whoever has changed the same flag meanwhile: the last one counts.
#include "engine/sound/audio_listener.h"
#include "engine/time/time.h"
#include "game/hero/hero_ink.h"
#include "game/hero/hero_motion.h"

namespace {
constexpr float kKnockedAlong = 0.5f, kKnockedBrake = 5;
constexpr float kKnockedBack = 1.2f;
}  // namespace

// ---- blocks --------------------------------------------------------------------------------

void HeroController::BlockHorizontalMovement(bool blockCondition, bool blockHeroJump,
                                             bool ceroOutVelocity) {
  blockHorizontalMovement = blockCondition;
  blockJump = blockHeroJump;
  if (ceroOutVelocity) motion_->heroVelocity.x = 0;
}

Routine HeroController::BlockHorizontalMovementForSeconds(bool blockCondition, float waitTime,
                                                          bool blockJumpHero,
                                                          bool ceroOutVelocity) {
  BlockHorizontalMovement(blockCondition, blockJumpHero, ceroOutVelocity);
  co_await Seconds(waitTime);
  if (animator->GetInt("easter_egg_reaction_index") >= 0) co_return;  // that one frees him
  blockHorizontalMovement = false;
  if (blockJumpHero) blockJump = false;
}

void HeroController::BlockMovementToIdle() {
  blockMovent = brakeHeroSpeed = forceIdle = true;
  motion_->heroVelocity = vec2(0);
}

void HeroController::AllowMovement() { blockMovent = brakeHeroSpeed = forceIdle = false; }

void HeroController::BlockMovementWhenGrounded() { blockMovent = blockMovent || heroIsgrounded; }

void HeroController::ResetCinematicBools() { forceRunning = brakeHeroSpeed = false; }

// ---- moved without input -------------------------------------------------------------------

void HeroController::ForceRunning() {
  if (!heroIsgrounded) return;
  thisRigidBody->velocity.x = forceRunningSpeed * static_cast<float>(forceRunningDirection);
  if (forceRunningDirection) Flip(static_cast<float>(forceRunningDirection));
  animator->SetFloat("WalkRunIndex", 1);
}

void HeroController::LerpHero() {
  lerpIndex = Clamp01(lerpIndex + Time::delta() * lerpSpeed);
  transform().SetPosition(Lerp(startPosition, lerpToPosition, lerpIndex));
  animator->SetFloat("WalkRunIndex", 1);
  if (lerpIndex < 1) return;
  CeroOutHorizontalMovement(false);
  Flip(flipDirection);
  animator->SetTrigger(lerpFinishAnimation);
  lerpHero = false;
  lerpIndex = 0;
  if (bodyHeadAndFeet) Run(ArmsVisible(0.3f, true));
}

void HeroController::MovementWithoutInput(bool condition, float speed, float acceleration) {
  motion_->movementWithoutInput = condition;
  motion_->movementWithoutInputSpeed = speed;
  motion_->movementWithoutInputAcceleration = acceleration;
}

Routine HeroController::MovementWithoutInputFor(float waitTime, float speed, float acceleration) {
  MovementWithoutInput(true, speed, acceleration);
  co_await Seconds(waitTime);
  MovementWithoutInput(false, 0, 0);
  movementWithoutInputAccelerationIndex = 0;
}

void HeroController::BlowHeroAway(float speed, float acceleration) {
  float& index = movementWithoutInputAccelerationIndex;
  index = Clamp01(index + Time::delta() * acceleration);
  thisRigidBody->velocity.x = Lerp(thisRigidBody->velocity.x, speed, index);
}

Routine HeroController::ForceMaxSpeedForSeconds(float seconds) {
  motion_->forceMaxSpeed = true;
  co_await Seconds(seconds);
  motion_->forceMaxSpeed = false;
}

// ---- blows ---------------------------------------------------------------------------------

void HeroController::KnockOutHero(float force, float direction, float reactionTimeAfter) {
  animator->SetTrigger("knockOut");
  forceRunningSpeed = force;
  blockMovent = forceRunning = true;
  forceRunningDirection = static_cast<int>(direction);
  if (direction != 0) Flip(direction);
  Run(BrakeHero());
  CallIn(reactionTimeAfter, "ReactFromKnockout");
}

Routine HeroController::BrakeHero() {
  co_await Seconds(kKnockedAlong);
  forceRunning = false;
  brakeHeroSpeed = true;
  groundbrakeSpeed = airBrakeSpeed = kKnockedBrake;
}

void HeroController::ReactFromKnockout() { animator->SetTrigger("stand_up"); }

void HeroController::KnockBack(float knockbackSpeed, float acceleration) {
  BlockHorizontalMovement(true, true, true);
  animator->SetTrigger("knock_back_front");
  Run(MovementWithoutInputFor(kKnockedBack, knockbackSpeed, acceleration));
  if (knockbackSpeed != 0) Flip(-knockbackSpeed);
}

// ---- gestures ------------------------------------------------------------------------------

void HeroController::BalanceOut() {
  if (!heroIsgrounded) return;
  blockHorizontalMovement = true;
  motion_->heroVelocity.x = 0;
  animator->SetTrigger("balance_out");
}

Routine HeroController::BalanceOutForSeconds(float seconds) {
  BalanceOut();
  co_await Seconds(seconds);
  blockHorizontalMovement = false;
}

void HeroController::GoToScared(int direction) {
  if (direction) Flip(static_cast<float>(direction));
  animator->SetTrigger("hero_scared");
}

void HeroController::GoToCinematicIdle() { animator->SetTrigger("cinematic_switch_idle"); }

// ---- out of sight --------------------------------------------------------------------------

Routine HeroController::DisableHero() {
  if (Ref<AudioListener> ears = object().Get<AudioListener>()) ears->SetEnabled(false);
  co_await EndOfFrame();
  SetEnabled(false);
  object().SetActive(false);
}

void HeroController::HideHeroSprites(bool condition) {
  for (Object* part : heroSprites->object().children()) part->SetActive(!condition);
}

Routine HeroController::HideHeroSpritesAtEndFrame(bool condition) {
  co_await EndOfFrame();
  HideHeroSprites(condition);
}

void HeroController::DisableHeroSprites() { heroSprites->object().SetActive(false); }

void HeroController::HeroIsCompleted() {
  animator->SetTrigger("switchToComplete");
  heroComplete = true;
  for (Ref<HeroInkController> drip : object().GetAllBelow<HeroInkController>(Include::Everything))
    drip->SetSpriteRendererActive(true);
}
