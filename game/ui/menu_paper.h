// What the pages of the menu are made of: one line from edge to edge, sheets that hang from it, and
// words. Places are those of a picture 720 high, x counted from its middle.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/ui/gui.h"

namespace paper {

// How a word stands on its sheet.
enum class Ink { Plain, Faded, Light, White, Brown };
Color ColorOf(Ink ink, float alpha = 1);  // for what isn't a word

void Begin(float width = 0);  // a page that wants so much room gets smaller on a narrow screen
void Swing(float seconds);    // sheets have been hung up so long ago, and still bob on the line
float left();                 // the screen's edges
float bottom();

void Picture(std::string_view name, const Rect& place, const Color& color = {}, float gamma = 1);
void Fog();  // between a game that waits and its menu
void Line(float y);
void Name(float y);  // of the game, on its line
// `shape` is one of ui/sheets; it hangs from the line at y and is held by a letter.
void Sheet(std::string_view shape, float line, vec2 size);

const std::string& Say(std::string_view key);  // in the language of whoever reads it

float Width(std::string_view text, float size, Ink ink = Ink::Plain);
float Fit(std::string_view text, float size, float width);  // the size at which it fits
// One line. `at` is its middle, or that of its left end.
void Word(std::string_view text, vec2 at, float size, Ink ink = Ink::Plain,
          Align align = Align::MiddleCenter);
void Text(std::string_view text, const Rect& place, float size, Ink ink = Ink::Plain,
          Align align = Align::UpperCenter);
void Slider(vec2 middle, float length, float value);

// ---- a mouse, or a finger
bool PointedAt(const Rect& place);  // it has just moved there
bool PressedAt(const Rect& place);
void Answer(const Rect& place, std::string_view key);  // whoever presses there presses that key
std::optional<float> SlidTo(const Rect& place);        // how far to its right, from 0 to 1
float DrawnDown(const Rect& place);  // by how much what lies there is, also by the wheel

}  // namespace paper
