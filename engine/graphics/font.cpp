#include "engine/graphics/font.h"

Font::~Font() = default;
std::shared_ptr<Font> Font::Open(const std::string&) { return nullptr; }
float Font::Width(std::string_view line, float size) { return line.size() * size / 2; }
size_t Font::FirstLine(std::string_view text, float, float) { return text.size(); }
vec2 Measure(std::string_view text, const TextStyle& style, float) {
  return {text.size() * style.size / 2, style.size};
}
