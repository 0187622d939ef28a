// What the hero stands on, whether it carries him, and how he leaves it.
#include "engine/time/time.h"
#include "game/foundation/random_tools.h"
#include "game/foundation/rays.h"
#include "game/hero/hero_events.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"

namespace {

constexpr float kGroundRadius = 0.7f;  // how far below his ankles he feels the ground
constexpr float kPhysicsGroundingInterval = 0.05f, kRepositionOnGroundInterval = 0.95f;
constexpr float kRepositionRay = 1.5f, kCeiling = 1;
constexpr float kSideReach = 1.05f;   // in radii of his feet
constexpr float kGrace = 0.05f;       // seconds in which he can still jump off an edge
constexpr float kGroundIsGone = -11;  // he falls faster than the ground below him
constexpr double kForceGate = 0.25;   // real seconds between two jumps
constexpr double kRemembers = 0.1;    // seconds for which he keeps a jump in mind
constexpr float kCornerAbove = 0.3f, kCornerGivesWay = 0.4f;  // of a ceiling, that he slips by
constexpr float kSlips = 12;                                  // units a second
constexpr float kLowestKerb = 0.15f, kHighestKerb = 0.5f, kKerbAhead = 0.65f;
constexpr float kStepsUp = 8;  // units a second
constexpr vec2 kMarioJumpForce{5, 1010};
constexpr float kMarioJumpLasts = 0.5f;

struct Prints {
  float again, life;  // seconds
};
constexpr Prints kOneFoot{0.5f, 1.5f}, kBothFeet{3.5f, 3};

}  // namespace

// ---- the ground ----------------------------------------------------------------------------

void HeroController::FindGround() {
  Motion& motion = *motion_;
  if (Is(Way::Rope) || waterTriggerEntered || heroAssembling) return;
  if (groundTag == "falling_ground" && thisRigidBody->velocity.y < kGroundIsGone) {
    heroIsgrounded = false;
    return;
  }
  motion.physicsGroundingTimer += Time::delta();
  motion.repositionOnGroundTimer += Time::delta();
  if (motion.physicsGroundingTimer > kPhysicsGroundingInterval) {
    motion.physicsGroundingTimer = 0;
    motion.physicsGrounding = PhysicsGrounding();
  }
  if (!bodyAndHead && !heroSwallowed && !IsOnLedge() &&
      motion.repositionOnGroundTimer > kRepositionOnGroundInterval) {
    motion.repositionOnGroundTimer = 0;
    RepositionOnGround();
  }
  if (groundTransform) {
    Ref<SoundMaterial> material = groundTransform->object().Get<SoundMaterial>();
    thisSoundMaterial = material ? material->thisMaterial : SoundMaterial::stone;
  }
  if (motion.physicsGrounding) {
    ResetGroundingJumpTimer();
    ResetJumpHorizontalSpeedIndex();
  } else {
    GroundingJumpTimer();
    ResetMovingGroundsParenting();
  }
}

bool HeroController::PhysicsGrounding() {
  RayHit ground = myClasses::Rays::GroundCheck(usedGroundCheck->position(), heroHalfWidth,
                                               kGroundRadius, World::staticGroundLayer);
  groundTransform = ground ? &ground.collider->transform() : nullptr;
  groundTag = ground ? groundTransform->object().tag() : "";
  return (ground && groundTag != "wall") || SidesGrounding();
}

// Between two things he stands even when there is nothing below him.
bool HeroController::SidesGrounding() const {
  float reach = feetCollider->radius * kSideReach;
  vec2 feet = transform().position();
  if (!Physics::Ray(feet, {1, 0}, reach, World::staticGroundLayer)) return false;
  RayHit left = Physics::Ray(feet, {-1, 0}, reach, World::staticGroundLayer);
  return left && left.collider->object().tag() != "wall";
}

// Whatever he has sunk into has its origin where one walks on it.
void HeroController::RepositionOnGround() {
  vec2 feet = usedGroundCheck->position();
  if (RayHit ground = Physics::Ray(feet, {0, 1}, kRepositionRay, World::staticJustGround))
    transform().SetPosition(
        vec2(transform().position().x, ground.collider->transform().position().y));
}

void HeroController::GroundingJumpTimer() {
  float& timer = motion_->groundingJumpTimer;
  heroIsgrounded = timer < kGrace;
  timer = std::min(timer + Time::delta(), kGrace);
}

void HeroController::ResetGroundingJumpTimer() {
  motion_->groundingJumpTimer = 0;
  heroIsgrounded = true;
}

// ---- ground that moves ---------------------------------------------------------------------

void HeroController::CheckIfGroundMoves() {
  if (!groundTransform) return;
  if (!GroundCarries() || (!heroIsgrounded && !HeroInMovingGroundBounds())) ResetParenthood();
  else if (object().parent() != &groundTransform->object())
    Carry(groundTransform->object(), object());
}

bool HeroController::GroundCarries() const {
  return groundTag == World::movingGroundTag || groundTag == World::movingLetterTag;
}

bool HeroController::HeroInMovingGroundBounds() {
  Ref<BoxCollider> box = groundTransform->object().Get<BoxCollider>();
  if (!box) {
    if (!heroIsgrounded) transform().SetAngle(0);
    return heroIsgrounded;
  }
  float middle = groundTransform->position().x + box->offset.x;
  return std::abs(transform().position().x - middle) <= box->size.x / 2;
}

void HeroController::ResetParenthood() {
  if (heroSwallowed) return;
  groundTransform = nullptr;
  if (!keepParentHood) LeaveGround();
  else if (heroIsgrounded) object().SetParent(nullptr);
}

void HeroController::ResetMovingGroundsParenting() {
  if (!groundTransform || !GroundCarries() || keepParentHood) return;
  LeaveGround();
  groundTransform = nullptr;
}

// The ground below him ends.
void HeroController::GetOff() {
  groundTransform = nullptr;
  if (!heroSwallowed) LeaveGround();
}

void HeroController::LeaveGround() {
  Ref<Object> parent = masterParent ? &masterParent->object() : nullptr;
  if (object().parent() != parent) object().SetParent(parent);
}

void HeroController::ContactBegin(const Contact& contact) {
  if (!usedGroundCheck) return;
  float knees = usedGroundCheck->position().y + kGroundRadius;
  for (const vec2& point : contact.points)
    if (point.y < knees) Land(contact.other.object());
}

void HeroController::Land(const Object& ground) {
  if (jump) ResetJump();
  if (!touchedGround && heroIsgrounded && ground.layer() != World::main) {
    touchedGround = true;
    heroEvents->PlayLandingSound();
    travel_->lettingGoCliff = false;
  }
  if (heroDied && touchedGround && thisRigidBody->kinematic) {
    thisRigidBody->velocity = vec2(0);
    thisRigidBody->spin = 0;
  }
}

// ---- the jump ------------------------------------------------------------------------------

void HeroController::Jump(vec2 jumpForce, bool forceJump) {
  Motion& motion = *motion_;
  if (blockJump || jump) return;
  if (transform().angle() != 0 && !Is(Way::Rope)) transform().SetAngle(0);
  motion.jumpHorizontalSpeed = 0;
  if (!forceJump && (!JumpIsAsked() || pullLetter || pushBegin || throwing)) return;

  if (Is(Way::Rope)) {
    if (!forceJump) jumpForce = JumpOffRopeForce();
    LetGoOffRope();
  } else {
    ResetMovingGroundsParenting();
  }
  motion.jumpAsked = -1;
  if (Time::real_now() - motion.m_LastJumpAddForce > kForceGate) {
    thisRigidBody->velocity.y = 0;
    thisRigidBody->AddForce(jumpForce);
    motion.m_LastJumpAddForce = Time::real_now();
    animator->SetTrigger("jump");
  }
  jump = !motion.leftCollision && !motion.rightCollision;
  motion.horizontalSpeedAtJump = thisRigidBody->velocity.x;
  if (!GroundOnTop()) PlayJumpSound();
}

bool HeroController::JumpIsAsked() const {
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  if (heroIsgrounded && Time::now() - motion_->jumpAsked < kRemembers) return true;
  return MyInput::JumpKeyDown() || (Is(Way::Rope) && finger && finger->OnTouchUpClick(0));
}

void HeroController::RememberJump() {
  if (MyInput::JumpKeyDown() && (jump || !heroIsgrounded)) motion_->jumpAsked = Time::now();
}

// A ceiling that only catches one of his shoulders costs him no jump: he slips by.
void HeroController::SlipByCorner() {
  if (thisRigidBody->velocity.y <= 1 || !bodyCollider->enabled()) return;
  Bounds body = bodyCollider->bounds();
  auto ceiling = [&](float x) {
    return bool(Physics::Ray({x, body.max.y}, {0, 1}, kCornerAbove, World::staticJustGround));
  };
  bool left = ceiling(body.min.x), right = ceiling(body.max.x);
  if (left == right) return;
  float way = left ? 1 : -1;
  if (ceiling((left ? body.min.x : body.max.x) + way * kCornerGivesWay)) return;
  vec2 side{left ? body.max.x : body.min.x, body.center().y};
  if (Physics::Ray(side, {way, 0}, kCornerGivesWay, World::staticGroundLayer)) return;
  transform().Translate({way * kSlips * Time::kStep, 0});
}

// His round foot takes lower ones by itself.
void HeroController::StepOverKerb() {
  float way = motion_->horizontalInput;
  if (!heroIsgrounded || jump || std::abs(way) < 0.1f) return;
  vec2 feet = transform().position(), ahead{way > 0 ? 1 : -1, 0};
  if (!Physics::Ray(feet + vec2(0, kLowestKerb), ahead, kKerbAhead, World::staticJustGround))
    return;
  vec2 over = feet + vec2(0, kHighestKerb);
  if (Physics::Ray(over, ahead, kKerbAhead, World::staticGroundLayer)) return;
  if (!Physics::Ray(over + ahead * kKerbAhead, {0, -1}, kHighestKerb, World::staticJustGround))
    return;
  thisRigidBody->velocity.y = 0;
  transform().Translate({0, kStepsUp * Time::kStep});
}

void HeroController::MarioJump() {
  motion_->marioJump = true;
  jump = false;
  motion_->heroVelocity.y = thisRigidBody->velocity.y = 0;
  Run(ForceMaxSpeedForSeconds(kMarioJumpLasts));
  Jump(kMarioJumpForce, true);
}

void HeroController::ResetJump() {
  jump = false;
  motion_->jumpHorizontalSpeed = 0;
}

bool HeroController::GroundOnTop() const {
  return bool(Physics::Ray(heroHead->position(), {0, 1}, kCeiling, World::staticJustGround));
}

void HeroController::PlayJumpSound() {
  AudioMixer::Play(Source(2), AudioMixer::staticHeroJumpAudio);
}

// ---- his prints ----------------------------------------------------------------------------

// They stay where he was, or ride on what he stood on.
void HeroController::PrepareFootprints() {
  for (const Ref<Object>& prints : {footprintsLeft, footprintsRight}) {
    if (!prints) continue;
    prints->SetActive(true);
    prints->SetParent(nullptr);
    prints->Get<ParticleSystem>()->rate = 0;
    motion_->footprints.emplace_back(prints->Get<ParticleSystem>());
  }
}

void HeroController::CountDownFootprints() {
  for (float* left :
       {&motion_->mGroundParticelsTimeAliveLeft, &motion_->mGroundParticelsTimeAliveRight})
    if (*left > 0) *left -= Time::delta();
}

void HeroController::checkGroundParticels(int foot) {
  if (Hud::GetQualityMode() == Hud::LOW) return;
  float& left = motion_->mGroundParticelsTimeAliveLeft;
  float& right = motion_->mGroundParticelsTimeAliveRight;
  if (foot == 2 && left <= 0 && right <= 0) {
    SpawnGroundParticels(footprintsLeft, footprintsLeftPos, kBothFeet.life);
    SpawnGroundParticels(footprintsRight, footprintsRightPos, kBothFeet.life);
    left = right = kBothFeet.again;
  } else if (foot == 1 && left <= 0) {
    SpawnGroundParticels(footprintsLeft, footprintsLeftPos, kOneFoot.life);
    left = kOneFoot.again;
  } else if (foot == 0 && right <= 0) {
    SpawnGroundParticels(footprintsRight, footprintsRightPos, kOneFoot.life);
    right = kOneFoot.again;
  }
}

void HeroController::SpawnGroundParticels(Ref<Object> prints, Ref<Transform> place, float life) {
  if (!prints || !place) return;
  vec2 ankle{place->position().x, usedGroundCheck->position().y};
  RayHit ground =
      myClasses::Rays::GroundCheck(ankle, heroHalfWidth, kGroundRadius, World::staticGroundLayer);
  if (!ground) return;
  Object& below = ground.collider->object();
  vec3 sole(place->position().x, heroBottom->position().y, 0);
  if (Ref<SoundMaterial> material = below.Get<SoundMaterial>()) Instantiate(material->dust, sole);
  if (below.tag() != "ground" && below.tag() != World::movingGroundTag) return;
  size_t foot = prints == footprintsLeft || motion_->footprints.size() < 2 ? 0 : 1;
  motion_->footprints[foot].Emit(1, life, sole, below.transform());
}
