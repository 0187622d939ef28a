// A wall on which something was written, over and over, until it became dark. One hardly sees that
// it is writing; where a lamp comes by it can be read:
//
//   {"WrittenWall": {"text": "somebody said\na kind word", "width": 80, "size": 0.6}}
#include "engine/graphics/batch.h"
#include "engine/graphics/font.h"
#include "engine/graphics/renderer.h"
#include "engine/object/object.h"
#include "engine/resources/limits.h"
#include "engine/resources/proof.h"
#include "game/foundation/text_tools.h"

namespace {

constexpr float kLine = 1.3f;      // of a letter's size
constexpr float kShines = 4;       // how soon a weak lamp is enough
constexpr float kReaches = 0.76f;  // of a lamp's range: as far as its rim,
constexpr float kRim = 0.92f;      // where that of a golden word is written,
constexpr float kClear = 0.13f;    // and wants so much to each side for itself

class WrittenWall : public Renderer {
 public:
  std::string text;  // with line feeds; stands about its own middle
  Loaded<Font> font;
  float width = 0;    // of the wall, to the right: the text stands there again and again
  float size = 0.6f;  // of the letters
  bool rims = false;  // what shines there are golden words: where theirs are written, this is not
  Color dark{0.42f, 0.3f, 0.15f, 0.2f}, lit{1, 0.9f, 0.66f, 1};

  void Create() override {
    if (!font) font = Load<Font>("vollkorn-bold");
    std::vector<std::string_view> lines = Split(text, "\n");
    float line = kLine * size, top = line * static_cast<float>(lines.size() - 1) / 2;
    for (size_t i = 0; i < lines.size(); ++i) {
      float wide = font->Width(lines[i], size);
      lines_.push_back({std::string(lines[i]), {-wide / 2, top - line * static_cast<float>(i)}});
      widest_ = std::max(widest_, wide);
    }
  }

  Bounds bounds() const override {
    vec2 from(transform().position()), half(widest_ / 2, kLine * size * lines_.size() / 2 + size);
    return {from - half, from + half + vec2(width, 0)};
  }

  void Draw(Batch& batch) override {
    int pixels = Font::PixelsFor(size * batch.sharpness());
    for (float x = 0; x <= width; x += widest_ + size) {
      vec2 middle = vec2(transform().position()) + vec2(x, 0);
      if (!IsSeen(batch.view().matrix, middle)) continue;
      for (const Line& line : lines_)
        if (IsRead(batch.view(), middle + line.at)) Write(batch, line, middle + line.at, pixels);
    }
  }

  void Check(Proof& proof) override {
    proof.Expect(!text.empty(), "text", "what was written there");
  }

 private:
  struct Line {
    std::string text;
    vec2 at;
  };

  bool IsSeen(const glm::mat4& view, vec2 middle) const {
    return std::abs((view * glm::vec4(middle, 0, 1)).x) < 1 + widest_ / 2 * std::abs(view[0][0]);
  }

  // What only a lamp brings out needn't be written where there is none.
  bool IsRead(const Batch::View& view, vec2 pen) const {
    for (int i = 0; i < view.lamps && dark.a <= 0; ++i) {
      const Batch::Lamp& lamp = view.lamp[i];
      vec2 nearest{std::clamp(lamp.position.x, pen.x, pen.x + widest_), pen.y};
      if (glm::distance(lamp.position, nearest) < kReaches * lamp.range + size) return true;
    }
    return dark.a > 0;
  }

  void Write(Batch& batch, const Line& line, vec2 pen, int pixels) const {
    float unit = size / static_cast<float>(pixels);
    for (const Font::Glyph& glyph : font->Set(line.text, pixels)) {
      if (!glyph.patch.page) continue;
      vec2 place = pen + vec2(glyph.pen * size, 0) + glyph.box.center() * unit;
      Color color = Lerp(dark, lit, Light(batch.view(), place));
      if (rims) color.a *= BesideRims(batch.view(), place);
      if (color.a <= 0) continue;
      vec2 half = glyph.box.size() * unit / 2.0f;
      batch.Quad(glyph.patch, vec3(place, 0), {half.x, 0}, {0, half.y}, color);
    }
  }

  static float Light(const Batch::View& view, vec2 place) {
    float light = 0;
    for (int i = 0; i < view.lamps; ++i) {
      const Batch::Lamp& lamp = view.lamp[i];
      vec2 away = (lamp.position - place) / (kReaches * lamp.range);
      float far = glm::dot(away, away);  // squared
      if (far < 1) light += std::min(1.0f, kShines * lamp.color.r) * (1 - far * far);
    }
    return Clamp01(light);
  }

  // One can't read both.
  static float BesideRims(const Batch::View& view, vec2 place) {
    float beside = 1;
    for (int i = 0; i < view.lamps; ++i) {
      const Batch::Lamp& lamp = view.lamp[i];
      float far = glm::distance(lamp.position, place) / (kReaches * lamp.range);
      float crosses = Clamp01(2 - 2 * std::abs(far - kRim) / kClear);
      beside *= 1 - crosses * std::min(1.0f, kShines * lamp.color.r);
    }
    return beside;
  }

  std::vector<Line> lines_;
  float widest_ = 0;

  BOOST_DESCRIBE_CLASS(WrittenWall, (Renderer), (text, font, width, size, rims, dark, lit), (), ())
};

COMPONENTS(WrittenWall);
const Limits<WrittenWall> limits{{"width", 0, 1000}, {"size", 0.05, 100}};

}  // namespace
