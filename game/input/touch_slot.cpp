#include "game/input/touch_slot.h"

#include "engine/time/time.h"

namespace {
constexpr double kSwipeTime = 0.1;  // seconds: what is older is no part of a swipe
constexpr float kSwipeBend = 20;    // degrees: a step that turns away further is left out
}  // namespace

float AngleBetween(vec2 a, vec2 b) {
  float lengths = glm::length(a) * glm::length(b);
  return lengths > 0 ? Degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f))) : 0;
}

void TouchSlot::Begin(int number, vec2 at) {
  *this = {};
  held = true;
  finger = number;
  began = Time::real_now();
  start = end = swipe_start = at;
  Add(at);
}

void TouchSlot::Move(vec2 at, float swipe_length) {
  Add(at);
  if (!FindSwipe(swipe_length)) return;
  swiped = true;
  end = at;
  count_ = 0;
}

void TouchSlot::Release(vec2 at, bool by_system) {
  held = false;
  end = at;
  released = !swiped;
  cancelled = by_system;
}

void TouchSlot::Add(vec2 at) {
  if (count_ == std::ssize(samples_)) {
    std::move(samples_.begin() + 1, samples_.end(), samples_.begin());
    --count_;
  }
  samples_[count_++] = {at, Time::real_now()};
}

// Goes back along the way, adding up the steps that keep the direction of the latest one.
bool TouchSlot::FindSwipe(float length) {
  if (count_ < 3) return false;
  vec2 stroke = samples_[count_ - 2].position - samples_[count_ - 1].position;
  for (int i = count_ - 3; i >= 0; --i) {
    if (Time::real_now() - samples_[i].time > kSwipeTime) return false;
    vec2 step = samples_[i].position - samples_[i + 1].position;
    if (AngleBetween(stroke, step) >= kSwipeBend) continue;
    stroke += step;
    if (glm::length(stroke) <= length) continue;
    swipe_start = samples_[i].position;
    return true;
  }
  return false;
}
