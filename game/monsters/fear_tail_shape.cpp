// How a tail hangs: in one line from its root to its nib, that bends as far as it is too long, and
// never rests.
#include "engine/time/time.h"
#include "game/hero/hero_controller.h"
#include "game/monsters/fear.h"
#include "game/monsters/fear_tail.h"

namespace {

constexpr float kJoint = 0.78f;  // the length that a joint was drawn with
constexpr float kAims = 8;       // how fast the nib turns
constexpr float kTooNear = 3;    // to be aimed at
constexpr float kBend = 0.5f;    // of its length, at both of its ends
constexpr float kLeast = 0.01f;  // of its size, while it shrinks

void Point(Transform& joint, vec2 from, vec2 to, float size) {
  vec2 way = to - from;
  joint.SetPosition(vec3(from, joint.position().z));
  joint.SetAngle(glm::degrees(std::atan2(way.y, way.x)) - 90);
  joint.SetLocalScale(vec3(joint.local_scale().x, glm::length(way) / kJoint / size, 1));
}

}  // namespace

vec2 Bezier(vec2 a, vec2 b, vec2 c, vec2 d, float t) {
  float s = 1 - t;
  return s * s * s * a + 3 * s * s * t * b + 3 * s * t * t * c + t * t * t * d;
}

void FearTail::Frame() {
  if (!isCinematic && !IsSeen()) return;
  LookAt(Aim());
  if (!joints.empty()) BuildAndAnimateTail();
}

// It always minds him, unless he is too near. By itself it hangs like a question.
vec2 FearTail::Aim() const {
  vec2 nib(fearSting->position()), asks(fear ? fear->figure->local_scale().x * 3 : 2, -5);
  if (state_ == INKULARITY) return 2.0f * nib - vec2(root->position());  // it trails behind
  if (state_ == GOLDENLIGHT_EXPELLED || state_ == KILLING_COMPLETE) return nib - vec2(0, 5);
  Ref<HeroController> hero = HeroController::Instance();
  if (!hero || !stingTurnsTowardsHero || state_ == BUILDUP) return nib + asks;
  vec2 place = vec2(hero->transform().position()) + vec2(0, 1);
  return glm::distance(place, nib) < kTooNear ? nib + fearSting->up() : place;
}

void FearTail::LookAt(vec2 place) {
  vec2 way = place - vec2(fearSting->position());
  float turn = glm::degrees(std::atan2(way.y, way.x)) - 90 - fearSting->angle();
  turn -= 360 * std::round(turn / 360);
  fearSting->SetAngle(fearSting->angle() + turn * std::min(1.0f, kAims * Time::delta()));
}

// It runs from the root to the nib.
float FearTail::Wave(float part) const {
  return static_cast<float>(std::cos(2 * M_PI * (Time::now() / period - part)));
}

void FearTail::BuildAndAnimateTail() {
  vec2 from(root->position()), to(fearSting->position());
  float distance = std::max(glm::distance(from, to), 0.1f);
  float bend = kBend * std::clamp(length, distance, 3 * distance);
  vec2 first = from + root->up() * bend, last = to - fearSting->up() * bend;

  const float size = std::max(transform().scale().y, kLeast);
  size_t count = joints.size();
  vec2 before = from;
  for (size_t i = 0; i < count; ++i) {
    float part = static_cast<float>(i + 1) / static_cast<float>(count);
    vec2 place = Bezier(from, first, last, to, part);
    if (i + 1 < count) {
      vec2 way = to - from, aside = vec2(-way.y, way.x) / distance;
      place += aside * (amplitude * Wave(part) * std::sin(part * 3.14f));
    }
    Point(*joints[i], before, place, size);
    before = place;
  }
}
