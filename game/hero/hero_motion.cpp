// Input becomes speed: how the hero runs, slides, steers in the air and comes to a stop.
#include "game/hero/hero_motion.h"

#include "engine/time/time.h"
#include "game/hero/hero_death.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_moods.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/play/how_he_moves.h"

namespace {

constexpr float kDeadZone = 0.2f;  // of a push: less doesn't move him
// Higher than kDeadZone, so a stick pushed to 0.25 moves him without turning him round.
constexpr float kTurns = 0.3f;     // of a push: more turns him round

// ---- brakes: 10 leaves a third of his speed after a tenth of a second
constexpr float kAirBrake = 10;        // in the air, without a push
// As a rate for Rest, this leaves about 7 percent after a sixtieth of a second.
constexpr float kObstacleBrake = 160;  // at whatever stands in his way
constexpr float kVirtualWallAirBrake = 150;
constexpr float kEaseIntoWalking = 15;  // when he picks something up at a run
constexpr float kGaitChange = 9;        // his walk becomes a run, and back

constexpr float kStands = 0.1f;  // units a second: slower he stands

// ---- units a second, every second
constexpr float kIceBrake = 40;
// Comes on top of kIceBrake, so an obstacle stops him at 47.5 units a second, every second.
constexpr float kIceObstacleBrake = 7.5f;
constexpr float kSteeringChange = 25;  // while he falls without having jumped,

constexpr float kSteering = 0.5f;  // up to so much of his speed
constexpr float kIceSpeed = 1.5f;  // units a second that he gains on ice, each frame

// How much of a value is left after this frame. It makes no difference how long frames are.
float Rest(float rate) {
  // Exponential decay: two short frames multiply to the same factor as one long one. When no time
  // passes the factor is 1 and nothing changes.
  float rest = std::exp(-rate * Time::delta());
  // Cuts off the endless tail. The test is on one frame's factor: rate 160 over a thirtieth of a
  // second gives about 0.005 and becomes 0.
  return rest < 0.01f ? 0 : rest;
}

// Keys count at once: the axis that they drive takes a while.
float Push() {
  return MyInput::HorizontalKey() ? MyInput::GetRawHorizontalAxisValue()
                                  : MyInput::GetHorizontalAxisValue();
}

}  // namespace

float Hero::runningSpeed() const { return HowHeMoves::Get().runningSpeed; }
float Hero::pushingSpeed() const { return HowHeMoves::Get().pushingSpeed; }

// Builds up horizontalInput, a share of top speed from -1 to 1, over many frames, and lets it
// decay when the push ends or something is in the way. It persists between calls, and StepInAir
// overwrites it from his real speed.
float HeroController::Motion::HorizontalInput() {
  float push = Push(), strength = std::abs(push);
  bool at_wall = hero.feelers_->rightCollision || hero.feelers_->leftCollision;
  hero.animator->SetFloat("walkRawInput", hero.bodyAndHead && at_wall ? 0 : strength);
  ChangeFeetPhysics(strength);

  // Any rise faster than 1 unit a second off the ground counts as a jump, whatever caused it. From
  // then on the push no longer feeds horizontalInput here, and SteerJump decides his speed.
  if (!hero.heroIsgrounded && hero.thisRigidBody->velocity.y > 1) hero.jump = true;
  if (hero.heroIsgrounded && hero.bodyAndHead) hero.jump = false;
  if (!hero.jump) {
    if (hero.heroComplete && (hero.Is(Way::Ladder) || hero.getOutOfLadder)) horizontalInput = 0;
    else if (strength > kDeadZone && !hero.blockHorizontalMovement && !FacingCollisions(push)) {
      // A key may build up to full speed, a stick no further than it is pushed. Easing the stick
      // from 0.9 to 0.5 clamps the share to 0.5 in the same frame.
      float most = MyInput::HorizontalKey() ? 1 : strength;
      horizontalInput = std::clamp(
          horizontalInput + push * Time::delta() * HowHeMoves::Get().acceleration, -most, most);
    }
  }
  if (!MyInput::HorizontalInput() && !marioJump)
    BreakAllHorizontalSpeeds(HowHeMoves::Get().brake, kAirBrake);
  if (hero.heroComplete) hero.hands_->HandsInput();

  // Tests the share that he still carries, not the push: after the stick is let go, the rest of
  // his run could still press him into a wall.
  if (FacingCollisions(horizontalInput) || hero.blockHorizontalMovement ||
      hero.groundTag == "lie_monster")
    horizontalInput *= Rest(kObstacleBrake);
  if ((push > 0 && hero.virtualWallRight) || (push < 0 && hero.virtualWallLeft))
    BreakAllHorizontalSpeeds(kObstacleBrake, kVirtualWallAirBrake);
  return horizontalInput;
}

// Order matters: maxSpeed is chosen first because the steps below read it, then heroVelocity is
// worked out, and later special cases overwrite earlier ones. The body gets the result once, at
// the end, so a speed written straight to the body before this call lasts only where a step reads
// it back.
void HeroController::Motion::MoveCharacter(float thisHorizontalInput) {
  if (hero.bodyAndHead) {
    maxSpeed = HowHeMoves::Get().bodyAndHeadSpeed;
    hero.Flip(MyInput::GetHorizontalAxisValue());
  } else if (hero.heroIsgrounded && !hero.Is(Way::Ladder)) {
    StepOnGround();
  } else {
    StepInAir();
  }

  DefineHeroVelocity(thisHorizontalInput);
  if (hero.jump) SteerJump();
  if (hero.heroComplete) {
    hero.hands_->AllowPullLetter();
    // Replaces the vertical speed too, unlike the cases below, which touch x alone.
    if (hero.getOutOfLadder) hero.heroVelocity = hero.ladder_->pushOutLadderForce;
    else if (hero.Is(Way::Ladder)) hero.ladder_->ClimbHorizontalBehaviour();
    if (hero.swing_->jumpingOutOfRope) hero.heroVelocity.x = hero.thisRigidBody->velocity.x;
    if (hero.throwing() && hero.heroIsgrounded) hero.heroVelocity.x = 0;
    if (hero.blockHorizontalMovement && hero.movementWithoutInput) MoveWithoutInput();
  }
  hero.thisRigidBody->velocity = hero.heroVelocity;
  SetAnimatorValues();
}

// maxSpeed is set before a ladder can end the step early, since DefineHeroVelocity needs it in
// that frame as well.
void HeroController::Motion::StepOnGround() {
  maxSpeed = HeroMaxSpeed();
  if (hero.ladder_->TakesOneBeside()) return;
  hero.Jump({0, hero.verticalJumpForce()}, false);

  bool turns = MyInput::HorizontalInput() && std::abs(Push()) > kTurns;
  bool busy = hero.pullLetter || hero.Does(Deed::Lean) || hero.Does(Deed::Lift) || hero.throwing();
  // Zero makes Flip use horizontalInput, so on firm ground he turns once his carried speed has
  // changed sign, not at the first push back. On ice the push itself turns him while he still
  // slides the old way.
  if (turns && !busy) hero.Flip(hero.groundTag == "ice" ? Push() : 0);
}

void HeroController::Motion::StepInAir() {
  // One who hangs on something that no ray has found can still get off it.
  if (!hero.Is(Way::Ladder) && !hero.jump && std::abs(hero.thisRigidBody->velocity.y) < 0.01f)
    hero.Jump({0, hero.verticalJumpForce()}, false);
  if (!hero.Is(Way::Ladder) && MyInput::HorizontalInput() && std::abs(Push()) > kTurns)
    hero.Flip(Push());
  else FlipByKeys();
  maxSpeed = hero.runningSpeed();
  // With what he has he goes on when he lands.
  horizontalInput = std::clamp(hero.thisRigidBody->velocity.x / hero.runningSpeed(), -1.0f, 1.0f);
}

void HeroController::Motion::FlipByKeys() {
  if (MyInput::HorizontalKeyPressed("left")) hero.Flip(-1);
  else if (MyInput::HorizontalKeyPressed("right")) hero.Flip(1);
}

// The order is a ranking: pulling goes before pushing, and pushing before carrying.
float HeroController::Motion::HeroMaxSpeed() const {
  const HowHeMoves& his = HowHeMoves::Get();
  if (hero.hands_->pullingLetter()) return his.pullingSpeed;
  if (hero.pushLetter() || hero.drives)
    return hero.moods_->inGas ? his.pushingInGasSpeed : his.pushingSpeed;
  if (!hero.liftedLetter) return his.runningSpeed;
  float speed = std::abs(hero.thisRigidBody->velocity.x);
  if (speed <= his.walkingSpeed) return his.walkingSpeed;
  // Only the excess over walking speed shrinks. With a walking speed of 3 and a body at 6, a frame
  // of 0.02 seconds allows 3 + 3 * 0.74, about 5.2; the next frame starts from the speed then
  // reached.
  return his.walkingSpeed + (speed - his.walkingSpeed) * Rest(kEaseIntoWalking);
}

void HeroController::Motion::DefineHeroVelocity(float input) {
  // Last frame's speed, kept because ice builds on it instead of following the input directly.
  float before = hero.heroVelocity.x;
  hero.heroVelocity.y = hero.ladder_->VerticalMovement();
  if (hero.forceMaxSpeed) {
    // The sign of the sprite's scale gives the direction; FlipHeroSprite keeps it in step with
    // facingRight.
    hero.heroVelocity.x = hero.heroSprites->local_scale().x * hero.runningSpeed();
  } else if (hero.groundTag == "ice") {
    if (!MyInput::HorizontalInput() || FacingCollisions(before)) {
      CeroOutHorizontalSpeed(kIceBrake);
      if (FacingCollisions(before)) CeroOutHorizontalSpeed(kIceObstacleBrake);
    } else {
      // Old speed has to be worked off first: at 4 units a second, an input of -0.5 gives 3.25,
      // and he still slides forward.
      hero.heroVelocity.x = std::clamp(before + kIceSpeed * input, -maxSpeed, maxSpeed);
    }
  } else if (hero.heroIsgrounded || hero.Is(Way::Ladder) || hero.bodyAndHead) {
    hero.heroVelocity.x = maxSpeed * input;
  } else {
    // Over an edge he takes his run along, and has little to push himself off with.
    float way = hero.blockHorizontalMovement || FacingCollisions(Push()) ? 0 : Push();
    // Starts from the body's real speed. Leaving an edge at 8 with maxSpeed 8 and a full push, he
    // heads for 4, and loses 0.5 in a frame of 0.02 seconds.
    hero.heroVelocity.x = MoveTowards(hero.thisRigidBody->velocity.x, maxSpeed * kSteering * way,
                                      kSteeringChange * Time::delta());
  }
}

void HeroController::Motion::SteerJump() {
  // Speed in a jump is the sum of what he took off with and what he has steered since, held within
  // running speed.
  hero.heroVelocity.x = hero.forceMaxSpeed
                            ? hero.runningSpeed() * hero.heroSprites->local_scale().x
                            : std::clamp(horizontalSpeedAtJump + JumpHorizontalSpeed(),
                                         -hero.runningSpeed(), hero.runningSpeed());
}

float HeroController::Motion::JumpHorizontalSpeed() {
  if (hero.heroIsgrounded && !hero.jump) return jumpHorizontalSpeed;
  float change = Push() * Time::delta() * jumpHorizontalSpeedIndex;
  float speed = hero.thisRigidBody->velocity.x;
  // At full speed he can't steer himself any faster, but a push against his flight still counts.
  if (std::abs(speed) < maxSpeed || change * speed < 0) {
    // Limits for the steered part that keep the sum within running speed: at a running speed of 8
    // and a take-off at 5, it may go from -13 to 3.
    float most = hero.runningSpeed() - horizontalSpeedAtJump,
          least = -hero.runningSpeed() - horizontalSpeedAtJump;
    // A value already beyond a limit is not snapped back, which would jerk him in mid-air; it just
    // can't go further out.
    jumpHorizontalSpeed =
        std::clamp(jumpHorizontalSpeed + change, std::min(least, jumpHorizontalSpeed),
                   std::max(most, jumpHorizontalSpeed));
  }
  return jumpHorizontalSpeed;
}

// He steers well again as soon as he turns against the way in which he left a ladder.
void HeroController::Motion::ResetJumpHorizontalSpeedIndex() {
  if (hero.getOutOfLadder) return;
  // The ladder's steering value doubles as the mark that he left one. The comparison is exact, so
  // an altered copy of it would be reset at once.
  if (jumpHorizontalSpeedIndex != Ladder::steeringOffLadder ||
      MyInput::HorizontalAxeDown(hero.facingRight ? "left" : "right", 0.7f))
    jumpHorizontalSpeedIndex = HowHeMoves::Get().steering;
}

void HeroController::Motion::MoveWithoutInput() {
  Shove shove = hero.movementWithoutInput.wish();
  float& index = hero.movementWithoutInputAccelerationIndex;
  // Ramps from 0 to 1: an acceleration of 2 reaches the full shove after half a second. The index
  // lives on the hero and is not reset here.
  index = Clamp01(index + Time::delta() * shove.acceleration);
  hero.heroVelocity.x = shove.speed * index;
}

bool HeroController::Motion::FacingCollisions(float input) const {
  // These two hold him whatever the direction, even at input 0, whereas walls and letters below
  // count only on the side that he moves to.
  bool gets_a_grip = (hero.Does(Deed::Lean) && hero.hands_->IsBesideLetter()) ||
                     (hero.pushLetter() && hero.hands_->deedTime == 0);
  return gets_a_grip || hero.hands_->PullsOverEdge(input) ||
         (input > 0 &&
          (hero.feelers_->rightCollision || (hero.rightLetterHit && !hero.pushLetter()))) ||
         (input < 0 &&
          (hero.feelers_->leftCollision || (hero.leftLetterHit && !hero.pushLetter())));
}

// Feet that hold keep him where he stands: they are round, and would roll off slopes and edges.
// Feet that slide don't catch on seams.
void HeroController::Motion::ChangeFeetPhysics(float input) {
  if (hero.Is(Way::Rope) || hero.dying_->waterTriggerEntered || hero.Is(Way::ClimbDown)) return;
  // Must come before the collider is enabled below, or feet that were switched off would come
  // back.
  if (!hero.collidersActive) return;
  bool runs =
      input >= kDeadZone && hero.ladder_->ladderRegions == 0 && !hero.blockMovent && !standsFirm;
  bool stands = std::abs(hero.heroVelocity.x) < kStands;
  bool slips = stands && hero.ground_->slips != 0;
  bool slides = hero.groundTag == "ice" || !hero.heroIsgrounded || runs || slips;
  hero.feetCollider->SetEnabled(true);
  // Standing, he gets the grip of the ground; still moving without a push, he gets full friction,
  // which helps him stop.
  hero.feetCollider->SetFriction(slides ? 0 : stands ? hero.ground_->grip : 1);
}

// ---- facing --------------------------------------------------------------------------------

void HeroController::Flip(float direction) {
  if (flippingDisabled) return;
  // If this is 0 as well, he keeps facing as he did.
  if (direction == 0) direction = motion_->horizontalInput;
  if ((direction > 0 && !facingRight) || (direction < 0 && facingRight)) motion_->FlipHeroSprite();
}

void HeroController::Motion::FlipHeroSprite() {
  // Both must change together: the flag decides when to flip, the scale gives the direction under
  // forceMaxSpeed.
  hero.facingRight = !hero.facingRight;
  vec3 scale = hero.heroSprites->local_scale();
  hero.heroSprites->SetLocalScale(vec3(-scale.x, scale.y, scale.z));
}

// ---- brakes --------------------------------------------------------------------------------

void HeroController::Motion::BreakAllHorizontalSpeeds(float groundBrakeIndex, float airBrakeIndex) {
  horizontalInput *= Rest(groundBrakeIndex);
  jumpHorizontalSpeed *= Rest(airBrakeIndex);
  horizontalSpeedAtJump *= Rest(airBrakeIndex);
}

// On the ground he stops at once, whatever the rates. In the air airBrakeSpeed serves twice: as a
// decay rate for the stored jump speeds, and as units a second, every second, for the body.
void HeroController::Motion::BrakeHeroSpeed(float groundBreakSpeed, float airBrakeSpeed) {
  if (hero.heroIsgrounded) return hero.CeroOutHorizontalMovement(true);
  BreakAllHorizontalSpeeds(groundBreakSpeed, airBrakeSpeed);
  float& speed = hero.thisRigidBody->velocity.x;
  speed = MoveTowards(speed, 0, airBrakeSpeed * Time::delta());
  hero.animator->SetFloat("WalkRunIndex",
                          groundBreakSpeed == 0 ? 0 : horizontalInput / groundBreakSpeed);
}

void HeroController::Motion::BrakeHorizontalSpeed(float brakeSpeed) {
  hero.thisRigidBody->velocity.x *= Rest(brakeSpeed);
}

// A steady brake that ends at exactly 0. It changes heroVelocity, which reaches the body when
// MoveCharacter ends.
void HeroController::Motion::CeroOutHorizontalSpeed(float brakeIndex) {
  float& speed = hero.heroVelocity.x;
  speed = MoveTowards(speed, 0, brakeIndex * Time::delta());
}

void HeroController::CeroOutHorizontalMovement(bool setWalkRunIndex) {
  // Every store of speed has to go: horizontalInput would bring back his run, the two jump speeds
  // his flight, and the body's and heroVelocity's x his fall or slide on ice.
  motion_->horizontalInput = motion_->horizontalSpeedAtJump = motion_->jumpHorizontalSpeed = 0;
  thisRigidBody->velocity.x = heroVelocity.x = 0;
  if (setWalkRunIndex) animator->SetFloat("WalkRunIndex", 0);
}

void HeroController::KeepOff(const Asker& who, int side) {
  // Letting go of both sides first means that one asker never holds both; side 0 just releases.
  virtualWallLeft.LetGo(who), virtualWallRight.LetGo(who);
  if (side != 0) (side < 0 ? virtualWallLeft : virtualWallRight).By(who);
}

// Leaves horizontalInput and the jump speeds alone, so he can pick up his speed again, unlike
// after CeroOutHorizontalMovement.
void HeroController::Motion::StopHero() {
  hero.heroVelocity.x = 0;
  hero.animator->SetFloat("WalkRunIndex", 0);
}

// ---- his looks -----------------------------------------------------------------------------

void HeroController::Motion::SetAnimatorValues() {
  const vec2& velocity = hero.heroVelocity;
  float speed = std::abs(velocity.x), runs = speed / hero.runningSpeed();
  // A frame without time would divide by zero.
  if (Time::delta() > 0) {
    float x = hero.transform().position().x;
    // Measured from the way he really went, not from the speed he was given, so it drops when
    // something blocks him.
    float gone = std::abs(x - std::exchange(shownX, x)) / Time::delta();
    strides = gone + (strides - gone) * Rest(kGaitChange);
  }
  if (hero.groundTag == "ice")
    runs = MyInput::HorizontalInput() && !FacingCollisions(MyInput::GetHorizontalAxisValue());
  float shown = hero.animator->GetFloat("WalkRunIndex");
  bool changes = runs > 0.1f && runs < 0.9f;
  // Near standing or full run the value is set directly; in between it eases, and a gap of 0.05 or
  // less is left alone.
  if (!changes || std::abs(runs - shown) > 0.05f)
    hero.animator->SetFloat("WalkRunIndex",
                            changes ? runs + (shown - runs) * Rest(kGaitChange) : runs);
  hero.animator->SetFloat("walkIdleIndex", speed / HowHeMoves::Get().walkingSpeed);
  // Against a wall he strains, and gets nowhere.
  hero.animator->SetFloat("pushWalkIndex", std::min(speed, strides) / hero.pushingSpeed());
  hero.animator->SetBool("drives", hero.drives && !hero.letterLifted());
  hero.animator->SetFloat("fallingSpeed", velocity.y);
  if (hero.moods_->inGas)
    hero.animator->SetFloat("push_gas_idle_index", speed / HowHeMoves::Get().pushingInGasSpeed);
}
