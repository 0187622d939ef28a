// A text whose tags were taken out, and what they said.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/math.h"

struct RichText {
  // A stretch of the text that looks the same; it reaches to the next one.
  struct Span {
    size_t begin = 0;      // the byte in `plain`
    bool colored = false;  // else it has the text's own colour
    Color color{};
    int picture = -1;  // shown in place of its one character
  };
  // Keeps the room that a picture takes in a line: a blank as wide as the letters' em square.
  static constexpr std::string_view kPictureRoom = "\u2003";

  std::string plain;
  std::vector<Span> spans;

  // Knows <color=#rrggbb>, <color=#rrggbbaa> and </color>, which nest, and <sprite=n> for n below
  // `pictures`. All else is text.
  static RichText Parse(std::string_view text, int pictures = 0);
};
