// How the hero leaves the ground: whether he may jump, how high, and what goes up with him.
#include "engine/time/time.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/how_he_moves.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_gap.h"

namespace {

constexpr double kForceGate = 0.25;      // real seconds between two jumps
constexpr float kCeiling = 1;            // over his head: a jump makes no sound there
constexpr float kOnTop = 0.2f;           // over his body: what lies on it
constexpr float kSlidesOff = 2;          // units a second
constexpr float kLeansIn = 0.1f;         // so far over him: what lies on his shoulder
constexpr float kCornerGivesWay = 0.4f;  // so wide it may be, and he slips by
constexpr float kSlips = 12;             // units a second
constexpr float kSlipsFor = kCornerGivesWay / kSlips + Time::kStep;  // seconds, at most
constexpr float kMarioJumpForward = 5;                               // a force
constexpr float kMarioJumpLasts = 0.5f;                              // seconds at full speed

}  // namespace

float HeroController::verticalJumpForce() const { return JumpForce(HowHeMoves::Get().jumpHeight); }

// It acts for one step. In whole numbers, so thousandths of a height are enough to say it.
float HeroController::JumpForce(float height) const {
  return std::round(HowHeMoves::Get().TakeOff(height) * thisRigidBody->mass / Time::kStep);
}

void HeroController::Jump(vec2 jumpForce, bool forceJump) {
  if (blockJump || jump) return;
  if (transform().angle() != 0 && !Is(Way::Rope)) transform().SetAngle(0);
  motion_->jumpHorizontalSpeed = 0;
  if (!forceJump && (!ground_->JumpIsAsked() || pullLetter || Does(Deed::Lean) || throwing()))
    return;

  if (Is(Way::Rope)) {
    if (!forceJump) jumpForce = swing_->JumpOffRopeForce();
    Take(Way::OnFoot);
  } else {
    ground_->ResetMovingGroundsParenting();
  }
  ground_->jumpAsked = -1;
  if (Time::real_now() - ground_->m_LastJumpAddForce > kForceGate) {
    thisRigidBody->velocity.y = 0;
    thisRigidBody->AddForce(jumpForce);
    ground_->TakeAlongWhatLiesOnTop(jumpForce);
    if (!ground_->GroundOnTop()) ground_->PlayJumpSound();
    ground_->m_LastJumpAddForce = Time::real_now();
    animator->SetTrigger("jump");
  }
  jump = !feelers_->leftCollision && !feelers_->rightCollision;
  motion_->horizontalSpeedAtJump = thisRigidBody->velocity.x;
}

bool HeroController::Ground::JumpIsAsked() const {
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  if (hero.heroIsgrounded && Time::now() - jumpAsked < HowHeMoves::Get().keepsJumpFor) return true;
  return MyInput::JumpKeyDown() || (hero.Is(Way::Rope) && finger && finger->OnTouchUpClick(0));
}

void HeroController::Ground::RememberJump() {
  if (MyInput::JumpKeyDown() && (hero.jump || !hero.heroIsgrounded)) jumpAsked = Time::now();
}

// A ceiling that only catches one of his shoulders costs him no jump: he slips by, even if he
// steers towards it.
void HeroController::Ground::SlipByCorner() {
  vec2& speed = hero.thisRigidBody->velocity;
  if (speed.y <= 1 || !hero.bodyCollider->enabled()) return;
  Bounds body = hero.bodyCollider->bounds();
  float round = hero.bodyCollider->bevel.y;
  auto ceiling = [&](float x) {
    vec2 shoulder{x + speed.x * Time::kStep, body.max.y - round};
    RayHit above =
        Physics::Ray(shoulder, {0, 1}, round + speed.y * kSlipsFor, World::staticJustGround);
    return above.distance > 0;  // else it is a wall beside him
  };
  bool left = ceiling(body.min.x), right = ceiling(body.max.x);
  if (left == right) return;
  float way = left ? 1 : -1;
  if (ceiling((left ? body.min.x : body.max.x) + way * kCornerGivesWay)) return;
  vec2 side{left ? body.max.x : body.min.x, body.center().y};
  if (Physics::Ray(side, {way, 0}, kCornerGivesWay, World::staticGroundLayer)) return;
  if (speed.x * way < 0) speed.x = 0;
  hero.transform().Translate({way * kSlips * Time::kStep, 0});
}

void HeroController::MarioJump() {
  motion_->marioJump = true;
  jump = false;
  heroVelocity.y = thisRigidBody->velocity.y = 0;
  forceMaxSpeed.By(Seconds(kMarioJumpLasts));
  Jump({kMarioJumpForward, JumpForce(HowHeMoves::Get().hopHeight)}, true);
}

// Who slid up along a step, and stands on it, touches nothing anew: no contact has ended his jump.
bool HeroController::Ground::JumpIsOver() const {
  return hero.thisRigidBody->velocity.y == 0 && Time::real_now() - m_LastJumpAddForce > kForceGate;
}

void HeroController::Ground::ResetJump() {
  hero.jump = false;
  hero.motion_->jumpHorizontalSpeed = 0;
}

bool HeroController::Ground::GroundOnTop() const {
  return bool(Physics::Ray(hero.heroHead->position(), {0, 1}, kCeiling, World::staticJustGround));
}

// A letter on his head, not one that he holds there. What is round may lie half on him and half on
// whatever stands beside him.
Ref<Body> HeroController::Ground::WhatLiesOnTop() const {
  if (hero.letterLifted()) return nullptr;
  Bounds body = hero.bodyCollider->bounds();
  for (float x : {body.min.x, body.center().x, body.max.x}) {
    RayHit top = Physics::Ray({x, body.max.y}, {0, 1}, kOnTop, hero.letterLayer);
    Ref<Body> letter = top ? top.collider->body() : nullptr;
    if (!letter || letter->kinematic) continue;
    Bounds shape = top.collider->bounds();
    bool leans_in = shape.center().y > body.max.y && shape.min.x < body.max.x - kLeansIn &&
                    shape.max.x > body.min.x + kLeansIn;
    if (leans_in || shape.min.y >= body.max.y - kOnTop) return letter;
  }
  return nullptr;
}

// It would keep him in every corner that is too narrow for both.
void HeroController::Ground::TakeAlongWhatLiesOnTop(vec2 jumpForce) {
  Ref<Body> letter = WhatLiesOnTop();
  if (!letter) return;
  letter->velocity.y = 0;
  letter->AddForce(jumpForce * (letter->mass / hero.thisRigidBody->mass));
}

// A letter that only touches the edge of his head would hang in the air there, and one that comes
// down into the gap where he stands would tip to and fro on it.
void HeroController::Ground::ShedWhatHangsOver() {
  Ref<Body> letter = hero.heroIsgrounded ? WhatLiesOnTop() : nullptr;
  Ref<LetterBehaviour> it = letter ? letter->object().Get<LetterBehaviour>() : nullptr;
  if (!it) return;
  if (LetterGap::OpenBeside(hero.transform().position())) return it->ComeDownPastHim();
  if (it->letterIsGrounded) return;
  Bounds body = hero.bodyCollider->bounds();
  float beside = letter->transform().position().x - body.center().x;
  if (std::abs(beside) > body.size().x / 2) letter->velocity.x = std::copysign(kSlidesOff, beside);
}

// Who jumps past a ladder brushes it, and leaves it at once: that is one jump.
void HeroController::Ground::PlayJumpSound() {
  if (Time::real_now() - m_LastJumpAddForce <= kForceGate) return;
  AudioMixer::Play(hero.Source(2), AudioMixer::staticHeroJumpAudio);
}
