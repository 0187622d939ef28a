// Swipes, taps and touches of rectangles.
#include "game/input/touch_joystick.h"
#include "game/play/hero.h"

namespace {

constexpr float kSwipeDirection = 40;  // degrees that a swipe may be off
constexpr float kStraight = 20;        // degrees: beyond, it is slanted
constexpr float kSlightPush = 0.5f;    // of the stick, sideways: a straight swipe takes it back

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
    if (!slot.swiped) continue;
    float off = AngleBetween(slot.swipe, direction);
    if (off >= kSwipeDirection) continue;
    if (&slot == &slots_[0] && direction.y != 0) CorrectStick(slot.swipe, off);
    swiped_since_touch_ = true;
    return true;
  }
  return false;
}

// The finger that swipes up or down also holds the stick, and seldom goes quite straight.
void TouchJoystick::CorrectStick(vec2 swipe, float off) {
  if (swipe.y > 0 && off > kStraight) {
    push_ = std::clamp(axis_.x + glm::normalize(swipe).x, -1.0f, 1.0f);
  } else if (swipe.y < 0 || std::abs(axis_.x) < kSlightPush) {
    push_ = 0;
    axis_ = vec2(0);
    origin_.x = GetTouchPosition(0).x;
  }
}

bool TouchJoystick::SwipeUpRecognized() {
  return LiftLetterDown() || OnTouchUpClick(1) || IsJumpKeyDown();
}

bool TouchJoystick::OnTouchUpClick(int slot) {
  Update();
  return slots_.at(slot).tapped && !holding_letter_ && !swiped_since_touch_;
}

bool TouchJoystick::OnTouchUp(int slot) {
  Update();
  return slots_.at(slot).released;
}

bool TouchJoystick::SteadyTouchDown(const Rect& inside, int number, const RectTransform* sheet) {
  const TouchSlot& slot = slots_.at(number);
  if (!Hero::heroIsUsingDisplay && !Hero::heroIsScrambling) return false;
  if (!OnTouchUp(number) || slot.cancelled) return false;
  Rect area = inside;
  if (sheet) {
    vec2 growth(canvas_->rect().width / sheet->rect().width,
                canvas_->rect().height / sheet->rect().height);
    area = {area.x * growth.x, area.y * growth.y, area.width * growth.x, area.height * growth.y};
  }
  if (!Within(area, slot.start) || !Within(area, slot.place)) return false;
  vec2 way = slot.place - slot.start;
  float moved = glm::dot(way, way);
  return moved <= kSteady && (number != 0 || moved < units_per_pixel() * kSteadyPixels);
}
