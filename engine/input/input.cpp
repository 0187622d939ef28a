/*
 * Once a frame Read clears what the last frame saw, queues new deeds from the devices and then the
 * script, and lets the overloads of Do apply them to the one state that the getters read. A Do
 * that returns false keeps its deed in the queue for the next frame, while deeds of other keys
 * still take effect. NamedAxes advances last, since it asks which keys are held by then.
 */
#include "engine/input/input.h"

#include <algorithm>
#include <bitset>
#include <functional>
#include <limits>

#include "engine/engine.h"
#include "engine/input/deed.h"
#include "engine/input/devices.h"
#include "engine/input/named_axes.h"
#include "engine/input/script.h"
#include "engine/object/play.h"
#include "engine/storage/preferences.h"
#include "engine/time/time.h"

namespace {

constexpr int64_t kMouse = std::numeric_limits<int64_t>::min();  // the mouse as a finger
constexpr float kStall = 0.1f;  // seconds of a frame after which the picture stood still

struct State {
  std::bitset<kKeys> held, pressed, released;
  std::vector<Touch> touches;
  std::vector<int64_t> devices;  // what the device calls the finger of that number
  vec2 mouse{0};
  float wheel = 0;
  bool multi_touch = true, paused = false, uncovered = false;
  std::vector<std::string> pads;
  std::vector<Deed> deeds;  // done, but not seen by a frame yet
} state;

Touch* Find(int64_t finger) {
  for (Touch& touch : state.touches)
    if (state.devices[touch.finger] == finger) return &touch;
  return nullptr;
}

void Turn(Key key, bool down) {
  auto k = static_cast<size_t>(key);
  if (state.held[k] == down) return;
  state.held[k] = down;
  (down ? state.pressed : state.released)[k] = true;
}

// With fingers 0 and 1 down, 0 leaves and the next to land is 0 again, but stands behind 1 in
// touches. One that ended in this frame keeps its number until Settle.
Touch& BeginTouch(int64_t finger, vec2 position) {
  auto free = [](int number) {
    return std::none_of(state.touches.begin(), state.touches.end(),
                        [number](const Touch& touch) { return touch.finger == number; });
  };
  int number = 0;
  while (!free(number)) ++number;
  state.devices.resize(std::max<size_t>(state.devices.size(), number + 1));
  state.devices[number] = finger;
  return state.touches.emplace_back(Touch{number, Touch::Phase::Began, position});
}

// Each of these lets somebody's deed take effect. False: the frame has seen the other half of it,
// so it has to wait for the next one.

bool Do(const TouchDeed& deed) {
  Touch* touch = Find(deed.finger);
  // Down and up in one poll: the down makes the touch Began, so the up waits; Settle makes it
  // Stationary, and the next Read ends it.
  if (touch && (touch->phase == Touch::Phase::Began || touch->over())) return false;
  if (deed.phase == Touch::Phase::Began) {
    // A second finger refused here is dropped for good: its moves and its up find no touch below.
    if (touch || (!state.touches.empty() && !state.multi_touch)) return true;
    touch = &BeginTouch(deed.finger, deed.position);
  } else {
    if (!touch) return true;
    if (deed.phase != Touch::Phase::Moved || deed.position != touch->position)
      touch->phase = deed.phase;
    touch->position = deed.position;
  }
  if (touch->finger == 0 || deed.finger == kMouse) state.mouse = touch->position;
  // Only finger 0 works the key: a click while another finger is 0 sets the mouse's place but
  // leaves Mouse0 alone.
  if (touch->finger == 0) Turn(Key::Mouse0, !touch->over());
  return true;
}

bool Do(const KeyDeed& deed) {
  // The left button takes the way of a finger, so a click shows up in touches as well; the touch
  // then turns the key.
  if (deed.key == Key::Mouse0)
    return Do(
        TouchDeed{kMouse, deed.down ? Touch::Phase::Began : Touch::Phase::Ended, state.mouse});
  if (deed.key == Key::None) return true;  // a key that the system has no name for
  // The key has changed in this frame; later deeds for it wait here too, which keeps their order.
  if (Input::Pressed(deed.key) || Input::Released(deed.key)) return false;
  Turn(deed.key, deed.down);
  return true;
}

bool Do(const MouseDeed& deed) {
  if (Find(kMouse)) return Do(TouchDeed{kMouse, Touch::Phase::Moved, deed.position});
  state.mouse = deed.position;
  return true;
}

bool Do(const WheelDeed& deed) {
  state.wheel += deed.notches;
  return true;
}

bool Do(const AxisDeed& deed) {
  if (!state.paused) NamedAxes::MovePad(deed.axis, deed.value);
  return true;
}

void LetGoOfPads() {
  for (size_t key = 0; key < kKeys; ++key)
    if (IsPadButton(static_cast<Key>(key))) Turn(static_cast<Key>(key), false);
  for (int i = 0; i < kPadAxes; ++i) NamedAxes::MovePad(static_cast<PadAxis>(i), 0);
}

bool Do(const PadDeed& deed) {
  // A new pad takes the first empty place, so the others keep theirs: {A, B} without A is {"", B},
  // and C makes it {C, B}.
  auto place = std::find(state.pads.begin(), state.pads.end(), deed.connected ? "" : deed.name);
  if (place != state.pads.end()) *place = deed.connected ? deed.name : "";
  else if (deed.connected) state.pads.push_back(deed.name);
  bool any = std::any_of(state.pads.begin(), state.pads.end(),
                         [](const std::string& name) { return !name.empty(); });
  // Buttons and axes are kept for all pads together, so they are let go of when the last pad
  // leaves.
  if (!any) LetGoOfPads();
  return true;
}

bool Do(AppDeed deed) {
  if (deed == AppDeed::Quit) {
    Engine::Quit();
    return true;
  }
  if (deed == AppDeed::Uncover) return state.uncovered = true;
  bool pause = deed == AppDeed::Pause;
  if (pause == state.paused) return true;
  state.paused = pause;
  if (pause) {  // what is let go of from here on, nobody tells
    // This doesn't wait as a KeyDeed does: a key that went down in this frame is then both pressed
    // and released.
    for (size_t key = 0; key < kKeys; ++key) Turn(static_cast<Key>(key), false);
    LetGoOfPads();
    for (Touch& touch : state.touches) touch.phase = Touch::Phase::Cancelled;
  }
  if (pause) Play::Tell(kPaused, "Paused", [](Component& component) { component.Paused(true); });
  else Play::Tell(kPaused, "Paused", [](Component& component) { component.Paused(false); });
  if (pause) Preferences::Flush();  // the system may end us without another word
  return true;
}

// A key or finger that goes down or up; None for all other deeds.
struct KeyPress {
  Key key = Key::None;
  int64_t finger = kMouse;
  bool down = false;
};
// Every finger counts as Mouse0, so all of them share one first tap, while finger tells which
// release belongs to which press.
KeyPress PressOf(const Deed& deed) {
  if (auto* key = std::get_if<KeyDeed>(&deed)) return {key->key, kMouse, key->down};
  auto* touch = std::get_if<TouchDeed>(&deed);
  if (!touch || touch->phase == Touch::Phase::Moved) return {};
  return {Key::Mouse0, touch->finger, touch->phase == Touch::Phase::Began};
}

// Leaves the first tap of each key, the first of all fingers, and whatever is still held.
void ForgetRepeatedTaps() {
  std::bitset<kKeys> tapped;
  std::vector<Deed>& deeds = state.deeds;
  // Down, up, down, up, down of one key: the second pair goes, the last down has no release and
  // stays.
  for (size_t i = 0; i < deeds.size(); ++i) {
    KeyPress press = PressOf(deeds[i]);
    if (!press.down) continue;
    auto release = std::find_if(deeds.begin() + i, deeds.end(), [&](const Deed& deed) {
      KeyPress other = PressOf(deed);
      return other.key == press.key && other.finger == press.finger && !other.down;
    });
    if (release == deeds.end()) continue;
    auto key = static_cast<size_t>(press.key);
    if (tapped[key]) {
      deeds.erase(release);
      deeds.erase(deeds.begin() + i--);
    }
    tapped[key] = true;
  }
}

// What the last frame saw is over.
void Settle() {
  state.pressed.reset();
  state.released.reset();
  state.uncovered = false;
  state.wheel = 0;
  // Has to come before the next line, which would bring an ended touch back to life.
  std::erase_if(state.touches, std::mem_fn(&Touch::over));
  for (Touch& touch : state.touches) touch.phase = Touch::Phase::Stationary;
}

}  // namespace

void Input::Open(const std::string& script, bool headless) {
  state = {};
  NamedAxes::Open();
  Devices::Open(headless);
  Script::Open(script);
}

void Input::Read() {
  Settle();
  Devices::Poll(state.deeds);
  // Half a frame ahead, so a scripted deed lands on the nearer frame: at 1.00 with frames of 0.02,
  // one for 1.008 is taken now and one for 1.012 waits.
  Script::Poll(Time::real_now() + Time::real_delta() / 2, state.deeds);
  // Has to come before the deeds are applied: it knows a tap by its two halves in the queue.
  if (Time::real_delta() >= kStall) ForgetRepeatedTaps();
  std::erase_if(state.deeds, [](const Deed& deed) {
    return std::visit([](const auto& deed) { return Do(deed); }, deed);
  });
  NamedAxes::Advance(Time::real_delta());
}

void Input::Close() { Devices::Close(); }

bool Input::Held(Key key) { return state.held[static_cast<size_t>(key)]; }
bool Input::Pressed(Key key) { return state.pressed[static_cast<size_t>(key)]; }
bool Input::Released(Key key) { return state.released[static_cast<size_t>(key)]; }
bool Input::any_held() {
  // Fingers other than 0 turn no key, so the touches are asked too.
  return state.held.any() ||
         !std::all_of(state.touches.begin(), state.touches.end(), std::mem_fn(&Touch::over));
}
bool Input::any_pressed() {
  return state.pressed.any() ||
         std::any_of(state.touches.begin(), state.touches.end(),
                     [](const Touch& touch) { return touch.phase == Touch::Phase::Began; });
}
bool Input::away() { return state.paused; }
bool Input::uncovered() { return state.uncovered; }
const std::vector<std::string>& Input::pads() { return state.pads; }

const std::vector<Touch>& Input::touches() { return state.touches; }
// Fingers already down stay; only new ones are refused.
void Input::SetMultiTouch(bool on) { state.multi_touch = on; }
vec2 Input::mouse() { return state.mouse; }
float Input::wheel() { return state.wheel; }
