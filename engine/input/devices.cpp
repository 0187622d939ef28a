/*
 * Turns SDL's events into deeds. Poll empties SDL's queue and passes events to Hear, which appends
 * to the caller's list in the order they came. Only pads have state here, what each holds and how
 * far it is pushed, so that several can be told as one. Poll does nothing before Open or after
 * Close.
 */
#include "engine/input/devices.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <bitset>

#include "engine/graphics/screen.h"
#include "engine/log.h"

namespace {

// Sticks tremble around their middle, and many never reach their ends.
constexpr float kInnerDeadZone = 0.2f, kOuterDeadZone = 0.05f;
// Compared with the value after the dead zones are taken off, not with the raw reading.
constexpr float kTriggerPressed = 0.5f;  // from here on it is a button as well

// In the order of SDL_GameControllerButton.
constexpr Key kButtons[] = {Key::PadLower,        Key::PadRight,         Key::PadLeft,
                            Key::PadUpper,        Key::PadBack,          Key::PadGuide,
                            Key::PadStart,        Key::PadLeftStick,     Key::PadRightStick,
                            Key::PadLeftShoulder, Key::PadRightShoulder, Key::PadArrowUp,
                            Key::PadArrowDown,    Key::PadArrowLeft,     Key::PadArrowRight};

struct Pad {
  SDL_GameController* device;
  SDL_JoystickID id;
  std::string name;
  float axes[kPadAxes] = {};
  std::bitset<kKeys> held;
};
std::vector<Pad> pads;
bool open = false, deaf = false;

// The result points into pads and is good only until a pad is added or erased.
Pad* Find(SDL_JoystickID id) {
  for (Pad& pad : pads)
    if (pad.id == id) return &pad;
  return nullptr;
}

// ---- the game knows one pad: what any of them holds is held, and the strongest push counts

void TellButton(Key key, std::vector<Deed>& deeds) {
  // If two pads hold a key and one lets go, the key is told as held once more, not as released.
  bool held = std::any_of(pads.begin(), pads.end(),
                          [&](const Pad& pad) { return pad.held[static_cast<size_t>(key)]; });
  deeds.emplace_back(KeyDeed{key, held});
}

void TellAxis(int axis, std::vector<Deed>& deeds) {
  float strongest = 0;
  // Strength is compared without the sign but told with it: of 0.5 and -0.8, -0.8 counts. Of two
  // equal pushes the pad that came first wins.
  for (const Pad& pad : pads)
    if (std::abs(pad.axes[axis]) > std::abs(strongest)) strongest = pad.axes[axis];
  deeds.emplace_back(AxisDeed{static_cast<PadAxis>(axis), strongest});
}
void TellAxes(std::vector<Deed>& deeds) {
  for (int axis = 0; axis < kPadAxes; ++axis) TellAxis(axis, deeds);
}

// SDL announces a new pad by its index among the devices, but names it by its instance id in all
// later events, so the id is what is kept.
void Connect(int index, std::vector<Deed>& deeds) {
  SDL_GameController* device = SDL_GameControllerOpen(index);
  if (!device) return;
  SDL_JoystickID id = SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(device));
  // A pad may be announced twice. SDL counts how often a device was opened, so closing it here
  // gives back only this opening.
  if (Find(id)) return SDL_GameControllerClose(device);
  const char* name = SDL_GameControllerName(device);
  pads.push_back({device, id, name ? name : "pad"});
  deeds.emplace_back(PadDeed{pads.back().name, true});
}

void Disconnect(SDL_JoystickID id, std::vector<Deed>& deeds) {
  Pad* pad = Find(id);
  if (!pad) return;
  // The copy outlives the erasing. What the pad held is told only after it has left the list, so
  // that the remaining pads alone decide what is still held and pushed.
  Pad gone = *pad;
  SDL_GameControllerClose(gone.device);
  pads.erase(pads.begin() + (pad - pads.data()));
  for (size_t key = 0; key < kKeys; ++key)
    if (gone.held[key]) TellButton(static_cast<Key>(key), deeds);
  TellAxes(deeds);
  deeds.emplace_back(PadDeed{gone.name, false});
}

void Press(Pad& pad, Key key, bool down, std::vector<Deed>& deeds) {
  pad.held[static_cast<size_t>(key)] = down;
  TellButton(key, deeds);
}

// Takes a raw reading from -32768 to 32767. A stick at half its way gives (0.5 - 0.2) / 0.75 =
// 0.4; below 0.2 it gives 0 and from 0.95 on 1.
void Push(Pad& pad, int axis, int16_t reading, std::vector<Deed>& deeds) {
  bool trigger = axis >= SDL_CONTROLLER_AXIS_TRIGGERLEFT;
  bool downwards = axis == SDL_CONTROLLER_AXIS_LEFTY || axis == SDL_CONTROLLER_AXIS_RIGHTY;
  float inner = trigger ? kOuterDeadZone : kInnerDeadZone;
  float share = (std::abs(reading / 32767.0f) - inner) / (1 - kOuterDeadZone - inner);
  // SDL counts sticks downwards, PadAxis upwards, so the sign of both Y axes is turned: -32767
  // becomes 1.
  float value = Clamp01(share) * ((reading < 0) != downwards ? -1 : 1);
  float before = std::exchange(pad.axes[axis], value);
  // All trembling within the dead zone comes out as 0 and ends here, without a deed.
  if (value == before) return;
  TellAxis(axis, deeds);
  // The button is told only when the trigger crosses the threshold, not at every change beyond it.
  bool was = before > kTriggerPressed, is = value > kTriggerPressed;
  if (trigger && was != is)
    Press(pad, axis == SDL_CONTROLLER_AXIS_TRIGGERLEFT ? Key::PadLeftTrigger : Key::PadRightTrigger,
          is, deeds);
}

// SDL gives a finger's place as a share of the window: 0.5 of 800 is 400, in the same coordinates
// as the mouse. If the window isn't found, the size stays 0 and the place is its upper left
// corner.
vec2 FingerPlace(const SDL_TouchFingerEvent& finger) {
  int width = 0, height = 0;
  if (SDL_Window* window = SDL_GetWindowFromID(finger.windowID))
    SDL_GetWindowSize(window, &width, &height);
  return Screen::FromWindow({finger.x * width, finger.y * height});
}

// To many, Alt and Return are F11. It goes up at once: Alt may be let go of before Return.
void Strike(const SDL_Keysym& key, bool down, std::vector<Deed>& deeds) {
  if (down && key.scancode == SDL_SCANCODE_RETURN && (key.mod & KMOD_LALT)) {
    for (bool pressed : {true, false}) deeds.emplace_back(KeyDeed{Key::F11, pressed});
  } else {
    // Key must have the numbers of SDL's scancodes, as they are taken over unchanged.
    deeds.emplace_back(KeyDeed{static_cast<Key>(key.scancode), down});
  }
}

void Hear(const SDL_Event& event, std::vector<Deed>& deeds) {
  switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      // A key held down makes SDL repeat it; only the first press is told.
      if (!event.key.repeat) Strike(event.key.keysym, event.type == SDL_KEYDOWN, deeds);
      break;
    case SDL_MOUSEMOTION:
      deeds.emplace_back(MouseDeed{Screen::FromWindow({event.motion.x, event.motion.y})});
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
      // Whatever is neither left nor right counts as Mouse2, extra side buttons too.
      Key key = event.button.button == SDL_BUTTON_LEFT    ? Key::Mouse0
                : event.button.button == SDL_BUTTON_RIGHT ? Key::Mouse1
                                                          : Key::Mouse2;
      // The place goes first, so that the pointer is already there when the press is heard.
      deeds.emplace_back(MouseDeed{Screen::FromWindow({event.button.x, event.button.y})});
      deeds.emplace_back(KeyDeed{key, event.type == SDL_MOUSEBUTTONDOWN});
      break;
    }
    case SDL_MOUSEWHEEL: deeds.emplace_back(WheelDeed{event.wheel.preciseY}); break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      Touch::Phase phase = event.type == SDL_FINGERDOWN     ? Touch::Phase::Began
                           : event.type == SDL_FINGERMOTION ? Touch::Phase::Moved
                                                            : Touch::Phase::Ended;
      deeds.emplace_back(TouchDeed{event.tfinger.fingerId, phase, FingerPlace(event.tfinger)});
      break;
    }
    case SDL_CONTROLLERDEVICEADDED: Connect(event.cdevice.which, deeds); break;
    case SDL_CONTROLLERDEVICEREMOVED: Disconnect(event.cdevice.which, deeds); break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
      // SDL knows more buttons than kButtons lists, such as paddles; those are passed over.
      if (Pad* pad = Find(event.cbutton.which); pad && event.cbutton.button < std::size(kButtons))
        Press(*pad, kButtons[event.cbutton.button], event.type == SDL_CONTROLLERBUTTONDOWN, deeds);
      break;
    case SDL_CONTROLLERAXISMOTION:
      if (Pad* pad = Find(event.caxis.which))
        Push(*pad, event.caxis.axis, event.caxis.value, deeds);
      break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_EXPOSED ||
          event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
        deeds.emplace_back(AppDeed::Uncover);
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) deeds.emplace_back(AppDeed::Pause);
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
        deeds.emplace_back(AppDeed::Resume);
        TellAxes(deeds);  // sticks that are still pushed
      }
      break;
  }
}

}  // namespace

void Devices::Open(bool headless) {
  open = true;
  deaf = headless;
  if (deaf) return;
  // Fingers and the mouse are made one by Input, not twice over by the system.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");  // places count, not letters
  // A failure is only noted, since keys, mouse and fingers do without this subsystem.
  if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) Log::Note("no pads: ", SDL_GetError());
  SDL_StopTextInput();
}

void Devices::Poll(std::vector<Deed>& deeds) {
  if (!open) return;
  for (SDL_Event event; SDL_PollEvent(&event);) {
    // Quitting is heard even when headless, for SDL also turns an interrupt signal into it.
    if (event.type == SDL_QUIT) deeds.emplace_back(AppDeed::Quit);
    else if (!deaf) Hear(event, deeds);
  }
}

void Devices::Close() {
  // Pads are closed while their subsystem still runs, as their handles belong to it.
  for (Pad& pad : pads) SDL_GameControllerClose(pad.device);
  pads.clear();
  // Headless, Open has started nothing, so there is nothing to shut down.
  if (open && !deaf) SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
  open = false;
}
