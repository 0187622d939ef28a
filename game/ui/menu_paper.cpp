#include "game/ui/menu_paper.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "game/foundation/language_manager.h"
#include "game/input/my_input.h"

namespace paper {

namespace {

constexpr float kHigh = 720;      // units of a picture; all places and sizes are given in them
constexpr float kBelowLine = 22;  // where a sheet begins
constexpr float kShadow = 20;     // that its picture adds at each side
constexpr float kCut = 1.3f;      // how deep a word of light is cut into the paper

// A sheet that was just hung up drops so far below its place, and bobs until it is still.
constexpr float kDrop = 12;
constexpr float kBobs = 16;     // radians a second
constexpr float kCalms = 7;     // by the factor e in a seventh of a second
constexpr float kStill = 0.8f;  // seconds

constexpr float kNotch = 96;  // by which the mouse's wheel moves what is read

constexpr Color kGlow{1, 0.937f, 0.722f, 0.5f};
constexpr Color kCutEdge{0.27f, 0.2f, 0.09f, 0.8f};
constexpr Color kPulp{0.24f, 0.165f, 0.063f, 0.17f};
constexpr Color kFog{0.953f, 0.875f, 0.675f, 0.62f};

float scale = 1, middle = 0, bob = 0;

Rect Place(const Rect& place) {
  return {middle + place.x * scale, (place.y + bob) * scale, place.width * scale,
          place.height * scale};
}

bool HoldsMouse(const Rect& place) {
  vec2 mouse = Input::mouse();
  return Place(place).Contains({mouse.x, static_cast<float>(Screen::height()) - mouse.y});
}

// What was pressed follows the mouse until that is let go, also beside its place.
bool Holds(const Rect& place) {
  static std::optional<Rect> held;
  if (Input::Pressed(Key::Mouse0) && HoldsMouse(place)) held = place;
  else if (Input::Pressed(Key::Mouse0) && held == place) held.reset();
  return Input::Held(Key::Mouse0) && held == place;
}

TextStyle Style(float size, Ink ink, Align align) {
  bool reads = ink == Ink::Brown;
  TextStyle style;
  style.font =
      LanguageManager::GetInstance().FontLike(Load<Font>(reads ? "vollkorn" : "vollkorn-bold"));
  style.size = size * scale;
  style.color = ColorOf(ink);
  style.align = align;
  return style;
}

}  // namespace

Color ColorOf(Ink ink, float alpha) {
  switch (ink) {
    case Ink::Plain: break;
    case Ink::Faded: return ColorOf(Ink::Plain, 0.55f * alpha);
    case Ink::Light: return {1, 0.996f, 0.965f, alpha};
    case Ink::White: return {0.985f, 0.955f, 0.86f, alpha};
    case Ink::Brown: return {0.459f, 0.349f, 0.153f, alpha};
  }
  return {0.106f, 0.102f, 0.082f, alpha};
}

void Swing(float seconds) {
  bob = seconds < kStill ? kDrop * std::exp(-kCalms * seconds) * -std::cos(kBobs * seconds) : 0;
}

void Begin(float width) {
  middle = static_cast<float>(Screen::width()) / 2;
  scale = static_cast<float>(Screen::height()) / kHigh;
  if (width > 0) scale = std::min(scale, 2 * middle / width);
}

float left() { return -middle / scale; }
float bottom() { return static_cast<float>(Screen::height()) / scale; }

void Picture(std::string_view name, const Rect& place, const Color& color, float gamma) {
  Color before = Gui::color();
  Gui::SetColor(before * color);
  Gui::Picture(Place(place), Load<Sprite>(name), gamma);
  Gui::SetColor(before);
}

void Fog() { Picture("ui/fog", {left(), -bob, -2 * left(), bottom()}, kFog); }

// The line and what stands on it keep still.
void Line(float y) {
  Picture("ui/line", {left() - 4, y - 4 - bob, 8 - 2 * left(), 16}, ColorOf(Ink::Plain));
}

void Name(float y) {
  y -= bob;
  Picture("ui/name/arc", {60, y - 124, 130, 110}, ColorOf(Ink::Plain, 0.6f));
  Picture("ui/name/letters", {-190, y - 80, 352, 89}, ColorOf(Ink::Plain));
  Picture("ui/name/dot", {168, y - 15, 24, 24}, ColorOf(Ink::Plain));
}

void Sheet(std::string_view shape, float line, vec2 size) {
  float x = -size.x / 2, y = line + kBelowLine;
  Picture(shape, {x - kShadow, y - kShadow, size.x + 2 * kShadow, size.y + 2 * kShadow});
  Picture("ui/pulp", {x + 3, y + 3, size.x - 6, size.y - 6}, kPulp);
  Picture("ui/signs/peg", {-13, line + 5, 26, 26}, ColorOf(Ink::Plain));
}

const std::string& Say(std::string_view key) { return LanguageManager::TRANS(key); }

float Width(std::string_view text, float size, Ink ink) {
  return Measure(text, Style(size, ink, Align::UpperLeft)).x / scale;
}

float Fit(std::string_view text, float size, float width) {
  return std::min(size, size * width / std::max(Width(text, size), 1.0f));
}

void Word(std::string_view text, vec2 at, float size, Ink ink, Align align) {
  float width = Width(text, size, ink), x = align == Align::MiddleLeft ? at.x : at.x - width / 2;
  Rect line{x, at.y - size, width + 2, 2 * size};
  TextStyle style = Style(size, ink, Align::MiddleLeft);
  if (ink == Ink::Light) {
    Picture("sky/glow", {x - size, at.y - size, width + 2 * size, 2 * size}, kGlow);
    TextStyle edge = style;
    edge.color = kCutEdge;
    Gui::Label(Place({line.x - kCut, line.y - kCut, line.width, line.height}), text, edge);
  }
  Gui::Label(Place(line), text, style);
}

void Text(std::string_view text, const Rect& place, float size, Ink ink, Align align) {
  TextStyle style = Style(size, ink, align);
  style.wrap = true;
  Gui::Label(Place(place), text, style);
}

void Slider(vec2 at, float length, float value) {
  float x = at.x - length / 2;
  Picture("ui/signs/hairline", {x, at.y - 1.5f, length, 3}, ColorOf(Ink::Plain));
  float stop = x + length * value;
  Picture("sky/glow", {stop - 30, at.y - 30, 60, 60}, kGlow);
  Picture("ui/signs/stop", {stop - 12, at.y - 12, 24, 24}, ColorOf(Ink::Plain));
  Picture("ui/signs/stop", {stop - 9, at.y - 9, 18, 18}, ColorOf(Ink::Light));
}

// One that rests there leaves the choice to the keys, and one that draws a slider isn't choosing.
bool PointedAt(const Rect& place) {
  bool draws = Input::Held(Key::Mouse0) && !Input::Pressed(Key::Mouse0);
  return MyInput::MouseRests() == 0 && !draws && HoldsMouse(place);
}

bool PressedAt(const Rect& place) { return Input::Pressed(Key::Mouse0) && HoldsMouse(place); }

void Answer(const Rect& place, std::string_view key) {
  if (PressedAt(place)) Input::Play(Log::Join("0 key ", key, " tap"));
}

std::optional<float> SlidTo(const Rect& place) {
  if (!Holds(place)) return {};
  Rect seen = Place(place);
  return Clamp01((Input::mouse().x - seen.x) / seen.width);
}

float DrawnDown(const Rect& place) {
  static float from = 0;
  float before = std::exchange(from, Input::mouse().y);
  float drawn = Holds(place) && !Input::Pressed(Key::Mouse0) ? (before - from) / scale : 0;
  return drawn + (HoldsMouse(place) ? Input::wheel() * kNotch : 0);
}

}  // namespace paper
