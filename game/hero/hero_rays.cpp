// What the hero feels before him. He casts these rays in every physics step, and none backwards.
#include "game/foundation/rays.h"
#include "game/hero/hero_hands.h"
#include "game/hero/hero_motion.h"
#include "game/hero/hero_travel.h"
#include "game/play/world.h"

namespace {
constexpr float kHeadHeight = 1.7f;  // of the wall check that decides on throws
}

void HeroController::BodyRays() {
  Motion& motion = *motion_;
  vec2 place = transform().position();
  vec2 middle = bodyAndHead ? vec2(heroTorso->position().x, headSprite->position().y)
                            : place + vec2(0, heroHalfHeight);
  BodyRay ray{middle, {facingRight ? 1 : -1, 0}};

  (facingRight ? motion.leftCollision : motion.rightCollision) = false;
  (facingRight ? leftLetterHit : rightLetterHit) = false;
  (facingRight ? hands_->leftGripDistance : hands_->rightGripDistance) = false;

  (facingRight ? motion.rightCollision : motion.leftCollision) =
      BodyHit(environmentLayer, ray, motion.collisionDistance);
  (facingRight ? rightLetterHit : leftLetterHit) = CheckLetterHits(ray, letterHitDistance);
  (facingRight ? hands_->rightGripDistance : hands_->leftGripDistance) =
      facingRight ? rightLetterHit : leftLetterHit;
  CheckJumpOverHit(ray);
  CheckLetterThrow(ray);

  if (bodyAndHead) return;
  motion.wallCollisionWide = FindWall(ray, motion.wallCollisionPosition);
  ray.from.y = place.y + kHeadHeight;
  motion.wallCollisionHeadHeight = FindWall(ray, motion.wallCollisionPositionHeadHeight);
  if (!heroIsgrounded) bodyCollider->SetSize(normalBodyColliderSize.size);
}

// Monsters that only react to him are air for his rays.
bool HeroController::TransformIgnoresHit(const std::string& transformTag) {
  return transformTag == "monster_reaction" || transformTag == "lie_monster";
}

RayHit HeroController::Feel(Layers layers, const BodyRay& ray, float distance) {
  RayHit hit = Physics::Ray(ray.from, ray.direction, distance, layers);
  return hit && TransformIgnoresHit(hit.collider->object().tag()) ? RayHit() : hit;
}

bool HeroController::BodyHit(Layers layers, const BodyRay& ray, float distance) {
  return bool(Feel(layers, ray, distance));
}

// A wall's place is the one where the ray first met it, until the ray misses.
bool HeroController::BodyHitWithHitPoint(Layers layers, const BodyRay& ray, float distance,
                                         vec2& hitPoint) {
  RayHit hit = Feel(layers, ray, distance);
  if (!hit) hitPoint = vec2(Motion::kNoPoint);
  else if (hitPoint.x == Motion::kNoPoint) hitPoint = hit.point;
  return bool(hit);
}

bool HeroController::FindWall(const BodyRay& ray, vec2& wallCollisionPosition) {
  return BodyHitWithHitPoint(World::staticJustGround, ray, Motion::cancelationThrowDistance,
                             wallCollisionPosition);
}

// ---- what he touches -----------------------------------------------------------------------

void HeroController::ContactEnd(const Contact& contact) {
  float x = transform().position().x;
  for (const vec2& point : contact.points)
    (point.x > x ? motion_->rightCollision : motion_->leftCollision) = false;
}

void HeroController::TriggerStay(Collider& other) {
  if (other.object().tag() == "ladder_top") travel_->ladderTopReached = true;
}

void HeroController::TriggerExit(Collider& other) {
  const std::string& tag = other.object().tag();
  if (tag == "trap_trigger") blockJump = false;
  else if (tag == "ladder") LeaveLadder(other);
  else if (tag == "ladder_region") blockFeetColliderSwitch = --ladder_regions_ > 0;
  else if (tag == "ladder_top") travel_->ladderTopReached = false;
  else if (tag == "gas") inGas = --gas_clouds_ > 0;
}
