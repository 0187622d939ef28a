// Swipes, taps and touches of rectangles.
#include "engine/time/time.h"
#include "game/hero/hero_controller.h"
#include "game/input/touch_joystick.h"

namespace {

constexpr float kSwipeDirection = 40;  // degrees that a swipe may be off
constexpr float kStraightUp = 20;      // from here on it is slanted
constexpr float kSlightPush = 0.5f;    // of the stick: a straight swipe up takes it back

constexpr double kTapTime = 0.3;  // seconds
constexpr float kTapDrift = 0.5f;

// Squares of the way that a steady touch may go; the first finger's counts pixels.
constexpr float kSteady = 450, kSteadyPixels = 100;

// The right and upper edges belong to the neighbours.
bool Within(const Rect& rect, vec2 p) {
  return p.x >= rect.x && p.x < rect.x + rect.width && p.y >= rect.y && p.y < rect.y + rect.height;
}

}  // namespace

bool TouchJoystick::Swiped(vec2 direction) {
  Update();
  for (const TouchSlot& slot : slots_) {
    vec2 way = slot.end - slot.swipe_start;
    float off = AngleBetween(way, direction);
    if (!slot.swiped || off >= kSwipeDirection) continue;
    bool first = &slot == &slots_[0], up = direction.y > 0, down = direction.y < 0;
    if (first && up && off > kStraightUp) {
      push_ = std::clamp(axis_.x + glm::normalize(way).x, -1.0f, 1.0f);
    } else if (first && (down || (up && std::abs(axis_.x) < kSlightPush))) {
      push_ = 0;
      axis_ = vec2(0);
      origin_.x = GetTouchPosition(0, true).x;
    }
    swiped_since_touch_ = true;
    return true;
  }
  return false;
}

bool TouchJoystick::SwipeUpRecognized() {
  return LiftLetterDown() || OnTouchUpClick(1) || IsJumpKeyDown();
}

bool TouchJoystick::OnTouchUpClick(int number) {
  Update();
  const TouchSlot& slot = slots_.at(number);
  return slot.released && !slot.cancelled && !slot.jump_blocked && !holding_letter_ &&
         !swiped_since_touch_ && GetTouchFingerID(number) == slot.finger &&
         glm::distance(slot.swipe_start, slot.start) <= kTapDrift &&
         Time::real_now() - slot.began < kTapTime;
}

bool TouchJoystick::OnTouchDown(const Rect& inside, int slot) {
  Update();
  return slots_.at(slot).held && DoesTouchBegin(slot, false) &&
         Within(inside, slots_.at(slot).start);
}
bool TouchJoystick::OnTouchDown(int slot) { return OnTouchDown(whole_canvas(), slot); }

bool TouchJoystick::OnTouchUp(int slot) {
  Update();
  return slots_.at(slot).released;
}
bool TouchJoystick::OnTouchUp(const Rect& inside, int slot) {
  return OnTouchUp(slot) && Within(inside, slots_.at(slot).end);
}

bool TouchJoystick::SteadyTouchDown(const Rect& inside, int number, bool checkAxis,
                                    const RectTransform* sheet) {
  Update();
  const TouchSlot& slot = slots_.at(number);
  if (!HeroController::heroIsUsingDisplay) return false;
  if (!slot.released || slot.cancelled || slot.held || (checkAxis && axis_used_)) return false;
  Rect area = inside;
  if (sheet) {
    vec2 growth(canvas_->rect().width / sheet->rect().width,
                canvas_->rect().height / sheet->rect().height);
    area = {area.x * growth.x, area.y * growth.y, area.width * growth.x, area.height * growth.y};
  }
  if (!Within(area, slot.start) || !Within(area, slot.end)) return false;
  vec2 way = slot.end - slot.start;
  float moved = glm::dot(way, way);
  return moved <= kSteady && (number != 0 || moved < units_per_pixel() * kSteadyPixels);
}
bool TouchJoystick::SteadyTouchDown(int slot) {
  return SteadyTouchDown(whole_canvas(), slot, slot == 0);
}
