#include "game/input/my_input.h"

#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/foundation/developer_cfg.h"
#include "game/input/input_state.h"
#include "game/input/keys.h"
#include "game/input/touch_joystick.h"

COMPONENTS(MyInput);

namespace {

// On a console the system chooses the pad, and its name never shows.
bool Console() { return DeveloperCfg::IsXBoxOne() || DeveloperCfg::IsPS4(); }

// Some drivers give names that are no text, and some makers like this one sign.
bool Readable(std::string_view name) {
  constexpr std::string_view kCopyright = "©";
  for (size_t i = 0; i < name.size(); ++i) {
    if (name.substr(i).starts_with(kCopyright)) i += kCopyright.size() - 1;
    else if (static_cast<unsigned char>(name[i]) > 127) return false;
  }
  return !name.empty();
}

}  // namespace

void MyInput::Create() {
  Log::SwitchGameLog(DeveloperCfg::debug);
  if (instance_) Destroy(object());
  else instance_ = this;
}

void MyInput::Start() {
  input_state = {};
  bool mac = DeveloperCfg::IsOSX();
  horizontalAxe = mac ? "Horizontal_OSX" : "Horizontal";
  verticalAxe = mac ? "Vertical_OSX" : "Vertical";
  input_state.action_axis = mac ? "Action_OSX" : "Action";
  if (Console()) SetUpController("NotConnected");
}

void MyInput::SetTouchJoyStick(TouchJoystick& stick) { m_TouchJoyStick = stick; }

// ---- pads ----------------------------------------------------------------------------------

void MyInput::SetUpController(const std::string& pad) {
  struct Setup {
    std::string_view horizontal, vertical, action;
    std::string_view dpad_x = {}, dpad_y = {};  // without names, the ones before stay
    Key grab = Key::None;
  };
  // clang-format off
  static constexpr Setup
      kUsual{"Horizontal", "Vertical", "Action", "dpad_xbox_x", "dpad_xbox_y"},
      kLinux{"Horizontal", "Vertical", "Action_OSX", "dpad_xbox_x", "dpad_xbox_y"},
      kMac{"Horizontal_OSX", "Vertical_OSX", "Action_OSX"},
      kSony{"PS4_HORIZONTAL", "PS4_VERTICAL", "PS4_ACTION", "dpad_ps4_x", "dpad_ps4_y"},
      kRumblePad{"Horizontal", "Vertical", "NOTHING", "", "", Key::PadRightTrigger};
  // clang-format on
  bool sony = pad == "Wireless Controller" || pad.find("Sony") != pad.npos;
  const Setup& setup = sony                                     ? kSony
                       : pad == "Logitech Cordless RumblePad 2" ? kRumblePad
                       : DeveloperCfg::IsOSX()                  ? kMac
                       : DeveloperCfg::IsLinux()                ? kLinux
                                                                : kUsual;
  input_state.controller = pad;
  input_state.grab = setup.grab;
  input_state.action_axis = setup.action;
  horizontalAxe = setup.horizontal;
  verticalAxe = setup.vertical;
  if (setup.dpad_x.empty()) return;
  m_DPadAxis_X = setup.dpad_x;
  m_DPadAxis_Y = setup.dpad_y;
}

// The first pad is taken, and another one only when that is gone. While there is none, the last
// one's setup waits for its return.
void MyInput::CheckControllerConnection() {
  const std::vector<std::string>& pads = Input::pads();
  const std::string& current = input_state.controller;
  if (!current.empty() && std::find(pads.begin(), pads.end(), current) != pads.end()) return;
  auto found = std::find_if(pads.begin(), pads.end(), Readable);
  if (found != pads.end()) SetUpController(*found);
}

// ---- the action axis, a trigger that counts as a button ------------------------------------

bool InputState::ActionAxisDown() const {
  return Input::Axis(action_axis) == -1 && !action_down_told;
}
bool InputState::ActionAxisUp() const {
  return Input::RawAxis(action_axis) >= 0 && action_up_awaited;
}

// ---- frames --------------------------------------------------------------------------------

void MyInput::Frame() {
  if (!Console()) CheckControllerConnection();
  // Here, so that no push is missed while nobody asks.
  input_state.horizontal.InThisFrame(horizontalAxe);
  input_state.vertical.InThisFrame(verticalAxe);
  input_state.dpad_x.InThisFrame(m_DPadAxis_X);
  input_state.dpad_y.InThisFrame(m_DPadAxis_Y);
  CheckDeviceInUse();
  if (Input::Axis(input_state.action_axis) >= 0) input_state.action_down_told = false;
  if (Input::RawAxis(input_state.action_axis) == -1) input_state.action_up_awaited = true;
  SetInputTime(Time::delta());
}

void MyInput::Late() {
  if (Input::RawAxis(input_state.action_axis) == 1) input_state.action_up_awaited = false;
  if (Input::Axis(input_state.action_axis) == -1) input_state.action_down_told = true;
}

bool MyInput::IsTouchInUse() { return DeveloperCfg::IsMobile() && touch_used_; }
float MyInput::MouseRests() { return static_cast<float>(Time::real_now() - mouse_used_); }

// Keys push the axes too, so an axis speaks for a pad only while no key does.
void MyInput::CheckDeviceInUse() {
  vec2 before = std::exchange(mouse_, Input::mouse());
  if (mouse_ != before || Input::Pressed(Key::Mouse0)) mouse_used_ = Time::real_now();
  if (!Input::touches().empty()) touch_used_ = true;  // any_held() counts fingers, too
  else if (Input::any_held() || Input::Axis(horizontalAxe) != 0) touch_used_ = false;
  if (Input::any_pressed()) {
    keyboard_used_ = true;
    for (int key = 0; key < kKeys; ++key)
      if (IsPadButton(Key(key)) && Input::Pressed(Key(key))) keyboard_used_ = false;
  } else if (IsControllerAxesPressedThisFrame()) {
    keyboard_used_ = HorizontalKey() || AnyReleased({Key::A, Key::D, Key::Left, Key::Right});
  } else if (input_state.ActionAxisDown()) {
    keyboard_used_ = Input::Held(Key::Space);
  }
}
