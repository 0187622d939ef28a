/*
 * Turns held keys and pad sticks into the numbers that Input::Axis and RawAxis give out. Open
 * fills the axes from the file, MovePad stores what a stick last said, and Advance works out each
 * axis from both.
 */
#include "engine/input/named_axes.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/resources/resources.h"

namespace {

struct NamedAxis {
  std::vector<std::string> names;
  std::vector<Key> minus, plus;
  std::vector<PadAxis> pad;
  float rest = 0, full = 1;  // what it reads when let go and when pushed all the way
  float seconds = 0;         // that keys take from one to the other

  // Between 0 and 1 or -1; `keys` is how far the keys have got.
  float keys = 0, raw = 0, smooth = 0;

  BOOST_DESCRIBE_CLASS(NamedAxis, (), (names, minus, plus, pad, rest, full, seconds), (), ())
};

std::vector<NamedAxis> axes;
float pad_axes[kPadAxes];

float Stronger(float a, float b) { return std::abs(b) > std::abs(a) ? b : a; }
float AnyHeld(const std::vector<Key>& keys) {
  return std::any_of(keys.begin(), keys.end(), Input::Held);
}

float Reading(std::string_view name, float NamedAxis::*reading) {
  // The first axis with the name answers; an unknown name reads 0. With rest 1 and full 3, a
  // reading of 0.5 gives 2.
  for (const NamedAxis& axis : axes)
    if (std::find(axis.names.begin(), axis.names.end(), name) != axis.names.end())
      return axis.rest + axis.*reading * (axis.full - axis.rest);
  return 0;
}

}  // namespace

float Input::Axis(std::string_view name) { return Reading(name, &NamedAxis::smooth); }
float Input::RawAxis(std::string_view name) { return Reading(name, &NamedAxis::raw); }

void NamedAxes::Open() {
  axes.clear();
  std::fill(std::begin(pad_axes), std::end(pad_axes), 0.0f);
  DataSource source("input.json");
  std::string text;
  if (!Resources::ReadFile(Resources::root() + "/input.json", text))
    return source.Report("", "can't be read in " + Resources::root());
  Json parsed = ParseJson(text, source);
  if (source.sound()) Read(axes, Data(parsed, source));
}

void NamedAxes::MovePad(PadAxis axis, float value) { pad_axes[static_cast<int>(axis)] = value; }

void NamedAxes::Advance(float seconds) {
  for (NamedAxis& axis : axes) {
    float held = AnyHeld(axis.plus) - AnyHeld(axis.minus), stick = 0;
    for (PadAxis pad : axis.pad) stick = Stronger(stick, pad_axes[static_cast<int>(pad)]);
    if (axis.keys * held < 0) axis.keys = 0;  // turning round begins at rest
    // With seconds at 0.2, a frame of 0.02 moves keys by 0.1; without seconds the step of 2 spans
    // even -1 to 1 at once.
    axis.keys = MoveTowards(axis.keys, held, axis.seconds > 0 ? seconds / axis.seconds : 2);
    // Whichever is pushed further wins, and the stick wins a tie.
    axis.raw = Stronger(stick, held);
    axis.smooth = Stronger(stick, axis.keys);
  }
}
