#include "game/machines/bullet.h"

#include <cmath>

#include "engine/animation/animator.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"

COMPONENTS(Bullet);

namespace {

constexpr float kHeart = 1;           // units above the feet of whom it follows
constexpr float kGrazes = 0.5f;       // units below a letter's top,
constexpr float kLevel = 1;           // unless it falls or rises so fast, a second
constexpr float kSpringsBack = 0.6f;  // units from where it hit
constexpr vec2 kKick{60, 550};        // back and up: a force, of a single step
constexpr float kKickVaries = 50;     // of that, upwards
constexpr float kTumble = 2;          // the torque that goes with it
constexpr float kHeavy = 5;           // times the gravity, once it has sprung off
constexpr float kLight = 0.5f;        // the same for a small one

constexpr float kBursts = 0.5f;  // seconds
constexpr float kLies = 2;       // seconds after it sprang off, until it fades
constexpr float kFades = 0.7f;   // seconds
constexpr float kLives = 4;      // seconds after it was fired: a Munition has to last so long
constexpr const char* kShelter = "white_bubble_sonar";

bool IsLetter(const Object& object) {
  return object.tag() == World::letterTag || object.tag() == World::movingLetterTag;
}

// What he carries isn't he.
Ref<Hero> HeroAt(const Collider& there) {
  return IsLetter(there.object()) ? nullptr : there.object().GetAbove<Hero>();
}

}  // namespace

void Bullet::Create() {
  body_ = object().Get<Body>();
  shape_ = object().Get<Collider>();
  animator_ = object().GetBelow<Animator>();
}

void Bullet::Fly(const Transform& muzzle, float speed, Ref<Transform> at) {
  ResetBullet();
  object().SetActive(true);
  transform().SetPosition(muzzle.position());
  transform().SetAngle(muzzle.angle());
  target_ = at;
  speed_ = speed;
  body_->velocity = muzzle.up() * speed;
  shoot = true;
  if (animator_) animator_->SetTrigger("scale");
}

void Bullet::ResetBullet() {
  shoot = firsthit = waits_ = false;
  flight_ = vec2(0);
  age_ = spent_ = 0;
  object().SetLayer(World::main);
  shape_->SetTrigger(true);
  body_->kinematic = body_->fixedAngle = true;
  body_->gravityScale = body_->spin = 0;
  body_->velocity = vec2(0);
  picture->color.a = 1;
  object().SetActive(false);
}

void Bullet::Step() {
  // It waits in the air for whoever reads.
  if (shoot && WordScrambler::mScramblerActive != waits_) {
    waits_ = !waits_;
    std::swap(body_->velocity, flight_);
  }
  if (waits_) return;
  age_ += Time::kStep;
  if (shoot) {
    FollowTarget();
    CheckWalls();
  } else {
    Fade();
  }
  if (age_ > kLives) ResetBullet();
}

void Bullet::TriggerStay(Collider& other) {
  if (Ref<Hero> hero = HeroAt(other)) Hit(*hero);
}

// In the light of a shelter word it doesn't reach him, and it flies over whoever is bent low.
void Bullet::Hit(Hero& hero) {
  if (!shoot || waits_ || hero.inCover || Hero::heroDied || IsAbove(hero)) return;
  hero.BulletKill();
  Burst();
}

void Bullet::FollowTarget() {
  if (!target_) return;
  vec2 way = vec2(target_->position() - transform().position()) + vec2(0, kHeart);
  if (glm::length(way) > speed_ * Time::kStep) body_->velocity = glm::normalize(way) * speed_;
}

void Bullet::CheckWalls() {
  Physics::RayAll(transform().position(), body_->velocity, collisionRayLength, stoppedBy, ahead_);
  for (const RayHit& hit : ahead_) {
    if (Ref<Hero> hero = HeroAt(*hit.collider)) Hit(*hero);
    else if (OnlyGrazes(*hit.collider)) continue;
    else if (!hit.collider->trigger || hit.collider->object().tag() == kShelter) BounceBack(hit);
    if (!shoot) return;
  }
}

// Who flies level isn't stopped by a hair of a letter's top.
bool Bullet::OnlyGrazes(const Collider& there) const {
  return IsLetter(there.object()) && std::abs(body_->velocity.y) < kLevel &&
         there.bounds().max.y - transform().position().y < kGrazes;
}

// He is hit as he is seen, and not where he would reach if he stood upright.
bool Bullet::IsAbove(const Hero& hero) const {
  Ref<SpriteRenderer> head =
      hero.headSprite ? hero.headSprite->object().Get<SpriteRenderer>() : nullptr;
  return head && shape_->bounds().min.y > head->bounds().max.y;
}

void Bullet::Burst() {
  shoot = false;
  firsthit = true;
  body_->velocity = vec2(0);
  age_ = kLives - kBursts;
  if (animator_) animator_->SetTrigger("burst");
}

void Bullet::BounceBack(const RayHit& hit) {
  if (IsLetter(hit.collider->object())) {
    transform().SetPosition(hit.point);
    return Burst();
  }
  vec2 way = glm::normalize(body_->velocity);
  shoot = false;
  firsthit = true;
  object().SetLayer(World::fallen_letter);
  shape_->SetTrigger(false);
  transform().SetPosition(hit.point - way * kSpringsBack);
  body_->kinematic = body_->fixedAngle = false;
  body_->gravityScale = smallBullet ? kLight : kHeavy;
  body_->velocity = vec2(0);
  body_->AddForce(
      {way.x > 0 ? -kKick.x : kKick.x, kKick.y + Random::Real(-kKickVaries, kKickVaries)});
  body_->AddTorque(kTumble);
  if (animator_ && hit.collider->object().tag() == kShelter) animator_->SetTrigger("held_off");
}

void Bullet::Fade() {
  spent_ += Time::kStep;
  picture->color.a = Clamp01(1 - (spent_ - kLies) / kFades);
}
