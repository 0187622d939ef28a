/*
 * Update does a frame's work once, for whoever asks first: it clears the one-frame flags, brings
 * both slots up to date and then moves the stick. The stick's getters and Frame go through it, so
 * an asker may run before this component's own frame. The stick is the driving finger's way from
 * origin_; letting it go, or resetting that origin, blocks taps for a moment. Frame wears down
 * this block and the sideways push, and Late forgets the presses of the HUD's buttons.
 */
#include "game/input/touch_joystick.h"

#include "engine/graphics/screen.h"
#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "engine/ui/canvas.h"
#include "game/foundation/developer_cfg.h"
#include "game/input/my_input.h"
#include "game/play/hud.h"
#include "game/play/stage.h"

COMPONENTS(TouchJoystick);

namespace {

// In units of the canvas.
constexpr vec2 kDeflection{0.02f, 0.022f};  // of the stick, for each unit from its middle
constexpr float kLeash = 100;               // beyond this the middle follows the finger,
constexpr float kLeashPull = 10;            // by this share of the way each second

constexpr double kTapTime = 0.3;           // seconds, at most
constexpr float kJumpBlock = 0.375f;       // seconds without taps after the stick was let go
constexpr float kWeakestPush = 0.5f;       // a sideways push ends below it
constexpr float kSwipeInches = 0.6f * 30;  // pixels of a swipe, for each inch of the screen

bool UseDpad() { return Hud::Instance && Hud::Instance->useDpad; }

// Then no new finger is heard of, but for one at the very left edge.
bool ButtonsStandIn() {
  bool lesson = Hud::Instance && Hud::Instance->isInWSTutorial();
  return lesson || (!Stage::covered && !Stage::bars);
}

const Touch* TouchAt(int slot) {
  return slot < std::ssize(Input::touches()) ? &Input::touches()[slot] : nullptr;
}

}  // namespace

void TouchJoystick::Create() {
  if (DeveloperCfg::IsMobile()) return;
  SetEnabled(false);
  object().SetActive(false);
}

void TouchJoystick::Start() {
  Input::SetMultiTouch(true);
  canvas_ = object().GetAbove<Canvas>()->object().Get<RectTransform>();
  MyInput::SetTouchJoyStick(*this);
  // Needs canvas_ from above to turn pixels into units. 1080 pixels at 400 dots an inch are 2.7
  // inches, so a swipe takes 2.7 * 18 = 48.6 pixels. If the density is unknown, the default length
  // stays.
  if (float dots = Screen::dots_per_inch(); dots > 0)
    swipe_length_ =
        std::min(Screen::width(), Screen::height()) / dots * kSwipeInches * units_per_pixel();
}

float TouchJoystick::units_per_pixel() const { return canvas_->rect().width / Screen::width(); }

// ---- touches -------------------------------------------------------------------------------

bool TouchJoystick::DoesTouchBegin(int slot, bool noCheck) const {
  // A missing touch has x 0 and passes here; the null check below turns it down.
  if (!noCheck && ButtonsStandIn() && GetTouchPosition(slot).x > 0) return false;
  const Touch* touch = TouchAt(slot);
  return touch && touch->phase == Touch::Phase::Began;
}

bool TouchJoystick::DoesTouchEnd(int slot) const {
  const Touch* touch = TouchAt(slot);
  return touch && touch->over();
}

bool TouchJoystick::TouchMoved(int slot) const {
  const Touch* touch = TouchAt(slot);
  return active_ || (touch && touch->phase == Touch::Phase::Moved);
}

int TouchJoystick::GetTouchFingerID(int slot) const {
  const Touch* touch = TouchAt(slot);
  return touch ? touch->finger : -1;
}

vec2 TouchJoystick::GetTouchPosition(int slot) const {
  const Touch* touch = TouchAt(slot);
  if (!touch) return vec2(0);
  Rect sheet = canvas_->rect();
  return canvas_->FromScreen(touch->position) - vec2(sheet.x, sheet.y);
}

void TouchJoystick::Update() {
  if (updated_ == Time::frame()) return;
  updated_ = Time::frame();
  for (TouchSlot& slot : slots_) slot.swiped = slot.released = slot.tapped = false;
  for (int slot = 0; slot < std::ssize(slots_); ++slot) UpdateSlot(slot);
  UpdateStick();
}

void TouchJoystick::UpdateSlot(int number) {
  TouchSlot& slot = slots_[number];
  const Touch* touch = TouchAt(number);
  vec2 place = GetTouchPosition(number);
  if (DoesTouchBegin(number, false)) {
    slot.Begin(touch->finger, place);
    swiped_since_touch_ = false;
  } else if (slot.held) {
    // Once the first finger is gone, the second moves up in the list. Slot 1 then finds no touch
    // and is released as cancelled, keeping its last place.
    bool lost = !touch || touch->finger != slot.finger;
    if (!lost) slot.place = place;
    if (lost || touch->over()) Release(slot, lost || touch->phase == Touch::Phase::Cancelled);
  }
  if (slot.held && TouchMoved(0)) slot.LookForSwipe(swipe_length_);
}

// Comes before the stick, if this finger held it, is let go and blocks the jumps.
void TouchJoystick::Release(TouchSlot& slot, bool cancelled) {
  slot.held = false;
  slot.released = !slot.swiped;
  slot.cancelled = cancelled;
  // swipe lasts until the next Begin, so a finger that swiped earlier while it was down does not
  // tap when it is let go.
  slot.tapped = slot.released && !cancelled && slot.swipe == vec2(0) && jump_block_ == 0 &&
                Time::real_now() - slot.began < kTapTime;
}

// ---- the stick -----------------------------------------------------------------------------

void TouchJoystick::UpdateStick() {
  // Another finger is in the driver's slot now; measured from the old origin, it would make the
  // stick jump.
  if (TouchAt(driver_) && GetTouchFingerID(driver_) != finger_) ResetOrigin();
  if (!active_ && DoesTouchBegin(0, true)) {
    driver_ = DoesTouchBegin(0, false) ? 0 : 1;  // the first finger may be busy elsewhere
    if (GetTouchFingerID(driver_) != finger_) ResetOrigin();
  }
  if (DoesTouchBegin(driver_, false)) {
    if (!UseDpad()) {
      active_ = true;
      finger_ = GetTouchFingerID(driver_);
      origin_ = GetTouchPosition(driver_);
      FollowFinger();
    }
  } else if (active_) {
    // One that dragged a letter on the board isn't meant for him when that closes.
    bool belongs_to_buttons = ButtonsStandIn() && GetTouchPosition(driver_).x > 0;
    if (!TouchAt(driver_) || DoesTouchEnd(driver_) || belongs_to_buttons) TouchEnded();
    else if (!UseDpad()) FollowFinger();
  }
  // A second finger that drives will be in slot 0 once the first has left the list.
  if (DoesTouchEnd(0)) driver_ = 0;
}

void TouchJoystick::FollowFinger() {
  vec2 finger = GetTouchPosition(driver_);
  // Each axis has its own leash. With the finger 150 units away and a frame of 0.02 seconds, the
  // middle goes a fifth of the 50 units too many, which is 10.
  for (int i : {0, 1}) {
    float away = finger[i] - origin_[i];
    if (std::abs(away) > kLeash)
      origin_[i] =
          Lerp(origin_[i], finger[i] - std::copysign(kLeash, away), Time::delta() * kLeashPull);
  }
  vec2 away = finger - origin_;
  // Full deflection comes at 50 units sideways and at about 45 up or down.
  axis_ = glm::clamp(away * kDeflection, vec2(-1), vec2(1));
  float reach = glm::length(vec2(canvas_->rect().width, canvas_->rect().height)) / 2;
  // Dividing by the longer of the two keeps the length at 1 or less, even when the finger is
  // further away than half the diagonal.
  wide_axis_ = away / std::max(reach, glm::length(away));
}

void TouchJoystick::ResetOrigin() {
  jump_block_ = kJumpBlock;
  origin_ = GetTouchPosition(driver_);
  finger_ = GetTouchFingerID(driver_);
  if (!UseDpad()) FollowFinger();
}

void TouchJoystick::TouchEnded() {
  active_ = false;
  ResetActionVar();
  axis_ = vec2(0);
  jump_block_ = kJumpBlock;
}

float TouchJoystick::GetX() {
  Update();
  return std::clamp(axis_.x + push_, -1.0f, 1.0f);
}
float TouchJoystick::GetY() {
  Update();
  return axis_.y;
}
float TouchJoystick::GetXWide() {
  Update();
  return wide_axis_.x;
}
float TouchJoystick::GetYWide() {
  Update();
  return wide_axis_.y;
}

void TouchJoystick::Frame() {
  Update();
  // Stops at exactly 0, which Release compares with.
  jump_block_ = std::max(0.0f, jump_block_ - Time::delta());
  // Fades by a share of itself, so a push of 1 falls below kWeakestPush and ends after about 0.7
  // seconds.
  push_ = Lerp(push_, 0, Time::delta());
  if (std::abs(push_) < kWeakestPush) push_ = 0;
}

void TouchJoystick::Late() { jump_pressed_ = action_pressed_ = false; }

// ---- the HUD's buttons ---------------------------------------------------------------------

void TouchJoystick::ToogleButtonState() {
  action_pressed_ = true;
  action_on_ = !action_on_;
  Log::Game("Action button pressed. State: ", action_on_);
}
