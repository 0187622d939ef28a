// What the hero feels before him. He casts these rays in every physics step, and none backwards.
#include "game/foundation/debug_lines.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_moods.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/play/world.h"

namespace {
constexpr float kHeadHeight = 1.7f;  // of the wall check that decides on throws
constexpr Color kFelt{1, 0.5f, 0, 1};
}  // namespace

// CheckLetterHits comes before the letter flags, since it returns whether a letter is near enough
// to stop him. Each pass writes both sides anew, so the side he turns his back to is always false.
void HeroController::Feelers::BodyRays() {
  vec2 place = hero.transform().position();
  // With bodyAndHead set, the ray starts at the torso's x and the head's y, otherwise half his
  // height above his position.
  vec2 middle = hero.bodyAndHead ? vec2(hero.heroTorso->position().x, hero.headSprite->position().y)
                                 : place + vec2(0, hero.heroHalfHeight);
  bool right = hero.facingRight;
  BodyRay ray{middle, {right ? 1 : -1, 0}};

  Hands& hands = *hero.hands_;
  bool blocked = bool(Feel(hero.environmentLayer, ray, collisionDistance));
  bool beside = hands.CheckLetterHits(ray);
  rightCollision = right && blocked;
  leftCollision = !right && blocked;
  hero.rightLetterHit = right && beside;
  hero.leftLetterHit = !right && beside;
  hero.ledge_->CheckJumpOverHit(ray);
  hands.CheckLetterThrow(ray);

  // Here the wall results keep what the last full pass found.
  if (hero.bodyAndHead) return;
  wallCollisionWide = FindWall(ray, wallCollisionPosition);
  ray.from.y = place.y + kHeadHeight;
  wallCollisionHeadHeight = FindWall(ray, wallCollisionPositionHeadHeight);
}

// Monsters that only react to him are air for his rays.
bool HeroController::Feelers::TransformIgnoresHit(const std::string& transformTag) {
  return transformTag == "monster_reaction" || transformTag == "lie_monster";
}

RayHit HeroController::Feelers::Feel(Layers layers, const BodyRay& ray, float distance) {
  // Directions needn't have length one: the upward ray of CheckLetterHits is (1, 1), so the line
  // is normalized to show the true distance.
  DebugLines::Show(ray.from, ray.from + glm::normalize(ray.direction) * distance, kFelt);
  RayHit hit = Physics::Ray(ray.from, ray.direction, distance, layers);
  // An ignored hit makes the whole ray a miss; nothing is sought behind it.
  return hit && TransformIgnoresHit(hit.collider->object().tag()) ? RayHit() : hit;
}

// A wall's place is the one where the ray first met it, until the ray misses.
bool HeroController::Feelers::BodyHitWithHitPoint(Layers layers, const BodyRay& ray, float distance,
                                                  vec2& hitPoint) {
  RayHit hit = Feel(layers, ray, distance);
  if (!hit) hitPoint = vec2(kNoPoint);
  else if (hitPoint.x == kNoPoint) hitPoint = hit.point;
  return bool(hit);
}

bool HeroController::Feelers::FindWall(const BodyRay& ray, vec2& wallCollisionPosition) {
  return BodyHitWithHitPoint(World::staticJustGround, ray, cancelationThrowDistance,
                             wallCollisionPosition);
}

// ---- what he touches -----------------------------------------------------------------------

void HeroController::ContactEnd(const Contact& contact) {
  // With x at 5, a point at 5.4 clears the right flag and one at 4.6 the left. The next BodyRays
  // sets it again if the ray still meets something.
  float x = transform().position().x;
  for (const vec2& point : contact.points)
    (point.x > x ? feelers_->rightCollision : feelers_->leftCollision) = false;
}

void HeroController::TriggerStay(Collider& other) {
  if (other.object().tag() == "ladder_top") ladder_->ladderTopReached = true;
  if (ladder_->passed.get() == &other) ladder_->GrabLadder(other);
  // TouchRope leaves a joint in passing while he stands there idle. Once he jumps inside it,
  // LetsPass no longer holds and he can grip it.
  if (swing_->passing.get() == &other && jump) swing_->TouchRope(other);
}

// Regions and gas clouds are counted because they can overlap: leaving one of two clouds takes the
// count from 2 to 1, and he is still in gas.
void HeroController::TriggerExit(Collider& other) {
  const std::string& tag = other.object().tag();
  if (tag == "ladder") ladder_->LeaveLadder(other);
  else if (tag == "ladder_region") --ladder_->ladderRegions;
  else if (tag == "ladder_top") ladder_->ladderTopReached = false;
  else if (tag == "gas") moods_->inGas = --moods_->gasClouds > 0;
}
