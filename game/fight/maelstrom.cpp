// All writing of the land on its way into the Maw. Its lines wind inwards from all sides, and can
// be read; the first words are eaten first. A clip lets them run, stand, or run back home:
//
//   "Maelstrom": {"lines": ["once there was a word", "my name is"], "flow": 1.5}
#include <cmath>

#include "engine/graphics/axes.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/font.h"
#include "engine/graphics/renderer.h"
#include "engine/time/time.h"
#include "engine/utf8.h"

namespace {

// ---- how a line winds
constexpr float kRises = 0.25f;                  // units outwards for each one along it
constexpr float kGrows = 0.062f, kNear = 5;      // a letter's size for each unit from the middle
constexpr float kAppears = 1.2f, kVanishes = 9;  // within so many units at its ends
constexpr float kFarthest = 0.22f, kFades = 16;  // how much of them is seen so far outside
constexpr float kEdge = 1.2f;                    // of the disc, where letters change their colour

// Few sizes, whatever the camera does.
int PixelsFor(float size) {
  for (int pixels : {16, 32, 64})
    if (size <= static_cast<float>(pixels)) return pixels;
  return 128;
}

class Maelstrom : public Renderer {
 public:
  std::vector<std::string> lines;
  float inner = 4.6f, disc = 9, outer = 50;  // from the middle
  float flow = 1.5f;                         // letters a second; below 0 they come back out
  float shown = 1;
  Color swallowed{0.85f, 0.54f, 0.4f, 0.9f};  // before the disc, and
  Color coming{0.2f, 0.05f, 0.03f, 0.85f};    // before the sky

  void Create() override {
    font_ = Load<Font>("vollkorn-bold");
    length_ = PenAt(outer);
    for (const std::string& line : lines) Set(line);
  }
  void Frame() override { way_ += flow * Time::delta(); }

  Bounds bounds() const override {
    vec2 middle = transform().position(), reach(outer * transform().scale().x);
    return {middle - reach, middle + reach};
  }

  void Draw(Batch& batch) override {
    if (shown <= 0) return;
    Axes axes(transform().pose());
    const glm::mat4& view = batch.view().matrix;
    const float turn = 2 * glm::pi<float>() / static_cast<float>(lines.size());
    const float along = std::sqrt(1 - kRises * kRises);
    for (const Letter& letter : letters_) {
      float pen = std::fmod(letter.pen - way_, letter.line_length);
      if (pen < 0) pen += letter.line_length;
      if (pen > length_) continue;
      float away = (inner + kNear) * std::exp(kRises * kGrows * pen) - kNear;
      float angle =
          static_cast<float>(letter.line) * turn - along / kRises * std::log(away / inner);
      vec2 out{std::cos(angle), std::sin(angle)}, round{out.y, -out.x};
      vec3 place = axes.At(out * away);
      vec2 seen = view * glm::vec4(place, 1);
      if (std::abs(seen.x) > 1.1f || std::abs(seen.y) > 1.1f) continue;
      vec2 right = round * along + out * kRises, up = out * along - round * kRises;
      float size = kGrows * (away + kNear);
      int pixels = PixelsFor(size * glm::length(axes.y) * batch.sharpness());
      const Font::Glyph& glyph = font_->Set(letter.sign, pixels).front();
      if (!glyph.patch.page) continue;
      Color color = Lerp(swallowed, coming, (away - disc) / kEdge + 0.5f);
      color.a *= shown * Clamp01((away - inner) / kAppears) * Clamp01((outer - away) / kVanishes) *
                 Lerp(1, kFarthest, (away - disc) / kFades);
      float pixel = size / static_cast<float>(pixels);
      vec2 half = glyph.box.size() * 0.5f * pixel, middle = glyph.box.center() * pixel;
      batch.Quad(glyph.patch, axes.At(out * away + right * middle.x + up * middle.y),
                 axes.Turn(right * half.x), axes.Turn(up * half.y), color);
    }
  }

 private:
  struct Letter {
    std::string sign;
    int line;
    float pen, line_length;  // in letter sizes
  };

  static float PenAt(float away, float inner) {
    return std::log((away + kNear) / (inner + kNear)) / (kRises * kGrows);
  }
  float PenAt(float away) const { return PenAt(away, inner); }

  // Again and again, until it reaches the edge of the land.
  void Set(const std::string& text) {
    int line = line_++;
    size_t first = letters_.size();
    float pen = 0;
    while (pen < length_ && !text.empty()) {
      for (std::string_view rest = text; !rest.empty();) {
        std::string_view before = rest;
        TakeCharacter(rest);
        std::string sign(before.substr(0, before.size() - rest.size()));
        if (sign != " ") letters_.push_back({sign, line, pen, 0});
        pen += font_->Width(sign, 1);
      }
      pen += font_->Width("  ", 1);
    }
    for (size_t i = first; i < letters_.size(); ++i) letters_[i].line_length = pen;
  }

  Loaded<Font> font_;
  std::vector<Letter> letters_;
  int line_ = 0;
  float length_ = 0, way_ = 0;

  BOOST_DESCRIBE_CLASS(Maelstrom, (Renderer),
                       (lines, inner, disc, outer, flow, shown, swallowed, coming), (), ())
};

COMPONENTS(Maelstrom);

}  // namespace
