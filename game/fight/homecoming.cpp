// Words that were eaten fly home. Each goes its own way: out of the middle, and off with the wind.
//
//   "Homecoming": {"words": ["bread", "sorry"], "count": 90, "speed": [6, 20], "wind": [-4, 1]}
//
// A clip says how long they have been on their way.
#include <cmath>
#include <random>

#include "engine/graphics/axes.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/font.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/renderer.h"
#include "engine/resources/limits.h"

namespace {

constexpr int kPixels = 64;               // of a letter's size
constexpr float kGoldenAngle = 2.39996f;  // between two of them, so no two go the same way
constexpr float kFar = 0.4f;              // how much is seen of those farthest away
constexpr float kAppears = 0.5f;          // seconds
constexpr float kBobs = 0.5f;             // units
constexpr float kWave = 2.6f;             // radians a second

class Homecoming : public Renderer {
 public:
  std::vector<std::string> words;
  int count = 60;
  float flown = 0;              // seconds since the first one has left
  float lasts = 4, leaves = 3;  // seconds that each is seen; within which all have left
  vec2 middle{0};               // half the place that they come from
  Range speed{5, 16}, size{1, 2.4f};
  float grows = 0.5f;  // by so much each second: they come closer
  vec2 wind{0};        // units a second, each second
  Color color;

  void Create() override {
    font_ = Load<Font>("vollkorn-bold");
    std::minstd_rand random(7);
    auto any = [&random](float least, float most) {
      return std::uniform_real_distribution<float>(least, most)(random);
    };
    for (int i = 0; i < count && !words.empty(); ++i) {
      float angle = kGoldenAngle * static_cast<float>(i) + any(-0.2f, 0.2f);  // so they spread
      float late = leaves * static_cast<float>(i) / static_cast<float>(count);
      const std::string& text = words[static_cast<size_t>(i) % words.size()];
      flock_.push_back({text, middle * vec2(any(-1, 1), any(-1, 1)),
                        vec2(std::cos(angle), std::sin(angle)) * any(speed.least, speed.most), late,
                        any(size.least, size.most), any(-0.2f, 0.2f), font_->Width(text, 1)});
      Word& word = flock_.back();
      word.near = Lerp(kFar, 1, (word.size - size.least) / (size.most - size.least));
    }
  }

  Bounds bounds() const override {
    vec2 place = transform().position(), reach(flown > 0 ? 120 : 0);
    return {place - reach, place + reach};
  }

  void Draw(Batch& batch) override {
    if (flown <= 0) return;
    Axes axes(transform().pose());
    for (const Word& word : flock_) {
      float time = flown - word.late;
      if (time <= 0 || time >= lasts) continue;
      vec2 place = word.from + word.way * time + wind * (time * time / 2) +
                   vec2(0, kBobs * std::sin(time * kWave + word.late * 9));
      Color shade = color;
      shade.a *= std::min({time / kAppears, lasts - time, 1.0f}) * word.near;
      float size = word.size * (1 + grows * time);
      vec2 right = Rotate({1, 0}, glm::degrees(word.lean)), up{-right.y, right.x};
      float pixel = size / kPixels;
      for (const Font::Glyph& glyph : font_->Set(word.text, kPixels)) {
        if (!glyph.patch.page) continue;
        vec2 pen = glyph.box.center() * pixel + vec2((glyph.pen - word.width / 2) * size, 0);
        vec2 half = glyph.box.size() * 0.5f * pixel;
        batch.Quad(glyph.patch, axes.At(place + right * pen.x + up * pen.y),
                   axes.Turn(right * half.x), axes.Turn(up * half.y), shade);
      }
    }
  }

 private:
  struct Word {
    std::string text;
    vec2 from, way;
    float late, size, lean, width;
    float near = 1;  // the small ones are paler
  };

  Loaded<Font> font_;
  std::vector<Word> flock_;

  BOOST_DESCRIBE_CLASS(Homecoming, (Renderer),
                       (words, count, flown, lasts, leaves, middle, speed, size, grows, wind,
                        color),
                       (), ())
};

COMPONENTS(Homecoming);
const Limits<Homecoming> limits{{"count", 0, 2000}};

}  // namespace
