// A letter leaves the hero's hands: let go, thrown, laid down, or taken from him.
#include "game/hero/hero_events.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/input/my_input.h"
#include "game/play/how_he_moves.h"
#include "game/play/hud.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_gap.h"
#include "game/words/letter_links.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kLongestThrow = 0.7f;       // seconds, even if something cuts his clip short
constexpr float kStillTheLift = 0.25f;      // for so long nobody means a throw
constexpr float kUnderCeiling = 1.5f;       // times further he keeps from what hangs over him
constexpr vec2 kBesideHisHead{0.5f, 3.4f};  // what he loses doesn't stay up there
constexpr float kOffHisHead = 4;            // units a second
constexpr float kSmashedFor = 2;            // seconds until a smashed letter is back

// ---- how he lays a letter down
constexpr float kBeforeHim = 0.5f;    // from him to its near side
constexpr float kBeside = 0.06f;      // between it and the letter that it is meant for,
constexpr float kJoins = 1;           // when that stands no further beyond it
constexpr float kLetsGo = 0.05f;      // above the ground
constexpr float kKnee = 0.6f;         // above his soles: what is lower is no wall
constexpr float kHighestStep = 2;     // onto which he lays it,
constexpr float kDeepestStep = 2;     // or down which
constexpr float kHisHalf = 0.45f;     // of his width, when he steps back
constexpr float kBeforeWall = 0.95f;  // of the way to it
constexpr float kStacked = 1.5f;      // from a letter to the one on top of it

bool IsFree(vec2 place, float half) {
  return !Physics::Ray(place, {-1, 0}, half, World::staticGroundLayer) &&
         !Physics::Ray(place, {1, 0}, half, World::staticGroundLayer);
}

}  // namespace

// ---- the wish ------------------------------------------------------------------------------

void HeroController::Hands::ThrowIfAsked() {
  using enum Deed;
  bool lifts = hero.Does(Lift);
  if (lifts && Hud::Instance) Hud::Instance->upArrow = false;  // it has lifted the letter
  if (lifts && deedTime < kStillTheLift) return;
  // On a touch screen the action lays down, unless it is a pad that asks.
  bool touches = MyInput::m_TouchJoyStick && MyInput::IsKeyboardInUse();
  if (MyInput::LayDownKeyPressed()) wanted = LayDown;
  else if (MyInput::ThrowKeyDown() || (!touches && MyInput::ActionKeyDown())) wanted = Throw;
  if (wanted != None && !hero.throwing()) holdsOn = wanted == LayDown && !touches;
  // Faster than a slope takes him he is in the air, even if he has just brushed a step.
  bool flies = hero.jump || std::abs(hero.thisRigidBody->velocity.y) > hero.runningSpeed();
  if (flies && MyInput::ActionKeyDown() && HoldsLetter())  // he does it when he has landed,
    if (Ref<Animator> clips = BodyInHands()->GetAnimator(); clips->state() == "lying")
      clips->SetTrigger("tugged");  // but it stirs at once
  if (wanted == None || lifts || flies) return;
  hero.StartThrowLetter(wanted == LayDown);
  wanted = None;
}

void HeroController::StartThrowLetter(bool layDown) {
  if (layDown && jump) hands_->wanted = Deed::LayDown;  // as soon as he has landed
  if (heroDied || !Does(Deed::Carry) || jump) return;
  if (layDown) hands_->TurnToGap();
  if (!layDown) hands_->PlanThrow();
  else if (auto goal = hands_->PlanLayDown()) hands_->goal = *goal;
  else return;
  hands_->hasSteppedBack = heroEvents->throwLerpIndex = 0;
  hands_->letsGo = false;
  animator->SetFloat("throwIndex", layDown ? 0 : 1);
  hands_->Begin(layDown ? Deed::LayDown : Deed::Throw);
}

// ---- where to ------------------------------------------------------------------------------

void HeroController::Hands::PlanThrow() {
  float x = hero.transform().position().x, way = hero.facingRight ? 1 : -1;
  float place = x;
  if (mLetterThrowCollision && mLetterThrowCollisionPosition.x != Feelers::kNoPoint)
    place =
        mLetterThrowCollisionPosition.x - way * kUnderCeiling * Feelers::cancelationThrowDistance;
  else if (hero.feelers_->wallCollisionWide && hero.feelers_->wallCollisionHeadHeight)
    place = hero.feelers_->wallCollisionPosition.x - way * Feelers::cancelationThrowDistance;
  goal.stepBack = RoomBehind((x - place) * way);
}

// Whoever stands in the gap of a carved word means that, though what he lays down comes to lie
// before him.
void HeroController::Hands::TurnToGap() const {
  vec2 feet = hero.transform().position();
  std::optional<float> gap = LetterGap::OpenBeside(feet);
  if (gap && (*gap > feet.x) != hero.facingRight) hero.Flip(*gap - feet.x);
}

// It comes to lie right before him, or beside the letter that stands there, so that the two can
// make a word. He steps back from what is too near for that; where he can't, it goes on top, or
// into the gap in which he stands. It never lands on him: where there is no room he keeps it.
std::optional<HeroController::Hands::Goal> HeroController::Hands::PlanLayDown() const {
  vec2 feet = hero.transform().position();
  vec2 half = BodyInHands()->halfscale;
  vec2 ahead{hero.facingRight ? 1 : -1, 0};
  Goal goal;
  float distance = kBeforeHim + half.x;  // from him to its middle
  float far_side = distance + half.x + kBeside;
  std::optional<float> gap = LetterGap::OpenBeside(feet);
  if (!gap)
    gap = WordCraft::GapFor(*BodyInHands()->letterScript, feet, feet.x + ahead.x * distance);
  if (gap) {
    goal.stepBack = std::max(0.0f, distance - (*gap - feet.x) * ahead.x);
    goal.place = {*gap, feet.y + half.y + kLetsGo};
    float room = RoomBehind(goal.stepBack);
    goal.pastHim = room < goal.stepBack;
    goal.stepBack = room;
    if (!goal.pastHim || IsFree(goal.place, half.x)) return goal;
    goal = {};
  }
  RayHit next =
      Physics::Ray(feet + vec2(0, kKnee), ahead, far_side + kJoins, World::staticGroundLayer);
  RayHit wall =
      Physics::Ray(feet + vec2(0, hero.heroHalfHeight), ahead, far_side, World::staticJustGround);
  if (wall && (!next || wall.distance < next.distance)) next = wall;
  float missing = next ? far_side - next.distance : 0;  // of the room that it needs
  if (missing > 0) goal.stepBack = RoomBehind(missing);
  else if (next && next.collider->object().layer() == World::letter) distance -= missing;
  // With only a heel on an edge he would fall in before it.
  RayHit edge = Physics::Ray(feet - vec2(0, kKnee), -ahead, kHisHalf, World::staticGroundLayer);
  if (edge.distance > 0) goal.stepBack = std::max(goal.stepBack, RoomBehind(edge.distance));
  if (missing - goal.stepBack > kBeside) {
    vec2 above{feet.x, liftedLetterposition->position().y};
    if (Physics::Ray(above, ahead, far_side, World::staticGroundLayer)) return std::nullopt;
    return Goal{.place = {next.point.x - ahead.x * kBeforeHim, above.y}, .onTop = true};
  }

  goal.place = feet + ahead * (distance - goal.stepBack);
  goal.place.x += IntoGap(goal.place - vec2(0, kKnee), half.x);
  float ground = feet.y - kDeepestStep;
  for (float side : {-half.x, 0.0f, half.x})
    if (RayHit hit = Physics::Ray(goal.place + vec2(side * 0.9f, kHighestStep), {0, -1},
                                  kHighestStep + kDeepestStep, World::staticGroundLayer))
      ground = std::max(ground, hit.point.y);
  goal.place.y = ground + half.y + kLetsGo;
  return goal;
}

// How far something so wide has to go aside to fall between what stands there, not onto it.
float HeroController::Hands::IntoGap(vec2 place, float half) {
  vec2 above = place + vec2(0, kHighestStep);
  if (Physics::Ray(above, {0, -1}, kHighestStep, World::staticGroundLayer)) return 0;
  auto room = [&](float way) {
    RayHit side = Physics::Ray(place, {way, 0}, 2 * half, World::staticGroundLayer);
    return side ? side.distance : 2 * half;
  };
  float left = room(-1), right = room(1);
  if (left + right < 2 * half) return 0;
  return std::max(0.0f, half - left) - std::max(0.0f, half - right);
}

bool HeroController::CanLayDown() const {
  bool carries = Does(Deed::Carry) && hands_->HoldsLetter();
  auto goal = carries ? hands_->PlanLayDown() : std::nullopt;
  return goal && !goal->onTop;
}

// How far he can step back, up to so far: not into anything, and not over an edge.
float HeroController::Hands::RoomBehind(float distance) const {
  if (distance <= 0 || !hero.heroIsgrounded) return 0;
  vec2 feet = hero.transform().position(), back{hero.facingRight ? -1 : 1, 0};
  for (float height : {kKnee, hero.heroHalfHeight})
    if (RayHit hit = Physics::Ray(feet + vec2(0, height), back, distance + kHisHalf,
                                  World::staticGroundLayer))
      distance = std::min(distance, std::max(0.0f, hit.distance - kHisHalf));
  vec2 there = feet + back * distance + vec2(0, kKnee);
  return Physics::Ray(there, {0, -1}, 2 * kKnee, World::staticGroundLayer) ? distance : 0;
}

void HeroController::Hands::CheckLetterThrow(const BodyRay& ray) {
  vec2 from = vec2(hero.headRayOrigin->position()) +
              vec2(hero.heroHalfWidth * ray.direction.x, hero.heroHalfHeight) * 0.5f;
  mLetterThrowCollision =
      hero.heroComplete &&
      Feelers::BodyHitWithHitPoint(World::staticJustGround, {from, ray.direction + vec2(0, 1)},
                                   Feelers::cancelationThrowDistance * 0.1f,
                                   mLetterThrowCollisionPosition);
}

// No faster than he runs: he lets go when he is there.
void HeroController::Hands::LerpOutOfWall() {
  float back = std::min(goal.stepBack * hero.heroEvents->throwLerpIndex,
                        hasSteppedBack + hero.runningSpeed() * Time::delta());
  if (back > hasSteppedBack) {
    hero.transform().Translate({(hasSteppedBack - back) * (hero.facingRight ? 1 : -1), 0});
    hasSteppedBack = back;
  }
  if (letsGo) ReleaseLetter(hero.Does(Deed::Throw));
  if (deedTime < kLongestThrow) return;
  ReleaseLetter(hero.Does(Deed::Throw));
  ResetThrowAnimation();
}

// ---- it leaves his hands -------------------------------------------------------------------

void HeroController::Hands::ReleaseLetter(bool thrown) {
  if (!hero.letterLifted()) return;
  letsGo = hero.throwing() && hasSteppedBack < goal.stepBack && deedTime < kLongestThrow;
  if (letsGo) return;
  Ref<LetterBehaviour> letter = HoldsLetter() ? BodyInHands() : nullptr;
  vec2 behind_head = vec2(hero.transform().position()) +
                     HowHeMoves::kThrowsFrom * vec2(hero.facingRight ? 1 : -1, 1);
  if (letter) hero.liftedLetter->SetPosition(thrown ? behind_head : goal.place);
  if (thrown) ThrowLetter(HowHeMoves::Get().throwForce, true);
  else ThrowLetter(goal.onTop ? dropForceWithLetterHit : dropForce, true);
  if (letter && !thrown && goal.pastHim) letter->ComeDownPastHim();
  Begin(Deed::Recover);
}

void HeroController::Hands::ThrowLetter(vec2 throwForce, bool facingForces) {
  if (HoldsLetter()) {
    int way = hero.facingRight ? 1 : -1;
    if (!facingForces) throwForce.x *= static_cast<float>(way);
    KeepLetterOutOfGround();
    BodyInHands()->Release(throwForce, way);
    lastHeld = BodyInHands()->transform();
  }
  hero.liftedLetter = nullptr;
  SetActionKeyActive(std::exchange(holdsOn, false));  // what threw it takes no other
  Begin(Deed::None);
}

// What he carries gives way to walls and ceilings as fast as it can; what he lets go of must not
// begin in one.
void HeroController::Hands::KeepLetterOutOfGround() {
  vec2 half = BodyInHands()->halfscale, place = hero.liftedLetter->position();
  vec2 chest = vec2(hero.transform().position()) + vec2(0, hero.heroHalfHeight);
  if (RayHit wall =
          Physics::Ray(chest, place - chest, glm::distance(chest, place), World::staticJustGround))
    place = Lerp(chest, wall.point, kBeforeWall);
  for (vec2 side : {vec2(half.x, 0), vec2(-half.x, 0), vec2(0, half.y), vec2(0, -half.y)}) {
    float reach = glm::length(side);
    if (RayHit hit = Physics::Ray(place, side, reach, World::staticJustGround))
      place -= side * (1 - hit.distance / reach);
  }
  hero.liftedLetter->SetPosition(place);
}

// From now on he may jump, which cuts the rest of his clip short, unless he still steps back to lay
// it down.
void HeroController::Hands::ResetThrowAnimation() {
  if (hero.throwing() && !letsGo) Stop();
}

// ---- it is taken from him ------------------------------------------------------------------

void HeroController::DropLetter(vec3 force, bool facingForces) {
  hands_->ThrowLetter(force, facingForces);
}

void HeroController::DropLetter() {
  hands_->ResetThrowAnimation();
  if (letterLifted()) hands_->LoseLetter(Hands::dropOnDeathForce);
}

// It must not stay up there on his head.
void HeroController::Hands::LoseLetter(vec2 force) {
  if (HoldsLetter() && !heroDied) {
    vec2 beside = kBesideHisHead * vec2(hero.facingRight ? 1 : -1, 1);
    hero.liftedLetter->SetPosition(vec2(hero.transform().position()) + beside);
    force.x = kOffHisHead;
  }
  ThrowLetter(force, true);
}

void HeroController::Hands::DropLetterWithForce() {
  ResetThrowAnimation();
  if (hero.letterLifted()) ThrowLetter(dropForceWithLetterHit, true);
}

void HeroController::ResetLiftedLetter() { hands_->LoseLetter(vec2(0)); }

void HeroController::DestroyLetter(Ref<Transform> letter) {
  if (!letter) return;
  Ref<LetterChilds> halves = letter->object().Get<LetterChilds>();
  Ref<Transform> body = halves && halves->masterLetter ? halves->masterLetter : letter;
  if (Ref<LetterBehaviour> doomed = body->object().Get<LetterBehaviour>())
    doomed->DestroyLetter(kSmashedFor, "smash");
}

// ---- letters in his way --------------------------------------------------------------------

void HeroController::Hands::ActivateLiftedLetterColliders() {
  if (HoldsLetter()) BodyInHands()->BecomeSolid();
}

bool HeroController::Hands::LetterOnTopHit() const {
  vec2 from = vec2(hero.transform().position()) + vec2(0, hero.heroHalfHeight + kStacked);
  return bool(Physics::Ray(from, {hero.facingRight ? 1 : -1, 0}, Feelers::cancelationThrowDistance,
                           hero.letterLayer));
}
