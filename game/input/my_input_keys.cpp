// What is asked as if it were a button.
#include "engine/ui/canvas.h"
#include "game/input/input_state.h"
#include "game/input/keys.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/play/hud.h"
#include "game/play/menu.h"

namespace {
// In seconds of input_state.time, the clock that SetInputTime moves on.
constexpr float kTapTime = 0.5f;
}

// The arrow comes as a pointer to member, so that this one check for a HUD serves whichever arrow
// is asked for.
bool HudArrow(bool Hud::*arrow) {
  const Hud* hud = Hud::Instance.get();
  return hud && hud->*arrow;
}

// ---- the hero ------------------------------------------------------------------------------

bool MyInput::JumpKeyDown() {
  return AnyPressed({Key::W, Key::Up, Key::PadLower}) ||
         (m_TouchJoyStick && m_TouchJoyStick->IsJumpKeyDown());
}
bool MyInput::JumpKeyPressed() { return AnyHeld({Key::W, Key::Up, Key::PadLower}); }
bool MyInput::JoystickJumpPressed() { return Input::Held(Key::PadLower); }

bool MyInput::LiftKeyPressed() { return AnyHeld({Key::W, Key::Up, Key::PadRight}); }
bool MyInput::GamePadLiftKeyDown() { return Input::Pressed(Key::PadRight); }

bool MyInput::ThrowKeyDown() { return Input::Pressed(Key::Space) || HudArrow(&Hud::upArrow); }
bool MyInput::LayDownKeyPressed() {
  return AnyPressed({Key::S, Key::Down, Key::PadRight}) ||
         (m_TouchJoyStick && m_TouchJoyStick->DropLetterDown()) || HudArrow(&Hud::downArrow);
}

// The trigger gives the same answer throughout the frame in which it reaches -1, because
// action_down_told is set only in MyInput::Late. It counts anew after it was back at 0 or above.
// For pads whose trigger is an axis, grab is Key::None, which never counts.
bool MyInput::ActionKeyDown() {
  return AnyPressed({Key::Space, input_state.grab}) || input_state.ActionAxisDown() ||
         (m_TouchJoyStick && m_TouchJoyStick->DoesTouchBegin(1, false));
}
// Needs no flag: the trigger counts for as long as the axis reads exactly -1.
bool MyInput::ActionKeyPressed() {
  return AnyHeld({Key::Space, input_state.grab}) || Input::Axis(input_state.action_axis) == -1 ||
         (m_TouchJoyStick && m_TouchJoyStick->GetActionButtonState());
}
// The trigger counts from the frame in which its raw axis is back at 0 or above until the one in
// which it reads 1, when Late clears action_up_awaited: -1, 0.2, 1 give false, true, true.
bool MyInput::ActionKeyUp() {
  return AnyReleased({Key::Space, input_state.grab}) || input_state.ActionAxisUp() ||
         (m_TouchJoyStick &&
          (m_TouchJoyStick->DoesTouchEnd(0) || m_TouchJoyStick->DoesTouchEnd(1)));
}

// ---- menus ---------------------------------------------------------------------------------

bool MyInput::MenuActionKeyDown() { return AnyPressed({Key::Return, Key::PadLower}); }
bool MyInput::MenuActionKeyPressed() { return AnyHeld({Key::Return, Key::PadLower}); }
bool MyInput::MenuActivationKeyDown() { return AnyPressed({Key::Escape, Key::PadStart}); }
bool MyInput::MenuActivationKeyPressed() { return AnyHeld({Key::Escape, Key::PadStart}); }
bool MyInput::StartButtonDown() { return Input::Pressed(Key::PadStart); }
bool MyInput::HintKeyDown() { return AnyPressed({Key::H, Key::PadLeft}); }
bool MyInput::MenuBackKeyDown() { return Input::Pressed(Key::PadRight); }

// ---- the word scrambler and the display of a dispenser -------------------------------------

bool MyInput::ScrambleActivationDown() { return AnyPressed({Key::Return, Key::PadUpper}); }
// A press of Return also answers ScrambleActivationDown, MenuActionKeyDown and
// ApplySpawnsorKeyDown, so the caller has to know what is open before it asks.
bool MyInput::PassScrambleKeyDown() { return AnyPressed({Key::Return, Key::PadLower}); }
// PadUpper is in ScrambleActivationDown, too. Whoever acts on both in one frame would open and
// close the scrambler with a single press.
bool MyInput::ScrambleDeactivationDown() {
  return AnyPressed({Key::Escape, Key::PadUpper, Key::PadRight});
}

bool MyInput::PassSpawnsorLetterDown() { return AnyPressed({Key::Space, Key::PadLower}); }
// The same keys as in PassSpawnsorLetterDown, so one press makes both true.
bool MyInput::RemoveSpawnsorLetterKeyDown() { return AnyPressed({Key::Space, Key::PadLower}); }
bool MyInput::RemoveSpawnsorLetterJoyKeyDown() { return Input::Pressed(Key::PadLower); }
bool MyInput::RemoveSpawnsorLetterJoyKeyUp() { return Input::Released(Key::PadLower); }

// Adds to the clock rather than setting it. MyInput::Frame already adds Time::delta() in each
// frame.
void MyInput::SetInputTime(float deltaTime) { input_state.time += deltaTime; }
// The time of the press is noted only in here, so this has to be asked in the frame of the press
// as well as in that of the release. Pressed at 2 and let go at 2.25 is a tap; let go at 2.5 it is
// none, as the limit itself is excluded.
bool MyInput::RemoveSpawnsorLetterBoardKeyTapped() {
  if (Input::Pressed(Key::Space)) input_state.remove_pressed = input_state.time;
  return Input::Released(Key::Space) && input_state.time - input_state.remove_pressed < kTapTime;
}

bool MyInput::TakeBackSpawnsorLetterDown() { return Input::Pressed(Key::Backspace); }
bool MyInput::ApplySpawnsorKeyDown() { return AnyPressed({Key::Return, Key::PadUpper}); }
bool MyInput::CancelSpawnsorKeyDown() { return AnyPressed({Key::Escape, Key::PadRight}); }

// ---- direction keys ------------------------------------------------------------------------

bool MyInput::HorizontalKey() { return AnyHeld({Key::A, Key::D, Key::Left, Key::Right}); }
// Looks at keys alone, not at stick or dpad. The upright Diferential methods rely on this to tell
// a key's push of the axis from a pad's.
bool MyInput::AnyVerticalInputPressed() { return AnyHeld({Key::W, Key::S, Key::Up, Key::Down}); }
// Of the HUD's arrows the left one counts as pressed, the right one as held.
bool MyInput::LeftKeyDown() { return AnyPressed({Key::A, Key::Left}) || HudArrow(&Hud::leftArrow); }
bool MyInput::RightKeyDown() { return AnyPressed({Key::D, Key::Right}); }
bool MyInput::UpKeyDown() { return AnyPressed({Key::W, Key::Up}); }
bool MyInput::DownKeyDown() { return AnyPressed({Key::S, Key::Down}); }
bool MyInput::LeftKeyPressed() { return AnyHeld({Key::A, Key::Left}); }
bool MyInput::RightKeyPressed() {
  return AnyHeld({Key::D, Key::Right}) || HudArrow(&Hud::rightArrow);
}

// Of the axes only the horizontal one is asked.
bool MyInput::AnyPush() { return Input::any_pressed() || IsControllerAxesPressedThisFrame(); }

bool MyInput::PlayerGoesOn() {
  // The press that opens the menu is a push as well, so it has to be turned away here.
  if (!AnyPush() || Menu::menuWasActive || MyInput::MenuActivationKeyDown() || Time::scale() == 0)
    return false;
  // Thumbs lie where their buttons were, though those have faded.
  return std::none_of(Input::touches().begin(), Input::touches().end(), [](const Touch& touch) {
    // Only a finger that comes down in this frame is looked up; one that already rests on a button
    // does not matter.
    const Object* sign =
        touch.phase == Touch::Phase::Began ? Canvas::ElementAt(touch.position) : nullptr;
    // An element under a canvas with alpha 0 doesn't hinder. A single finger on a visible one is
    // enough for the answer no.
    return sign && sign->GetAbove<Canvas>()->alpha > 0;
  });
}
