// What is asked of axes.
#include <cmath>

#include "engine/time/time.h"
#include "game/input/input_state.h"
#include "game/input/keys.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/hud.h"

// Refers to the member inside input_state, so it stays valid when MyInput::Start assigns a new
// state, which also clears the flag.
bool& MyInput::horizontalInputDownAlready = input_state.horizontal.told;

namespace {

constexpr float kPushed = 0.7f;  // of the way: a slighter push isn't meant
constexpr float kFullyPushed = 0.9f;

float TouchX() { return MyInput::m_TouchJoyStick ? MyInput::m_TouchJoyStick->GetX() : 0; }
float TouchY() { return MyInput::m_TouchJoyStick ? MyInput::m_TouchJoyStick->GetY() : 0; }

float Strongest(float touch, float stick, float dpad) {
  if (std::abs(touch) > std::abs(stick)) return touch;
  return std::abs(stick) > std::abs(dpad) ? stick : dpad;
}

}  // namespace

// ---- pushes --------------------------------------------------------------------------------

bool AxisPush::InThisFrame(std::string_view axis) {
  // The first call in a frame decides and later ones repeat its answer; working it out again would
  // find told already set and lose the push.
  if (frame_ == Time::frame()) return in_this_frame_;
  frame_ = Time::frame();
  float value = std::abs(Input::Axis(axis));
  // An axis that reads 0.3, 0.8, 0.9, 0.6, 0.8 in successive frames gives a push at the first 0.8
  // and, since 0.6 clears told, another at the last.
  in_this_frame_ = !told && value > kPushed;
  if (value > kPushed) told = true;
  // This matters when told was set from outside: set at 0.4, it survives a move on to 0.6, so that
  // reaching 0.8 gives no push. An axis that rests or falls below 0.7 clears it.
  if (value < kPushed && value <= before_) told = false;  // one that still grows isn't over
  before_ = value;
  return in_this_frame_;
}

// Asks the horizontal axis alone; a push straight up or on the dpad does not count.
bool MyInput::IsControllerAxesPressedThisFrame() {
  return input_state.horizontal.InThisFrame(horizontalAxe);
}
// The sensitivity is tested only in the frame of the push, so a value below 0.7 changes nothing.
// With 0.9, a stick that goes from 0.5 to 0.8 and then to 1 gives false for the whole push.
bool MyInput::HorizontalAxeDown(std::string_view direction, float sensitivity) {
  return input_state.horizontal.InThisFrame(horizontalAxe) &&
         PointsAside(Input::Axis(horizontalAxe), direction, sensitivity);
}
bool MyInput::VerticalAxeDown(int direction, float sensitivity) {
  // The push is timed by Input::Axis, while its direction is read from Input::RawAxis.
  if (!input_state.vertical.InThisFrame(verticalAxe)) return false;
  float value = Input::RawAxis(verticalAxe);
  return (direction == 1 && (value > sensitivity || HudArrow(&Hud::upArrow))) ||
         (direction == -1 && (value < -sensitivity || HudArrow(&Hud::downArrow)));
}
bool MyInput::IsDpadXDown(std::string_view direction, float sensitivity) {
  return input_state.dpad_x.InThisFrame(m_DPadAxis_X) && IsDpadXPressed(direction, sensitivity);
}
bool MyInput::IsDpadYDown(std::string_view direction, float sensitivity) {
  return input_state.dpad_y.InThisFrame(m_DPadAxis_Y) && IsDpadYPressed(direction, sensitivity);
}

// ---- what is held --------------------------------------------------------------------------

bool MyInput::HorizontalAxePressed(std::string_view direction, float sensitivity) {
  // Stick and touch are added: 0.4 of each counts as 0.8, and opposite ones cancel out.
  return PointsAside(Input::Axis(horizontalAxe) + TouchX(), direction, sensitivity);
}
bool MyInput::IsDpadXPressed(std::string_view direction, float sensitivity) {
  return PointsAside(Input::Axis(m_DPadAxis_X), direction, sensitivity);
}
bool MyInput::IsDpadYPressed(std::string_view direction, float sensitivity) {
  return PointsUpright(Input::Axis(m_DPadAxis_Y), direction, sensitivity);
}
// The stick has to reach 0.9, while the dpad needs only to be beyond 0.7. Any other word for the
// direction gives false.
bool MyInput::HorizontalKeyPressed(std::string_view direction) {
  float value = Input::RawAxis(horizontalAxe);
  return (direction == "left" && (value <= -kFullyPushed || HudArrow(&Hud::leftArrow))) ||
         (direction == "right" && (value >= kFullyPushed || HudArrow(&Hud::rightArrow))) ||
         IsDpadXPressed(direction, kPushed);
}
// Keys, the HUD's arrow and the dpad count for as long as they are held, the stick only in the
// frame of its push.
bool MyInput::IsHorizontalInputPressedRight() {
  return RightKeyPressed() || HorizontalAxeDown("right", kPushed) ||
         IsDpadXPressed("right", kPushed);
}
bool MyInput::IsHorizontalInputPressedLeft() {
  return LeftKeyPressed() || HorizontalAxeDown("left", kPushed) || IsDpadXPressed("left", kPushed);
}
// Only an axis at its very end counts; 0.99 is not enough.
bool MyInput::MoveAxesPressed() {
  return std::abs(Input::RawAxis(horizontalAxe)) == 1 || std::abs(Input::RawAxis(verticalAxe)) == 1;
}
// Each call replaces the strength that the next one is compared with: 0.3, 0.6, 0.6, 0.4 give
// true, true, true, false.
bool MyInput::HorizontalInput() {
  float strength = std::abs(GetHorizontalAxisValue());
  float before = std::exchange(input_state.last_horizontal, strength);
  return strength != 0 && strength >= before;
}

// ---- one step for each push ----------------------------------------------------------------

// The swipe is always asked for: whoever hears of it makes sure that the touch is no tap as well.

bool MyInput::DiferentialRightKeyDown() {
  bool swipe = m_TouchJoyStick && m_TouchJoyStick->RightSwipe();
  // A held key moves the axis too, which may pass 0.7 in a later frame than the press. Without the
  // HorizontalKey check one press could then give two steps.
  return swipe || RightKeyDown() || (!HorizontalKey() && HorizontalAxeDown("right", kPushed)) ||
         IsDpadXDown("right", kPushed);
}
bool MyInput::DiferentialLeftKeyDown() {
  bool swipe = m_TouchJoyStick && m_TouchJoyStick->LeftSwipe();
  return swipe || LeftKeyDown() || (!HorizontalKey() && HorizontalAxeDown("left", kPushed)) ||
         IsDpadXDown("left", kPushed);
}
bool MyInput::DiferentialUpKeyDown() {
  // The same guard as for the sideways steps: while an upright key is held, the axis has no say
  // and only UpKeyDown answers for it.
  return UpKeyDown() || (!AnyVerticalInputPressed() && VerticalAxeDown(1, kPushed)) ||
         IsDpadYDown("up", kPushed);
}
bool MyInput::DiferentialDownKeyDown() {
  return DownKeyDown() || (!AnyVerticalInputPressed() && VerticalAxeDown(-1, kPushed)) ||
         IsDpadYDown("down", kPushed);
}

// ---- how far -------------------------------------------------------------------------------

float MyInput::GetHorizontalAxisValue() {
  // An arrow of the HUD overrides stick, dpad and touch and gives the full distance; if both are
  // set, right wins.
  if (HudArrow(&Hud::rightArrow)) return 1;
  if (HudArrow(&Hud::leftArrow)) return -1;
  return Strongest(TouchX(), Input::Axis(horizontalAxe), Input::Axis(m_DPadAxis_X));
}
float MyInput::GetVerticalAxisValue() {
  if (HudArrow(&Hud::upArrow)) return 1;
  if (HudArrow(&Hud::downArrow)) return -1;
  return Strongest(TouchY(), Input::Axis(verticalAxe), Input::Axis(m_DPadAxis_Y));
}
// Unlike in GetHorizontalAxisValue, the HUD's arrows have no part in this.
float MyInput::GetRawHorizontalAxisValue() {
  return Strongest(TouchX(), Input::RawAxis(horizontalAxe), Input::RawAxis(m_DPadAxis_X));
}
float MyInput::GetRawVerticalAxisValue() {
  return Strongest(TouchY(), Input::RawAxis(verticalAxe), Input::RawAxis(m_DPadAxis_Y));
}
