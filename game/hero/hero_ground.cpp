// What the hero stands on, whether it carries him, and the prints that he leaves there.
#include "engine/time/time.h"
#include "game/foundation/rays.h"
#include "game/hero/hero_death.h"
#include "game/hero/hero_events.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/input/my_input.h"
#include "game/play/how_he_moves.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

namespace {

// ---- whether he stands
constexpr float kGroundRadius = 0.7f;               // how far below his ankles he feels the ground
constexpr float kSideReach = 1.05f;                 // from his middle, in half widths of his hips
constexpr float kPhysicsGroundingInterval = 0.05f;  // seconds from one look for it to the next
constexpr float kRepositionOnGroundInterval = 0.95f;  // and whether he has sunk in,
constexpr float kRepositionRay = 1.5f;                // as deep as this
constexpr float kGroundIsGone = -11;                  // he falls faster than the ground below him
constexpr float kRises = 1;                           // units a second: not to his feet, then
constexpr float kSoft = 3;                            // slower he only steps down
constexpr float kSlippery = 0.05f;   // land is, so that letters can be pushed; his feet hold there
constexpr float kHolds = 0.4f;       // as they do on this
constexpr float kShoulder = 0.6f;    // from the middle of an "o"
constexpr float kLooksOver = 0.17f;  // so far beyond an edge his feet still hold,
constexpr float kFoot = 0.33f;       // and so far he finds his way back
constexpr float kPushes = 0.2f;      // of a stick: he wants to get somewhere else
constexpr float kFindsHold = 3;      // units a second, off a shoulder or back onto an edge

// ---- kerbs that he steps over
constexpr float kLowestKerb = 0.15f;  // his round foot takes lower ones by itself
constexpr float kHighestKerb = 0.65f;
constexpr float kKerbAhead = 0.65f;  // from his middle
constexpr float kStepsUp = 8;        // units a second

// ---- and what he steps onto from a letter
constexpr float kLowestLetter = 0.03f;
constexpr float kHighestDot = 0.85f;   // from an a up to the dot of an i
constexpr float kHighestStem = 1.05f;  // or of a d, from between two letters: with free hands
constexpr float kOverItsEdge = 0.08f;

// ---- stairs, whose steps are as wide as they are high: he runs up the line over their edges
constexpr float kHighestStep = 1.2f;
constexpr float kStairAhead = 1.4f;  // from his middle
constexpr float kRunsUp = 10;        // units a second
constexpr float kSole = 0.05f;
constexpr float kToes = 0.3f;  // from his middle: his foot is over the edge before he is

// ---- letters that he spares
constexpr vec2 kAround{0.25f, 1.3f};  // him: a step, and some are higher than the box that is read
constexpr float kRests = 0.5f;        // units a second: faster it rolls, flies or falls
constexpr float kComesDown = 0.2f;    // seconds on land, until he has stopped before what he feels

struct Prints {
  float again, life;  // seconds
};
constexpr Prints kOneFoot{0.5f, 1.5f}, kBothFeet{3.5f, 3};

// So is what closes the gaps in its word, while that carries him.
bool IsPartOfLetter(const Object& ground) {
  return ground.tag() == World::letterTag || ground.tag() == World::movingLetterTag ||
         ground.GetAbove<LetterBehaviour>();
}

bool LiesOnLooseLetter(const LetterBehaviour& letter) {
  if (!letter.groundTransform) return false;
  Ref<LetterBehaviour> below = letter.groundTransform->object().Get<LetterBehaviour>();
  return below && !below->taken;
}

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
    if (hero.jump && JumpIsOver()) ResetJump();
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
  if (rises) return;  // his rear foot still stands where he came from
  RayHit ground = myClasses::Rays::GroundCheck(usedGroundCheck->position(), hero.heroHalfWidth,
                                               kGroundRadius, World::staticGroundLayer);
  hero.groundTransform = ground ? &ground.collider->transform() : nullptr;
  hero.groundTag = ground ? hero.groundTransform->object().tag() : "";
  onLetter = ground && IsPartOfLetter(ground.collider->object());
  if (ground) hero.thisSoundMaterial = ground.collider->object().Get<SoundMaterial>();
  if (ground) grip = std::max(1.0f, kHolds / std::max(ground.collider->friction, kSlippery));
  physicsGrounding = (ground && hero.groundTag != "wall") || SidesGrounding();
  slips = ground ? ShoulderOf(ground.collider->object()) : 0;
  if (slips == 0) slips = BackFromEdge();
}

// On the shoulder of an "o" he would be neither on it nor beside it, where he can take hold.
// Whoever stops on a loose letter wants that one.
float HeroController::Ground::ShoulderOf(const Object& ground) const {
  Ref<LetterBehaviour> letter = ground.GetAbove<LetterBehaviour>();
  if (!letter || !letter->letterScript) return 0;
  float beside = hero.transform().position().x - letter->transform().position().x;
  if (letter->loose) return std::copysign(kFindsHold, beside);
  if (&ground != &letter->object() || letter->letterScript->thisLetter != "o") return 0;
  return std::abs(beside) > kShoulder ? std::copysign(kFindsHold, beside) : 0;
}

// Whoever stops with only one foot on something draws the other one back: he would roll off.
float HeroController::Ground::BackFromEdge() const {
  auto holds = [&](float beside) {
    vec2 ankle = vec2(usedGroundCheck->position()) + vec2(beside, 0);
    return bool(Physics::Ray(ankle, {0, -1}, kGroundRadius, World::staticGroundLayer));
  };
  bool pushes = std::abs(MyInput::GetRawHorizontalAxisValue()) > kPushes;
  if (pushes || holds(kLooksOver) || holds(-kLooksOver)) return 0;
  return kFindsHold * static_cast<float>(holds(kFoot) - holds(-kFoot));
}

// Between two things he stands even when there is nothing below him: his foot may be on the corner
// of one, and his hip against the other.
bool HeroController::Ground::SidesGrounding() const {
  float reach = hero.normalBodyColliderSize.size.x / 2 * kSideReach;
  vec2 feet = hero.transform().position();
  return Physics::Ray(feet, {1, 0}, reach, World::staticGroundLayer) &&
         Physics::Ray(feet, {-1, 0}, reach, World::staticGroundLayer);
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

void HeroController::Ground::StepOverKerb() {
  float way = hero.motion_->horizontalInput;
  if (!hero.heroIsgrounded || hero.jump || std::abs(way) < 0.1f) return;
  vec2 feet = hero.transform().position(), ahead{way > 0 ? 1 : -1, 0};
  if (RunUpStair(feet, ahead)) return;
  // Who has just jumped at a wall would step onto its edge, and lose what carries him over it.
  if (hero.thisRigidBody->velocity.y > kRises) return;
  // On a word he walks as on land: its letters aren't equally high.
  Layers land = onLetter ? World::staticGroundLayer : World::staticJustGround;
  vec2 low = feet + vec2(0, onLetter ? kLowestLetter : kLowestKerb);
  RayHit kerb = Physics::Ray(low, ahead, kKerbAhead, land);
  if (!kerb) return;
  bool stem = hero.Does(Deed::None) && IsPartOfLetter(kerb.collider->object());
  float highest = !onLetter ? kHighestKerb : stem ? kHighestStem : kHighestDot;
  vec2 over = feet + vec2(0, highest);
  if (Physics::Ray(over, ahead, kKerbAhead, World::staticGroundLayer)) return;
  RayHit top = Physics::Ray(over + ahead * kKerbAhead, {0, -1}, highest, land);
  if (!top) return;
  hero.thisRigidBody->velocity.y = 0;
  if (onLetter) return StepUp(kerb.distance, top.point.y - feet.y + kOverItsEdge);
  hero.transform().Translate({0, kStepsUp * Time::kStep});
}

bool HeroController::Ground::RunUpStair(vec2 feet, vec2 ahead) {
  RayHit step = Physics::Ray(feet + vec2(0, kSole), ahead, kStairAhead, World::staticJustGround);
  if (!step || step.collider->object().tag() != "stair") return false;
  float edge = step.collider->bounds().max.y - feet.y;
  if (edge > kHighestStep) return false;
  float rise = edge - std::max(step.distance - kToes, 0.0f);
  if (rise <= 0) return true;
  hero.thisRigidBody->velocity.y = 0;
  hero.transform().Translate({0, std::min(rise, kRunsUp * Time::kStep)});
  ResetGroundingJumpTimer();  // between two steps, too
  return true;
}

// He meets its edge when he is up there: at a run it would throw his round foot into the air.
void HeroController::Ground::StepUp(float distance, float rise) {
  rises = true;
  hero.transform().Translate({0, std::min(rise, kStepsUp * Time::kStep)});
  float gap = std::max(0.0f, distance - hero.normalBodyColliderSize.size.x / 2);
  float& speed = hero.thisRigidBody->velocity.x;
  speed = std::copysign(std::min(std::abs(speed), gap * kStepsUp / rise), speed);
}

// ---- letters on his way --------------------------------------------------------------------

// Not while his soles only brush what he leaps over.
bool HeroController::Ground::Stands() const {
  return hero.heroIsgrounded && !hero.jump && hero.thisRigidBody->velocity.y < kRises;
}

bool HeroController::Ground::WalksOnLand() const {
  return Stands() && !hero.groundTag.empty() && !onLetter;
}

// What lies there stays. Whoever hops over a letter, comes down beside it or walks on a word would
// shove them about, with his soles, and with his shins wherever a letter is higher.
void HeroController::Ground::SpareLetters() {
  std::vector<Ref<LetterBehaviour>> before = std::exchange(spared_, {});
  bool moves_letter = hero.pullLetter && !hero.letterLifted();
  bool busy = moves_letter || hero.Does(Deed::Lean) || heroIsScrambling || heroDied;
  if (Stands()) stood_at_ = hero.transform().position().y;
  if (!WalksOnLand()) was_off_land_ = Time::now();
  if (!busy && Time::now() - was_off_land_ < kComesDown) FindLettersToSpare();
  for (const Ref<LetterBehaviour>& letter : spared_) {
    letter->still.By(hero);
    letter->Settle();
  }
  for (const Ref<LetterBehaviour>& letter : before) {
    if (!letter || std::ranges::find(spared_, letter) != spared_.end()) continue;
    letter->still.LetGo(hero);
    letter->Settle();
  }
}

void HeroController::Ground::FindLettersToSpare() {
  float jumps_to = stood_at_ + HowHeMoves::Get().jumpHeight;
  Bounds body = hero.bodyCollider->bounds();
  body.min.y = hero.transform().position().y;
  for (const Ref<Letter>& letter : WordCraft::segmentLetters) {
    Ref<LetterBehaviour> one = letter ? letter->letterBehaviour : nullptr;
    if (!one || !one->thisRigisbody2D || !one->letterIsGrounded) continue;
    vec2 middle = vec2(one->transform().position()) + one->center;
    vec2 away = glm::abs(middle - body.center()) - one->halfscale - body.size() / 2.0f;
    if (away.x > kAround.x || away.y > kAround.y) continue;
    if (away.x < 0 && middle.y > body.max.y) continue;  // what lies on him would keep him down
    // One that lies alone on a shelf, too high for him to leap over, he kicks aside; towers he can
    // take apart. One that he stands on he would ride, but an "o" rolls from under him.
    bool leaps_over = middle.y + one->halfscale.y < jumps_to;
    bool below = away.x < 0 && middle.y < body.min.y;
    bool stands = onLetter && below && letter->thisLetter != "o";
    bool rests = glm::length(one->thisRigisbody2D->velocity) < kRests;
    bool stays = leaps_over || LiesOnLooseLetter(*one) || WordCraft::WordOf(*letter);
    if (stands || (rests && stays)) spared_.push_back(one);
  }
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
