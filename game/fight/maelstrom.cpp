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
constexpr float kSeen = 1.1f;                    // of half the picture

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
    for (const Letter& letter : letters_)
      if (float pen = PenOf(letter); pen < length_) DrawLetter(batch, axes, letter, pen);
  }

 private:
  struct Letter {
    std::string sign;
    int line;
    float pen, line_length;  // in letter sizes
  };

  // How far it is from the mouth, along its line.
  float PenOf(const Letter& letter) const {
    double pen = std::fmod(letter.pen - way_, letter.line_length);
    return static_cast<float>(pen < 0 ? pen + letter.line_length : pen);
  }
  float PenAt(float away) const {
    return std::log((away + kNear) / (inner + kNear)) / (kRises * kGrows);
  }
  float AwayAt(float pen) const {
    return (inner + kNear) * std::exp(kRises * kGrows * pen) - kNear;
  }

  void DrawLetter(Batch& batch, const Axes& axes, const Letter& letter, float pen) const {
    const float along = std::sqrt(1 - kRises * kRises), away = AwayAt(pen);
    float begins = static_cast<float>(letter.line) / static_cast<float>(lines.size());
    float angle = 2 * glm::pi<float>() * begins - along / kRises * std::log(away / inner);
    vec2 out{std::cos(angle), std::sin(angle)}, round{out.y, -out.x}, place = out * away;
    vec2 seen = batch.view().matrix * glm::vec4(axes.At(place), 1);
    if (std::abs(seen.x) > kSeen || std::abs(seen.y) > kSeen) return;

    float size = kGrows * (away + kNear);
    int pixels = Font::PixelsFor(size * glm::length(axes.y) * batch.sharpness());
    const Font::Glyph& glyph = font_->Set(letter.sign, pixels).front();
    if (!glyph.patch.page) return;
    vec2 right = round * along + out * kRises, up = out * along - round * kRises;
    float pixel = size / static_cast<float>(pixels);
    vec2 half = glyph.box.size() * 0.5f * pixel, middle = glyph.box.center() * pixel;
    batch.Quad(glyph.patch, axes.At(place + right * middle.x + up * middle.y),
               axes.Turn(right * half.x), axes.Turn(up * half.y), ColorAt(away));
  }

  Color ColorAt(float away) const {
    Color color = Lerp(swallowed, coming, (away - disc) / kEdge + 0.5f);
    color.a *= shown * Clamp01((away - inner) / kAppears) * Clamp01((outer - away) / kVanishes) *
               Lerp(1, kFarthest, (away - disc) / kFades);
    return color;
  }

  // Again and again, until it reaches the edge of the land.
  void Set(const std::string& text) {
    int line = line_++;
    size_t first = letters_.size();
    float pen = 0;
    while (pen < length_ && !text.empty()) {
      for (std::string_view rest = text; !rest.empty();) {
        std::string sign = TakeSign(rest);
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
  float length_ = 0;
  double way_ = 0;  // that all of it has run

  BOOST_DESCRIBE_CLASS(Maelstrom, (Renderer),
                       (lines, inner, disc, outer, flow, shown, swallowed, coming), (), ())
};

COMPONENTS(Maelstrom);

}  // namespace
