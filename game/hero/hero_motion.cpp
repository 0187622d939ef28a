// Input becomes speed: how the hero runs, slides, steers in the air and comes to a stop.
#include "game/hero/hero_motion.h"

#include "engine/time/time.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"

namespace {

constexpr float kDeadZone = 0.2f, kTurns = 0.3f;  // input that moves him, and that turns him
constexpr float kSlideIndex = 15;                 // input that builds up in a second
constexpr float kBrake = 30, kAirBrake = 10;      // without input
constexpr float kObstacleBrake = 160, kVirtualWallAirBrake = 150;
constexpr float kIceSpeed = 1.5f, kIceBrake = 40, kIceObstacleBrake = 7.5f;
constexpr float kWalkingSpeed = 6.5f, kBodyAndHeadSpeed = 6;
constexpr float kEaseIntoWalking = 15;  // of the top speed, when he picks something up at a run
constexpr float kSteering = 0.5f;       // of his speed, while he falls without having jumped
constexpr float kSteeringChange = 25;   // units a second, every second
constexpr float kGaitChange = 9;        // how fast his walk becomes a run, and back

// How much of a value is left after this frame. It makes no difference how long frames are.
float Rest(float rate) {
  float rest = std::exp(-rate * Time::delta());
  return rest < 0.01f ? 0 : rest;
}

// Keys count at once: the axis that they drive takes a while.
float Push() {
  return MyInput::HorizontalKey() ? MyInput::GetRawHorizontalAxisValue()
                                  : MyInput::GetHorizontalAxisValue();
}

}  // namespace

float HeroController::HorizontalInput() {
  Motion& motion = *motion_;
  float push = Push(), strength = std::abs(push);
  bool at_wall = motion.rightCollision || motion.leftCollision;
  animator->SetFloat("walkRawInput", bodyAndHead && at_wall ? 0 : strength);
  ChangeFeetPhysics(strength);

  if (!heroIsgrounded && thisRigidBody->velocity.y > 1) jump = true;
  if (heroIsgrounded && bodyAndHead) jump = false;
  if (!jump) {
    if (heroComplete && (Is(Way::Ladder) || getOutOfLadder)) motion.horizontalInput = 0;
    else if (strength > kDeadZone && !blockHorizontalMovement && !FacingCollisions(push)) {
      float most = MyInput::HorizontalKey() ? 1 : strength;
      motion.horizontalInput =
          std::clamp(motion.horizontalInput + push * Time::delta() * kSlideIndex, -most, most);
    }
  }
  if (!MyInput::HorizontalInput() && !motion.marioJump) BreakAllHorizontalSpeeds(kBrake, kAirBrake);
  if (heroComplete) HandsInput();

  if (FacingCollisions(motion.horizontalInput) || blockHorizontalMovement ||
      groundTag == "lie_monster")
    motion.horizontalInput *= Rest(kObstacleBrake);
  if ((push > 0 && virtualWallRight) || (push < 0 && virtualWallLeft))
    BreakAllHorizontalSpeeds(kObstacleBrake, kVirtualWallAirBrake);
  return motion.horizontalInput;
}

void HeroController::MoveCharacter(float thisHorizontalInput) {
  Motion& motion = *motion_;
  if (bodyAndHead) {
    motion.maxSpeed = kBodyAndHeadSpeed;
    Flip(MyInput::GetHorizontalAxisValue());
  } else if (heroIsgrounded && !Is(Way::Ladder)) {
    StepOnGround();
  } else {
    StepInAir();
  }

  DefineHeroVelocity(thisHorizontalInput);
  if (jump) SteerJump();
  if (heroComplete) {
    AllowPullLetter();
    if (getOutOfLadder) motion.heroVelocity = travel_->pushOutLadderForce;
    else if (Is(Way::Ladder)) ClimbHorizontalBehaviour();
    if (travel_->jumpingOutOfRope) motion.heroVelocity.x = thisRigidBody->velocity.x;
    if (throwing && heroIsgrounded) motion.heroVelocity.x = 0;
    if (blockHorizontalMovement && motion.movementWithoutInput) MoveWithoutInput();
  }
  thisRigidBody->velocity = motion.heroVelocity;
  SetAnimatorValues();
}

void HeroController::StepOnGround() {
  motion_->maxSpeed = HeroMaxSpeed();
  Jump({0, verticalJumpForce}, false);

  bool turns = MyInput::HorizontalInput() && std::abs(Push()) > kTurns;
  if (!pullLetter && !pushBegin && !lifting && !throwing) {
    if (turns) Flip(groundTag == "ice" ? Push() : 0);
  } else if (pushBegin && letterLifted) {
    FlipByKeys();
  }
}

void HeroController::StepInAir() {
  // One who hangs on something that no ray has found can still get off it.
  if (!Is(Way::Ladder) && !jump && std::abs(thisRigidBody->velocity.y) < 0.01f)
    Jump({0, verticalJumpForce}, false);
  if (!Is(Way::Ladder) && MyInput::HorizontalInput() && std::abs(Push()) > kTurns) Flip(Push());
  else FlipByKeys();
  motion_->maxSpeed = runningSpeed;
  // With what he has he goes on when he lands.
  motion_->horizontalInput = std::clamp(thisRigidBody->velocity.x / runningSpeed, -1.0f, 1.0f);
}

void HeroController::FlipByKeys() {
  if (MyInput::HorizontalKeyPressed("left")) Flip(-1);
  else if (MyInput::HorizontalKeyPressed("right")) Flip(1);
}

float HeroController::HeroMaxSpeed() const {
  if (hands_->pullingLetter) return Hands::pullingSpeed;
  if (pushLetter) return inGas ? Hands::pushingInGasSpeed : pushingSpeed;
  if (!liftedLetter) return runningSpeed;
  float speed = std::abs(thisRigidBody->velocity.x);
  if (speed <= kWalkingSpeed) return kWalkingSpeed;
  return kWalkingSpeed + (speed - kWalkingSpeed) * Rest(kEaseIntoWalking);
}

void HeroController::DefineHeroVelocity(float input) {
  Motion& motion = *motion_;
  float before = motion.heroVelocity.x;
  motion.heroVelocity.y = VerticalMovement();
  if (motion.forceMaxSpeed) {
    motion.heroVelocity.x = heroSprites->local_scale().x * runningSpeed;
  } else if (groundTag == "ice") {
    if (!MyInput::HorizontalInput() || FacingCollisions(before)) {
      CeroOutHorizontalSpeed(kIceBrake);
      if (FacingCollisions(before)) CeroOutHorizontalSpeed(kIceObstacleBrake);
    } else {
      motion.heroVelocity.x =
          std::clamp(before + kIceSpeed * input, -motion.maxSpeed, motion.maxSpeed);
    }
  } else if (heroIsgrounded || Is(Way::Ladder) || bodyAndHead) {
    motion.heroVelocity.x = motion.maxSpeed * input;
  } else {
    // Over an edge he takes his run along, and has little to push himself off with.
    float way = blockHorizontalMovement || FacingCollisions(Push()) ? 0 : Push();
    motion.heroVelocity.x =
        MoveTowards(thisRigidBody->velocity.x, motion.maxSpeed * kSteering * way,
                    kSteeringChange * Time::delta());
  }
}

void HeroController::SteerJump() {
  Motion& motion = *motion_;
  motion.heroVelocity.x = motion.forceMaxSpeed
                              ? runningSpeed * heroSprites->local_scale().x
                              : std::clamp(motion.horizontalSpeedAtJump + JumpHorizontalSpeed(),
                                           -runningSpeed, runningSpeed);
}

float HeroController::JumpHorizontalSpeed() {
  Motion& motion = *motion_;
  if (heroIsgrounded && !jump) return motion.jumpHorizontalSpeed;
  float change = Push() * Time::delta() * motion.jumpHorizontalSpeedIndex;
  float speed = thisRigidBody->velocity.x;
  if (std::abs(speed) < motion.maxSpeed || change * speed < 0) {
    float most = runningSpeed - motion.horizontalSpeedAtJump,
          least = -runningSpeed - motion.horizontalSpeedAtJump;
    motion.jumpHorizontalSpeed =
        std::clamp(motion.jumpHorizontalSpeed + change, std::min(least, motion.jumpHorizontalSpeed),
                   std::max(most, motion.jumpHorizontalSpeed));
  }
  return motion.jumpHorizontalSpeed;
}

// He steers well again as soon as he turns against the way in which he left a ladder.
void HeroController::ResetJumpHorizontalSpeedIndex() {
  Motion& motion = *motion_;
  if (motion.jumpHorizontalSpeedIndex == Motion::normalJumpHorizontalSpeedIndex || getOutOfLadder)
    return;
  if (MyInput::HorizontalAxeDown(facingRight ? "left" : "right", 0.7f))
    motion.jumpHorizontalSpeedIndex = Motion::normalJumpHorizontalSpeedIndex;
}

void HeroController::MoveWithoutInput() {
  Motion& motion = *motion_;
  float& index = movementWithoutInputAccelerationIndex;
  index = Clamp01(index + Time::delta() * motion.movementWithoutInputAcceleration);
  motion.heroVelocity.x = motion.movementWithoutInputSpeed * index;
}

bool HeroController::FacingCollisions(float input) const {
  const Motion& motion = *motion_;
  return pushBegin || (input > 0 && (motion.rightCollision || (rightLetterHit && !pushLetter))) ||
         (input < 0 && (motion.leftCollision || (leftLetterHit && !pushLetter)));
}

// Feet that hold keep him where he stands on a slope; feet that slide don't catch on seams.
void HeroController::ChangeFeetPhysics(float input) {
  if (Is(Way::Rope) || waterTriggerEntered || Is(Way::ClimbDown)) return;
  bool runs = input >= kDeadZone && !blockFeetColliderSwitch && !blockMovent;
  bool slides = groundTag == "ice" || !heroIsgrounded || runs;
  SwitchFeetColliders(slides, !slides);
}

// ---- facing --------------------------------------------------------------------------------

void HeroController::Flip(float direction) {
  if (direction == 0) direction = motion_->horizontalInput;
  if ((direction > 0 && !facingRight) || (direction < 0 && facingRight)) FlipHeroSprite();
}

void HeroController::FlipHeroSprite() {
  facingRight = !facingRight;
  vec3 scale = heroSprites->local_scale();
  heroSprites->SetLocalScale(vec3(-scale.x, scale.y, scale.z));
}

// ---- brakes --------------------------------------------------------------------------------

void HeroController::BreakAllHorizontalSpeeds(float groundBrakeIndex, float airBrakeIndex) {
  Motion& motion = *motion_;
  motion.horizontalInput *= Rest(groundBrakeIndex);
  motion.jumpHorizontalSpeed *= Rest(airBrakeIndex);
  motion.horizontalSpeedAtJump *= Rest(airBrakeIndex);
}

void HeroController::BrakeHeroSpeed(float groundBreakSpeed, float airBrakeSpeed) {
  if (heroIsgrounded) return CeroOutHorizontalMovement(true);
  BreakAllHorizontalSpeeds(groundBreakSpeed, airBrakeSpeed);
  float& speed = thisRigidBody->velocity.x;
  speed = MoveTowards(speed, 0, airBrakeSpeed * Time::delta());
  animator->SetFloat("WalkRunIndex",
                     groundBreakSpeed == 0 ? 0 : motion_->horizontalInput / groundBreakSpeed);
}

void HeroController::BrakeHorizontalSpeed(float brakeSpeed) {
  thisRigidBody->velocity.x *= Rest(brakeSpeed);
}

void HeroController::CeroOutHorizontalSpeed(float brakeIndex) {
  float& speed = motion_->heroVelocity.x;
  speed = MoveTowards(speed, 0, brakeIndex * Time::delta());
}

void HeroController::CeroOutHorizontalMovement(bool setWalkRunIndex) {
  Motion& motion = *motion_;
  motion.horizontalInput = motion.horizontalSpeedAtJump = motion.jumpHorizontalSpeed = 0;
  thisRigidBody->velocity.x = motion.heroVelocity.x = 0;
  if (setWalkRunIndex) animator->SetFloat("WalkRunIndex", 0);
}

void HeroController::StopHero() {
  motion_->heroVelocity.x = 0;
  animator->SetFloat("WalkRunIndex", 0);
}

void HeroController::ForceIdle() {
  if (!heroIsgrounded) return;
  animator->SetTrigger("forceIdle");
  animator->SetFloat("WalkRunIndex", 0);
  forceIdle = false;
}

// ---- his looks -----------------------------------------------------------------------------

void HeroController::SetAnimatorValues() {
  Motion& motion = *motion_;
  const vec2& velocity = motion.heroVelocity;
  float speed = std::abs(velocity.x), runs = speed / runningSpeed;
  if (Time::delta() > 0) {
    float x = transform().position().x;
    float gone = std::abs(x - std::exchange(motion.shownX, x)) / Time::delta();
    motion.strides = gone + (motion.strides - gone) * Rest(kGaitChange);
  }
  if (groundTag == "ice")
    runs = MyInput::HorizontalInput() && !FacingCollisions(MyInput::GetHorizontalAxisValue());
  float shown = animator->GetFloat("WalkRunIndex");
  bool changes = runs > 0.1f && runs < 0.9f;
  if (!changes || std::abs(runs - shown) > 0.05f)
    animator->SetFloat("WalkRunIndex", changes ? runs + (shown - runs) * Rest(kGaitChange) : runs);
  animator->SetFloat("walkIdleIndex", speed / kWalkingSpeed);
  // Against a wall he strains, and gets nowhere.
  animator->SetFloat("pushWalkIndex", std::min(speed, motion.strides) / pushingSpeed);
  animator->SetFloat("fallingSpeed", velocity.y);
  if (inGas) animator->SetFloat("push_gas_idle_index", speed / Hands::pushingInGasSpeed);
}
