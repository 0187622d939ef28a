// What cinematics, monsters, machines and the hero's own clips tell him to do.
#include <algorithm>
#include <cmath>

#include "engine/sound/audio_listener.h"
#include "engine/time/time.h"
#include "game/play/hero.h"

namespace {
constexpr float kKnockedAlong = 0.5f;  // seconds for which a blow carries him,
constexpr float kKnockedBrake = 5;     // and how hard he brakes then
constexpr float kKnockedBack = 1.2f;   // seconds
}  // namespace

// ---- blocks --------------------------------------------------------------------------------

void Hero::BlockMovement(bool blockCondition, bool blockHeroJump, bool ceroOutVelocity) {
  // Both are written whatever the values: false for blockHeroJump also sets blockJump to false,
  // while BlockMovementForSeconds leaves it alone then.
  blockMovent = blockCondition;
  blockJump = blockHeroJump;
  if (ceroOutVelocity) heroVelocity.x = 0;
}

void Hero::BlockMovementForSeconds(float waitTime, bool blockJumpHero, bool ceroOutVelocity) {
  blockMovent.By(Seconds(waitTime));
  if (blockJumpHero) blockJump.By(Seconds(waitTime));
  if (ceroOutVelocity) heroVelocity.x = 0;
}

void Hero::BlockHorizontalMovement(bool blockCondition, bool blockHeroJump, bool ceroOutVelocity) {
  blockHorizontalMovement = blockCondition;
  blockJump = blockHeroJump;
  if (ceroOutVelocity) heroVelocity.x = 0;
}

void Hero::BlockHorizontalMovementForSeconds(float waitTime, bool blockJumpHero,
                                             bool ceroOutVelocity) {
  blockHorizontalMovement.By(Seconds(waitTime));
  if (blockJumpHero) blockJump.By(Seconds(waitTime));
  if (ceroOutVelocity) heroVelocity.x = 0;
}

// Undone by LetGo with the same asker, which also gives up that asker's hold on blockMovent.
void Hero::HoldLegs(const Asker& who) {
  blockHorizontalMovement.By(who);
  blockJump.By(who);
}

void Hero::LetGo(const Asker& who) {
  blockMovent.LetGo(who);
  blockHorizontalMovement.LetGo(who);
  blockJump.LetGo(who);
}

void Hero::DeactivateAllInputs() { blockJump = blockMovent = true; }

Routine Hero::DeactivateCollidersFor(float waitTime) {
  CollidersActive(false);
  co_await Seconds(waitTime);
  CollidersActive(true);
}

// Clears heroVelocity on both axes, where the blocks above clear only x.
void Hero::BlockMovementToIdle() {
  blockMovent.By({}, {.rests = true});
  heroVelocity = vec2(0);
}

// This alone doesn't give the jump back after DeactivateAllInputs, which sets blockJump as well.
void Hero::AllowMovement() { blockMovent = false; }

// ---- moved without input -------------------------------------------------------------------

void Hero::RunErrand(float speed) {
  if (!heroIsgrounded) return;
  thisRigidBody->velocity.x = speed;
  Flip(speed);
  // The sign only matters for Flip; the clip gets a share of the running speed, at most 1. With a
  // running speed of 8, -4 gives 0.5 and 12 gives 1.
  animator->SetFloat("WalkRunIndex", std::min(std::abs(speed) / runningSpeed(), 1.0f));
}

void Hero::MovementWithoutInput(bool condition, float speed, float acceleration) {
  // BlowHeroAway builds up this index, so a new push has to begin at 0 again.
  movementWithoutInputAccelerationIndex = 0;
  if (condition) movementWithoutInput.By({}, {speed, acceleration});
  else movementWithoutInput = false;
}

// Works over repeated calls, as the index grows with the time passed and sets how much of the
// remaining gap is closed. With an acceleration of 2 and steps of 0.02 seconds it is 0.04, then
// 0.08: from rest towards 10 he gets 0.4, then about 1.17. At 1 he takes on the full speed, and
// the clamp keeps him from overshooting.
void Hero::BlowHeroAway(float speed, float acceleration) {
  float& index = movementWithoutInputAccelerationIndex;
  index = Clamp01(index + Time::delta() * acceleration);
  thisRigidBody->velocity.x = Lerp(thisRigidBody->velocity.x, speed, index);
}

// ---- blows ---------------------------------------------------------------------------------

void Hero::KnockOutHero(float force, float direction, float reactionTimeAfter) {
  animator->SetTrigger("knockOut");
  // Two blocks are asked for together: one tied to "knocked", in which he rests and brakes, and a
  // timed one that carries him. A force of 6 and a direction of -1 give -6.
  blockMovent.By({*animator, "knocked"}, {.rests = true, .brakes = vec2(kKnockedBrake)});
  blockMovent.By(Seconds(kKnockedAlong), {.runs = force * direction});
  if (direction != 0) Flip(direction);
  // Counted from the blow itself, not from the end of the half second that carries him.
  CallIn(reactionTimeAfter, &Hero::ReactFromKnockout);
}

void Hero::ReactFromKnockout() {
  animator->SetTrigger("stand_up");
  // Getting up needs its own block, because the one from the blow is tied to "knocked".
  blockMovent.By({*animator, "getting_up"}, {.rests = true});
}

void Hero::KnockBack(float knockbackSpeed, float acceleration) {
  HoldLegs({*animator, "thrown_back"});
  // The index is reset here as in MovementWithoutInput, so that the push doesn't start with the
  // strength of an earlier one.
  heroVelocity.x = movementWithoutInputAccelerationIndex = 0;
  animator->SetTrigger("knock_back_front");
  movementWithoutInput.By(Seconds(kKnockedBack), {knockbackSpeed, acceleration});
  // He faces against his flight: thrown at -5, he turns to the right. KnockOutHero turns him the
  // way he is carried instead.
  if (knockbackSpeed != 0) Flip(-knockbackSpeed);
}

// ---- gestures ------------------------------------------------------------------------------

void Hero::BalanceOut() {
  if (!heroIsgrounded) return;
  blockHorizontalMovement.By({*animator, "balance"});
  heroVelocity.x = 0;
  animator->SetTrigger("balance_out");
}

void Hero::GoToScared(int direction) {
  // A direction of 0 leaves him facing as he does.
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
  // Stays last: if he runs this routine himself, it is dropped once his object is deactivated.
  object().SetActive(false);
}

void Hero::HideHeroSprites(bool condition) {
  for (Object* part : heroSprites->object().children()) part->SetActive(!condition);
}

Routine Hero::HideHeroSpritesAtEndFrame(bool condition) {
  co_await EndOfFrame();
  HideHeroSprites(condition);
}

// Switches off the parent, which HideHeroSprites(false) doesn't switch on again, as it reaches
// only the children.
void Hero::DisableHeroSprites() { heroSprites->object().SetActive(false); }
