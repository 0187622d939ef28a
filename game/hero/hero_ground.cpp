// What the hero stands on, whether it carries him, and how he leaves it.
#include "engine/time/time.h"
#include "game/foundation/random_tools.h"
#include "game/foundation/rays.h"
#include "game/hero/hero_death.h"
#include "game/hero/hero_events.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/how_he_moves.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"

namespace {

// ---- whether he stands
constexpr float kGroundRadius = 0.7f;               // how far below his ankles he feels the ground
constexpr float kSideReach = 1.05f;                 // in radii of his feet
constexpr float kPhysicsGroundingInterval = 0.05f;  // seconds from one look for it to the next
constexpr float kRepositionOnGroundInterval = 0.95f;  // and whether he has sunk in,
constexpr float kRepositionRay = 1.5f;                // as deep as this
constexpr float kGroundIsGone = -11;                  // he falls faster than the ground below him
constexpr float kRises = 1;                           // units a second: not to his feet, then
constexpr float kSoft = 3;                            // slower he only steps down
constexpr float kSlippery = 0.05f;  // land is, so that letters can be pushed; his feet hold there
constexpr float kHolds = 0.4f;      // as they do on this

// ---- how he jumps
constexpr double kForceGate = 0.25;      // real seconds between two jumps
constexpr float kCeiling = 1;            // over his head: a jump makes no sound there
constexpr float kOnTop = 0.2f;           // over his body: what lies on it
constexpr float kCornerAbove = 0.3f;     // over his body, a corner of a ceiling
constexpr float kCornerGivesWay = 0.4f;  // so wide it may be, and he slips by
constexpr float kSlips = 12;             // units a second
constexpr float kMarioJumpForward = 5;   // a force
constexpr float kMarioJumpLasts = 0.5f;  // seconds at full speed

// ---- kerbs that he steps over
constexpr float kLowestKerb = 0.15f;  // his round foot takes lower ones by itself
constexpr float kHighestKerb = 0.5f;
constexpr float kKerbAhead = 0.65f;  // from his middle
constexpr float kStepsUp = 8;        // units a second

struct Prints {
  float again, life;  // seconds
};
constexpr Prints kOneFoot{0.5f, 1.5f}, kBothFeet{3.5f, 3};

}  // namespace

// ---- the ground ----------------------------------------------------------------------------

void HeroController::Ground::FindGround() {
  if (!CanStand()) return;
  if (hero.groundTag == "falling_ground" && hero.thisRigidBody->velocity.y < kGroundIsGone) {
    hero.heroIsgrounded = false;
    return;
  }
  physicsGroundingTimer += Time::delta();
  repositionOnGroundTimer += Time::delta();
  if (physicsGroundingTimer > kPhysicsGroundingInterval) {
    physicsGroundingTimer = 0;
    PhysicsGrounding();
  }
  if (!hero.bodyAndHead && !hero.heroSwallowed && !hero.ledge_->IsOnLedge() &&
      repositionOnGroundTimer > kRepositionOnGroundInterval) {
    repositionOnGroundTimer = 0;
    RepositionOnGround();
  }
  if (physicsGrounding) {
    ResetGroundingJumpTimer();
    hero.motion_->ResetJumpHorizontalSpeedIndex();
  } else {
    GroundingJumpTimer();
    ResetMovingGroundsParenting();
  }
}

bool HeroController::Ground::CanStand() const {
  return !hero.Is(Way::Rope) && !hero.dying_->waterTriggerEntered && !hero.heroAssembling;
}

void HeroController::Ground::PhysicsGrounding() {
  RayHit ground = myClasses::Rays::GroundCheck(usedGroundCheck->position(), hero.heroHalfWidth,
                                               kGroundRadius, World::staticGroundLayer);
  hero.groundTransform = ground ? &ground.collider->transform() : nullptr;
  hero.groundTag = ground ? hero.groundTransform->object().tag() : "";
  if (ground) hero.thisSoundMaterial = ground.collider->object().Get<SoundMaterial>();
  if (ground) grip = std::max(1.0f, kHolds / std::max(ground.collider->friction, kSlippery));
  physicsGrounding = (ground && hero.groundTag != "wall") || SidesGrounding();
}

// Between two things he stands even when there is nothing below him.
bool HeroController::Ground::SidesGrounding() const {
  float reach = hero.feetCollider->radius * kSideReach;
  vec2 feet = hero.transform().position();
  if (!Physics::Ray(feet, {1, 0}, reach, World::staticGroundLayer)) return false;
  RayHit left = Physics::Ray(feet, {-1, 0}, reach, World::staticGroundLayer);
  return left && left.collider->object().tag() != "wall";
}

// Whoever has sunk in rises to where one walks, or so far towards it.
void HeroController::Ground::RepositionOnGround() {
  vec2 feet = usedGroundCheck->position(), above = feet + vec2(0, kRepositionRay);
  if (!Physics::Ray(feet, {0, 1}, kRepositionRay, World::staticJustGround)) return;
  RayHit surface = Physics::Ray(above, {0, -1}, kRepositionRay, World::staticJustGround);
  hero.transform().SetPosition(
      vec2(hero.transform().position().x, surface ? surface.point.y : above.y));
}

void HeroController::Ground::GroundingJumpTimer() {
  const float grace = HowHeMoves::Get().leavesEdgeFor;
  hero.heroIsgrounded = groundingJumpTimer < grace;
  groundingJumpTimer = std::min(groundingJumpTimer + Time::delta(), grace);
}

void HeroController::Ground::ResetGroundingJumpTimer() {
  groundingJumpTimer = 0;
  hero.heroIsgrounded = true;
}

// ---- ground that moves ---------------------------------------------------------------------

void HeroController::Ground::CheckIfGroundMoves() {
  if (!hero.groundTransform) return;
  if (!GroundCarries() || (!hero.heroIsgrounded && !HeroInMovingGroundBounds())) ResetParenthood();
  else if (hero.object().parent() != &hero.groundTransform->object())
    Carry(hero.groundTransform->object(), hero.object());
}

bool HeroController::Ground::GroundCarries() const {
  return hero.groundTag == World::movingGroundTag || hero.groundTag == World::movingLetterTag;
}

bool HeroController::Ground::HeroInMovingGroundBounds() {
  Ref<BoxCollider> box = hero.groundTransform->object().Get<BoxCollider>();
  if (!box) {
    if (!hero.heroIsgrounded) hero.transform().SetAngle(0);
    return hero.heroIsgrounded;
  }
  float middle = hero.groundTransform->position().x + box->offset.x;
  return std::abs(hero.transform().position().x - middle) <= box->size.x / 2;
}

void HeroController::Ground::ResetParenthood() {
  if (hero.heroSwallowed) return;
  hero.groundTransform = nullptr;
  if (!hero.keepParentHood) LeaveGround();
  else if (hero.heroIsgrounded) hero.object().SetParent(nullptr);
}

void HeroController::Ground::ResetMovingGroundsParenting() {
  if (!hero.groundTransform || !GroundCarries() || hero.keepParentHood) return;
  LeaveGround();
  hero.groundTransform = nullptr;
}

// The ground below him ends.
void HeroController::GetOff() {
  groundTransform = nullptr;
  if (!heroSwallowed) ground_->LeaveGround();
}

void HeroController::Ground::LeaveGround() {
  Ref<Object> parent = hero.masterParent ? &hero.masterParent->object() : nullptr;
  if (hero.object().parent() != parent) hero.object().SetParent(parent);
}

void HeroController::ContactBegin(const Contact& contact) {
  if (!ground_->usedGroundCheck) return;
  float knees = ground_->usedGroundCheck->position().y + kGroundRadius;
  for (const vec2& point : contact.points)
    if (point.y < knees) ground_->Land(contact.other.object());
}

// He looks for ground every now and then, and lands in between.
bool HeroController::Ground::HasComeDown() {
  if (fall < -kRises) return false;  // on his way up he only brushes a corner
  if (!hero.heroIsgrounded && CanStand()) {
    PhysicsGrounding();
    if (physicsGrounding) ResetGroundingJumpTimer();
  }
  return hero.heroIsgrounded;
}

void HeroController::Ground::Land(const Object& ground) {
  if (hero.jump) ResetJump();
  if (!hero.touchedGround && ground.layer() != World::main && HasComeDown()) {
    hero.touchedGround = true;
    if (fall > kSoft) hero.heroEvents->PlayLandingSound(fall);
    hero.ledge_->lettingGoCliff = false;
  }
  if (heroDied && hero.touchedGround && hero.thisRigidBody->kinematic) {
    hero.thisRigidBody->velocity = vec2(0);
    hero.thisRigidBody->spin = 0;
  }
}

// ---- the jump ------------------------------------------------------------------------------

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

// A ceiling that only catches one of his shoulders costs him no jump: he slips by.
void HeroController::Ground::SlipByCorner() {
  if (hero.thisRigidBody->velocity.y <= 1 || !hero.bodyCollider->enabled()) return;
  Bounds body = hero.bodyCollider->bounds();
  auto ceiling = [&](float x) {
    return bool(Physics::Ray({x, body.max.y}, {0, 1}, kCornerAbove, World::staticJustGround));
  };
  bool left = ceiling(body.min.x), right = ceiling(body.max.x);
  if (left == right) return;
  float way = left ? 1 : -1;
  if (ceiling((left ? body.min.x : body.max.x) + way * kCornerGivesWay)) return;
  vec2 side{left ? body.max.x : body.min.x, body.center().y};
  if (Physics::Ray(side, {way, 0}, kCornerGivesWay, World::staticGroundLayer)) return;
  hero.transform().Translate({way * kSlips * Time::kStep, 0});
}

void HeroController::Ground::StepOverKerb() {
  float way = hero.motion_->horizontalInput;
  if (!hero.heroIsgrounded || hero.jump || std::abs(way) < 0.1f) return;
  vec2 feet = hero.transform().position(), ahead{way > 0 ? 1 : -1, 0};
  if (!Physics::Ray(feet + vec2(0, kLowestKerb), ahead, kKerbAhead, World::staticJustGround))
    return;
  vec2 over = feet + vec2(0, kHighestKerb);
  if (Physics::Ray(over, ahead, kKerbAhead, World::staticGroundLayer)) return;
  if (!Physics::Ray(over + ahead * kKerbAhead, {0, -1}, kHighestKerb, World::staticJustGround))
    return;
  hero.thisRigidBody->velocity.y = 0;
  hero.transform().Translate({0, kStepsUp * Time::kStep});
}

void HeroController::MarioJump() {
  motion_->marioJump = true;
  jump = false;
  heroVelocity.y = thisRigidBody->velocity.y = 0;
  forceMaxSpeed.By(Seconds(kMarioJumpLasts));
  Jump({kMarioJumpForward, JumpForce(HowHeMoves::Get().hopHeight)}, true);
}

void HeroController::Ground::ResetJump() {
  hero.jump = false;
  hero.motion_->jumpHorizontalSpeed = 0;
}

bool HeroController::Ground::GroundOnTop() const {
  return bool(Physics::Ray(hero.heroHead->position(), {0, 1}, kCeiling, World::staticJustGround));
}

// A letter on his head, not one that he holds there.
Ref<Body> HeroController::Ground::WhatLiesOnTop() const {
  if (hero.letterLifted()) return nullptr;
  Bounds body = hero.bodyCollider->bounds();
  for (float x : {body.min.x, body.center().x, body.max.x}) {
    RayHit top = Physics::Ray({x, body.max.y}, {0, 1}, kOnTop, hero.letterLayer);
    Ref<Body> letter = top ? top.collider->body() : nullptr;
    bool beside = top && top.collider->bounds().min.y < body.max.y - kOnTop;
    if (letter && !letter->kinematic && !beside) return letter;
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

// Who jumps past a ladder brushes it, and leaves it at once: that is one jump.
void HeroController::Ground::PlayJumpSound() {
  if (Time::real_now() - m_LastJumpAddForce <= kForceGate) return;
  AudioMixer::Play(hero.Source(2), AudioMixer::staticHeroJumpAudio);
}

// ---- his prints ----------------------------------------------------------------------------

// They stay where he was, or ride on what he stood on.
void HeroController::Ground::PrepareFootprints() {
  for (const Ref<Object>& prints : {hero.footprintsLeft, hero.footprintsRight}) {
    if (!prints) continue;
    prints->SetActive(true);
    prints->SetParent(nullptr);
    prints->Get<ParticleSystem>()->rate = 0;
    footprints.emplace_back(prints->Get<ParticleSystem>());
  }
}

void HeroController::Ground::CountDownFootprints() {
  for (float* left : {&mGroundParticelsTimeAliveLeft, &mGroundParticelsTimeAliveRight})
    if (*left > 0) *left -= Time::delta();
}

void HeroController::Ground::checkGroundParticels(int foot) {
  if (Hud::GetQualityMode() == Hud::LOW) return;
  float& left = mGroundParticelsTimeAliveLeft;
  float& right = mGroundParticelsTimeAliveRight;
  if (foot == 2 && left <= 0 && right <= 0) {
    SpawnGroundParticels(hero.footprintsLeft, hero.footprintsLeftPos, kBothFeet.life);
    SpawnGroundParticels(hero.footprintsRight, hero.footprintsRightPos, kBothFeet.life);
    left = right = kBothFeet.again;
  } else if (foot == 1 && left <= 0) {
    SpawnGroundParticels(hero.footprintsLeft, hero.footprintsLeftPos, kOneFoot.life);
    left = kOneFoot.again;
  } else if (foot == 0 && right <= 0) {
    SpawnGroundParticels(hero.footprintsRight, hero.footprintsRightPos, kOneFoot.life);
    right = kOneFoot.again;
  }
}

void HeroController::Ground::SpawnGroundParticels(Ref<Object> prints, Ref<Transform> place,
                                                  float life) {
  if (!prints || !place) return;
  vec2 ankle{place->position().x, usedGroundCheck->position().y};
  RayHit ground = myClasses::Rays::GroundCheck(ankle, hero.heroHalfWidth, kGroundRadius,
                                               World::staticGroundLayer);
  if (!ground) return;
  Object& below = ground.collider->object();
  vec3 sole(place->position().x, hero.heroBottom->position().y, 0);
  if (Ref<SoundMaterial> material = below.Get<SoundMaterial>()) Instantiate(material->dust, sole);
  if (below.tag() != "ground" && below.tag() != World::movingGroundTag) return;
  size_t foot = prints == hero.footprintsLeft || footprints.size() < 2 ? 0 : 1;
  footprints[foot].Emit(1, life, sole, below.transform());
}
