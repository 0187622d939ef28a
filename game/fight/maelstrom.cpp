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
constexpr float kRises = 0.25f;   // units outwards for each one along it
constexpr float kGrows = 0.062f;  // a letter's size for each unit from the middle,
constexpr float kNear = 5;        // which lies so much farther away than it does
constexpr float kMouth = 4.6f;    // units from the middle: there they end,
constexpr float kOutside = 50;    // and there they begin
constexpr float kDisc = 9;        // units: before it letters have another colour
constexpr Color kBeforeDisc{0.85f, 0.54f, 0.4f, 0.9f};
constexpr Color kBeforeSky{0.2f, 0.05f, 0.03f, 0.85f};
constexpr float kAppears = 1.2f;    // units from the mouth
constexpr float kVanishes = 9;      // units from its outer end
constexpr float kFarthest = 0.22f;  // how much of them is seen
constexpr float kFades = 16;        // units outside the disc
constexpr float kEdge = 1.2f;       // units, of the disc, where letters change their colour
constexpr float kSeen = 1.1f;       // of half the picture
constexpr float kSpots = 4;         // that are known of its way, in a letter's size
const float kRound = std::sqrt(1 - kRises * kRises);

class Maelstrom : public Renderer {
 public:
  std::vector<std::string> lines;
  float flow = 1.5f;  // letters a second; below 0 they come back out
  float shown = 1;

  void Create() override {
    font_ = Load<Font>("vollkorn-bold");
    FindWay();
    for (const std::string& line : lines) Set(line);
  }
  void Frame() override { way_ += flow * Time::delta(); }

  Bounds bounds() const override {
    vec2 middle = transform().position(), reach(kOutside * transform().scale().x);
    return {middle - reach, middle + reach};
  }

  void Draw(Batch& batch) override {
    if (shown <= 0) return;
    Axes axes(transform().pose());
    for (const Line& line : lines_) {
      auto run = static_cast<float>(std::fmod(way_, line.length));
      if (run < 0) run += line.length;
      for (const Letter& letter : line.letters) {
        float pen = letter.pen < run ? letter.pen - run + line.length : letter.pen - run;
        if (pen < length_) DrawLetter(batch, axes, letter.sign, SpotAt(pen, line.begins));
      }
    }
  }

 private:
  struct Letter {
    std::string sign;
    float pen;  // how far it is from the mouth, in letter sizes along its line
  };
  struct Line {
    vec2 begins;  // from the middle
    std::vector<Letter> letters;
    float length = 0;
  };
  struct Spot {
    vec2 out;    // from the middle,
    float away;  // and so far
  };

  // All lines go the same way, and only begin elsewhere.
  void FindWay() {
    length_ = std::log((kOutside + kNear) / (kMouth + kNear)) / (kRises * kGrows);
    for (float pen = 0; pen <= length_ + 1; pen += 1 / kSpots) {
      float away = (kMouth + kNear) * std::exp(kRises * kGrows * pen) - kNear;
      float angle = -kRound / kRises * std::log(away / kMouth);
      spots_.push_back({{std::cos(angle), std::sin(angle)}, away});
    }
  }
  Spot SpotAt(float pen, vec2 begins) const {
    auto i = static_cast<size_t>(pen * kSpots);
    const Spot &from = spots_[i], &to = spots_[i + 1];
    float between = pen * kSpots - static_cast<float>(i);
    vec2 out = Lerp(from.out, to.out, between);
    return {{out.x * begins.x - out.y * begins.y, out.x * begins.y + out.y * begins.x},
            Lerp(from.away, to.away, between)};
  }

  void DrawLetter(Batch& batch, const Axes& axes, const std::string& sign, const Spot& spot) const {
    auto [out, away] = spot;
    vec2 round{out.y, -out.x}, place = out * away;
    vec2 seen = batch.view().matrix * glm::vec4(axes.At(place), 1);
    if (std::abs(seen.x) > kSeen || std::abs(seen.y) > kSeen) return;

    float size = kGrows * (away + kNear);
    int pixels = Font::PixelsFor(size * glm::length(axes.y) * batch.sharpness());
    const Font::Glyph& glyph = font_->Set(sign, pixels).front();
    if (!glyph.patch.page) return;
    vec2 right = round * kRound + out * kRises, up = out * kRound - round * kRises;
    float pixel = size / static_cast<float>(pixels);
    vec2 half = glyph.box.size() * 0.5f * pixel, middle = glyph.box.center() * pixel;
    batch.Quad(glyph.patch, axes.At(place + right * middle.x + up * middle.y),
               axes.Turn(right * half.x), axes.Turn(up * half.y), ColorAt(away));
  }

  Color ColorAt(float away) const {
    Color color = Lerp(kBeforeDisc, kBeforeSky, (away - kDisc) / kEdge + 0.5f);
    color.a *= shown * Clamp01((away - kMouth) / kAppears) *
               Clamp01((kOutside - away) / kVanishes) * Lerp(1, kFarthest, (away - kDisc) / kFades);
    return color;
  }

  // Again and again, until it reaches the edge of the land.
  void Set(const std::string& text) {
    if (text.empty()) return;
    float angle =
        2 * glm::pi<float>() * static_cast<float>(lines_.size()) / static_cast<float>(lines.size());
    Line& line = lines_.emplace_back(Line{{std::cos(angle), std::sin(angle)}, {}});
    while (line.length < length_) {
      for (std::string_view rest = text; !rest.empty();) {
        std::string sign = TakeSign(rest);
        if (sign != " ") line.letters.push_back({sign, line.length});
        line.length += font_->Width(sign, 1);
      }
      line.length += font_->Width("  ", 1);
    }
  }

  Loaded<Font> font_;
  std::vector<Line> lines_;
  std::vector<Spot> spots_;  // of their way, from the mouth outwards
  float length_ = 0;         // of it, in letter sizes
  double way_ = 0;           // that all of it has run

  BOOST_DESCRIBE_CLASS(Maelstrom, (Renderer), (lines, flow, shown), (), ())
};

COMPONENTS(Maelstrom);

}  // namespace
