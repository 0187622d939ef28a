/*
 * Answers from fixed keys, pad buttons and the axes "Action", "Horizontal" and "Vertical", with
 * one state for all instances that Start resets. For the trigger, Frame prepares the flags and
 * Late updates them once the frame's questions are asked. The stick has no such upkeep:
 * HorizontalAxeDown, VerticalAxeDown and HorizontalInput change the state themselves, so their
 * answers depend on who asked before.
 */
#include "game/input/my_input_logic3pad.h"

#include <cmath>
#include <utility>

#include "game/input/keys.h"

COMPONENTS(MyInput_Logic3Pad);

namespace {

// Jump and lift share W and Up, jump and choose share PadRight, so one press can answer several
// questions.
constexpr Keys kJump{Key::W, Key::Up, Key::PadRight}, kLift{Key::W, Key::Up, Key::PadUpper},
    kAction{Key::Space, Key::PadRightTrigger}, kMenu{Key::Escape, Key::PadRightShoulder},
    kChoose{Key::Return, Key::PadRight}, kSideways{Key::A, Key::D, Key::Left, Key::Right};
constexpr float kPushed = 0.7f, kLetGo = 0.2f;

struct {
  float last = 0;  // how far the stick was when HorizontalInput was asked
  bool sideways_told = false, upright_told = false;
  bool action_told = false, action_up_awaited = false;
} state;

}  // namespace

void MyInput_Logic3Pad::Start() { state = {}; }
void MyInput_Logic3Pad::Frame() {
  // The trigger has to come back to 0 or above first: -1, -0.5, -1 is a single press.
  if (Input::Axis("Action") >= 0) state.action_told = false;
  if (Input::RawAxis("Action") == -1) state.action_up_awaited = true;
}
void MyInput_Logic3Pad::Late() {
  if (Input::RawAxis("Action") == 1) state.action_up_awaited = false;
  // Set in Frame, this would hide the press from those who ask later in the same frame.
  if (Input::Axis("Action") == -1) state.action_told = true;
}

bool MyInput_Logic3Pad::JumpKeyDown() { return AnyPressed(kJump); }
bool MyInput_Logic3Pad::JumpKeyPressed() { return AnyHeld(kJump); }
bool MyInput_Logic3Pad::JoystickJumpPressed() { return Input::Held(Key::PadRight); }
bool MyInput_Logic3Pad::LiftKeyPressed() { return AnyHeld(kLift); }
bool MyInput_Logic3Pad::ThrowKeyDown() { return AnyPressed(kLift); }
bool MyInput_Logic3Pad::ActionKeyDown() {
  return AnyPressed(kAction) || (Input::Axis("Action") == -1 && !state.action_told);
}
bool MyInput_Logic3Pad::ActionKeyPressed() {
  return AnyHeld(kAction) || Input::Axis("Action") == -1;
}
bool MyInput_Logic3Pad::ActionKeyUp() {
  return AnyReleased(kAction) || (Input::RawAxis("Action") >= 0 && state.action_up_awaited);
}
bool MyInput_Logic3Pad::MenuActionKeyDown() { return AnyPressed(kChoose); }
bool MyInput_Logic3Pad::MenuActivationKeyDown() { return AnyPressed(kMenu); }

bool MyInput_Logic3Pad::LeftKeyDown() { return AnyPressed({Key::A, Key::Left}); }
bool MyInput_Logic3Pad::RightKeyDown() { return AnyPressed({Key::D, Key::Right}); }
bool MyInput_Logic3Pad::HorizontalKey() { return AnyHeld(kSideways); }
bool MyInput_Logic3Pad::HorizontalKeyPressed(std::string_view direction) {
  float value = Input::RawAxis("Horizontal");
  // The size is settled by the test for 1, so with 0 PointsAside decides only the direction.
  return std::abs(value) == 1 && PointsAside(value, direction, 0);
}
bool MyInput_Logic3Pad::MoveAxesPressed() {
  return std::abs(Input::RawAxis("Horizontal")) == 1 || std::abs(Input::RawAxis("Vertical")) == 1;
}
bool MyInput_Logic3Pad::HorizontalInput() {
  float strength = std::abs(Input::Axis("Horizontal"));
  float before = std::exchange(state.last, strength);
  return strength != 0 && strength >= before;
}

bool MyInput_Logic3Pad::HorizontalAxeDown(std::string_view direction) {
  float value = Input::Axis("Horizontal");
  bool pushed = !state.sideways_told && PointsAside(value, direction, kPushed);
  // Told at 0.8, the stick must be seen below 0.2 to count again: 0.8, 0.5, 0.8, 0.1, 0.8 give
  // true, false, false, false, true. Asking for the opposite direction doesn't use up a push.
  state.sideways_told = (state.sideways_told || pushed) && std::abs(value) >= kLetGo;
  return pushed;
}
bool MyInput_Logic3Pad::VerticalAxeDown(std::string_view direction) {
  float value = Input::RawAxis("Vertical");
  // With 0 as the limit the slightest push counts, and only a reading of exactly 0 ends it.
  bool pushed = !state.upright_told && PointsUpright(value, direction, 0);
  state.upright_told = (state.upright_told || pushed) && value != 0;
  return pushed;
}
