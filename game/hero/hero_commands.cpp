// What cinematics, monsters, machines and the hero's own clips tell him to do. A timed command
// takes back what it did, whoever has changed the same flag meanwhile: the last one counts.
#include "engine/sound/audio_listener.h"
#include "engine/time/time.h"
#include "game/play/hero.h"

namespace {
constexpr float kKnockedAlong = 0.5f, kKnockedBrake = 5;
constexpr float kKnockedBack = 1.2f;
constexpr float kGetsUp = 0.8f, kComesToRest = 1.5f, kFindsBalance = 1;  // at the latest
}  // namespace

// ---- blocks --------------------------------------------------------------------------------

void Hero::BlockMovement(bool blockCondition, bool blockHeroJump, bool ceroOutVelocity) {
  blockMovent = blockCondition;
  blockJump = blockHeroJump;
  if (ceroOutVelocity) heroVelocity.x = 0;
}

Routine Hero::BlockMovementForSeconds(bool blockCondition, float waitTime, bool blockJumpHero,
                                      bool ceroOutVelocity) {
  BlockMovement(blockCondition, blockJumpHero, ceroOutVelocity);
  co_await Seconds(waitTime);
  blockMovent = false;
  if (blockJumpHero) blockJump = false;
}

void Hero::BlockHorizontalMovement(bool blockCondition, bool blockHeroJump, bool ceroOutVelocity) {
  blockHorizontalMovement = blockCondition;
  blockJump = blockHeroJump;
  if (ceroOutVelocity) heroVelocity.x = 0;
}

Routine Hero::BlockHorizontalMovementForSeconds(bool blockCondition, float waitTime,
                                                bool blockJumpHero, bool ceroOutVelocity) {
  BlockHorizontalMovement(blockCondition, blockJumpHero, ceroOutVelocity);
  co_await Seconds(waitTime);
  if (animator->GetInt("easter_egg_reaction_index") >= 0) co_return;  // that one frees him
  blockHorizontalMovement = false;
  if (blockJumpHero) blockJump = false;
}

void Hero::DeactivateAllInputs() { blockJump = blockMovent = true; }

Routine Hero::DeactivateCollidersFor(float waitTime) {
  CollidersActive(false);
  co_await Seconds(waitTime);
  CollidersActive(true);
}

void Hero::BlockMovementToIdle() {
  blockMovent = brakeHeroSpeed = forceIdle = true;
  heroVelocity = vec2(0);
}

void Hero::AllowMovement() { blockMovent = brakeHeroSpeed = forceIdle = false; }

void Hero::BlockMovementWhenGrounded() { blockMovent = blockMovent || heroIsgrounded; }

void Hero::ResetCinematicBools() { forceRunning = brakeHeroSpeed = false; }

// ---- moved without input -------------------------------------------------------------------

void Hero::ForceRunning() {
  if (!heroIsgrounded) return;
  thisRigidBody->velocity.x = forceRunningSpeed * static_cast<float>(forceRunningDirection);
  if (forceRunningDirection) Flip(static_cast<float>(forceRunningDirection));
  animator->SetFloat("WalkRunIndex", 1);
}

void Hero::MovementWithoutInput(bool condition, float speed, float acceleration) {
  movementWithoutInput = condition;
  movementWithoutInputSpeed = speed;
  movementWithoutInputAcceleration = acceleration;
}

Routine Hero::MovementWithoutInputFor(float waitTime, float speed, float acceleration) {
  MovementWithoutInput(true, speed, acceleration);
  co_await Seconds(waitTime);
  MovementWithoutInput(false, 0, 0);
  movementWithoutInputAccelerationIndex = 0;
}

void Hero::BlowHeroAway(float speed, float acceleration) {
  float& index = movementWithoutInputAccelerationIndex;
  index = Clamp01(index + Time::delta() * acceleration);
  thisRigidBody->velocity.x = Lerp(thisRigidBody->velocity.x, speed, index);
}

Routine Hero::ForceMaxSpeedForSeconds(float seconds) {
  forceMaxSpeed = true;
  co_await Seconds(seconds);
  forceMaxSpeed = false;
}

// His clips let go of him in the end. But something may have cut them short.
Routine Hero::LetGoAfter(float seconds, Hold Hero::*hold) {
  unsigned said = (this->*hold).said();
  co_await Seconds(seconds);
  if ((this->*hold).said() == said) this->*hold = false;
}

// ---- blows ---------------------------------------------------------------------------------

void Hero::KnockOutHero(float force, float direction, float reactionTimeAfter) {
  animator->SetTrigger("knockOut");
  forceRunningSpeed = force;
  blockMovent = forceRunning = true;
  forceRunningDirection = static_cast<int>(direction);
  if (direction != 0) Flip(direction);
  Run(BrakeHero());
  CallIn(reactionTimeAfter, "ReactFromKnockout");
  Run(LetGoAfter(reactionTimeAfter + kGetsUp, &Hero::blockMovent));
}

Routine Hero::BrakeHero() {
  co_await Seconds(kKnockedAlong);
  forceRunning = false;
  brakeHeroSpeed = true;
  groundbrakeSpeed = airBrakeSpeed = kKnockedBrake;
}

void Hero::ReactFromKnockout() { animator->SetTrigger("stand_up"); }

void Hero::KnockBack(float knockbackSpeed, float acceleration) {
  BlockHorizontalMovement(true, true, true);
  animator->SetTrigger("knock_back_front");
  Run(MovementWithoutInputFor(kKnockedBack, knockbackSpeed, acceleration));
  if (knockbackSpeed != 0) Flip(-knockbackSpeed);
  Run(LetGoAfter(kComesToRest, &Hero::blockHorizontalMovement));
  Run(LetGoAfter(kComesToRest, &Hero::blockJump));
}

// ---- gestures ------------------------------------------------------------------------------

void Hero::BalanceOut() {
  if (!heroIsgrounded) return;
  blockHorizontalMovement = true;
  heroVelocity.x = 0;
  animator->SetTrigger("balance_out");
  Run(LetGoAfter(kFindsBalance, &Hero::blockHorizontalMovement));
}

Routine Hero::BalanceOutForSeconds(float seconds) {
  BalanceOut();
  co_await Seconds(seconds);
  blockHorizontalMovement = false;
}

void Hero::GoToScared(int direction) {
  if (direction) Flip(static_cast<float>(direction));
  animator->SetTrigger("hero_scared");
}

Routine Hero::GoToScared(float waitTime, int direction) {
  co_await Seconds(waitTime);
  GoToScared(direction);
}

void Hero::GoToCinematicIdle() { animator->SetTrigger("cinematic_switch_idle"); }

// ---- out of sight --------------------------------------------------------------------------

Routine Hero::DisableHero() {
  if (Ref<AudioListener> ears = object().Get<AudioListener>()) ears->SetEnabled(false);
  co_await EndOfFrame();
  SetEnabled(false);
  object().SetActive(false);
}

void Hero::HideHeroSprites(bool condition) {
  for (Object* part : heroSprites->object().children()) part->SetActive(!condition);
}

Routine Hero::HideHeroSpritesAtEndFrame(bool condition) {
  co_await EndOfFrame();
  HideHeroSprites(condition);
}

void Hero::DisableHeroSprites() { heroSprites->object().SetActive(false); }
