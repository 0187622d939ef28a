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
  start = place = at;
  Remember();
}

void TouchSlot::Remember() {
  if (count_ == std::ssize(way_)) {
    std::move(way_.begin() + 1, way_.end(), way_.begin());
    --count_;
  }
  way_[count_++] = {place, Time::real_now()};
}

// Goes back along the way, adding up the steps that keep the direction of the latest one.
void TouchSlot::LookForSwipe(float length) {
  Remember();
  if (count_ < 3) return;
  vec2 stroke = place - way_[count_ - 2].place;
  for (int i = count_ - 3; i >= 0 && Time::real_now() - way_[i].time <= kSwipeTime; --i) {
    vec2 step = way_[i + 1].place - way_[i].place;
    if (AngleBetween(stroke, step) >= kSwipeBend) continue;
    stroke += step;
    if (glm::length(stroke) <= length) continue;
    swiped = true;
    swipe = place - way_[i].place;
    count_ = 0;
    return;
  }
}
