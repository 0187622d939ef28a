// The mouth of the Maw: an oval with V's for teeth and a fire behind them. Shut it is a seam that
// glows. In the end the teeth let go, and fly: they were birds.
#include <cmath>

#include "engine/graphics/axes.h"
#include "engine/graphics/batch.h"
#include "engine/graphics/font.h"
#include "engine/graphics/renderer.h"

namespace {

constexpr int kTeeth = 22;
constexpr Color kTooth{0.106f, 0.04f, 0.027f};
constexpr int kPixels = 128;        // of a tooth's size
constexpr vec2 kShut{4.8f, 0.22f};  // half its width and height
constexpr vec2 kOpen{3.8f, 5.9f};
constexpr float kShutTooth = 0.66f;  // units long
constexpr float kOpenTooth = 2.5f;
constexpr float kWidest = 1.5f;  // units, of a tooth
constexpr float kGum = 0.2f;     // units: so deep it is in the disc

// ---- as birds, in units and seconds
constexpr float kOneByOne = 0.07f;  // from one to the next
constexpr float kFlaps = 11;        // radians
constexpr float kSpeed = 9;
constexpr float kRises = 3.4f;
constexpr float kTurnsUp = 0.7f;  // until it flies like a bird
constexpr float kBird = 0.62f;    // high
constexpr float kGone = 7;

class Jaws : public Renderer {
 public:
  float open = 0;
  float flown = 0;  // seconds since its teeth have let go
  Loaded<Sprite> fire, day;
  float morning = 0;  // how much of the day comes through

  void Create() override { font_ = Load<Font>("vollkorn-black"); }

  Bounds bounds() const override {
    vec2 middle = transform().position(), reach(flown > 0 ? 60 : 8);
    return {middle - reach, middle + reach};
  }

  void Draw(Batch& batch) override {
    Axes axes(transform().pose());
    vec2 half = Lerp(kShut, kOpen, open);
    if (morning < 1) batch.Quad(fire.get(), axes.At({}), axes.x * half.x, axes.y * half.y, Color());
    if (morning > 0)
      batch.Quad(day.get(), axes.At({}), axes.x * half.x, axes.y * half.y, {1, 1, 1, morning});
    const Font::Glyph& glyph = font_->Set("V", kPixels).front();
    if (!glyph.patch.page) return;
    for (int i = 0; i < kTeeth; ++i) DrawTooth(batch, axes, glyph.patch, half, i);
  }

 private:
  void DrawTooth(Batch& batch, const Axes& axes, const Patch& v, vec2 half, int number) const {
    float round = (static_cast<float>(number) + 0.5f) * 2 * glm::pi<float>() / kTeeth;
    vec2 side{std::cos(round), std::sin(round)}, place = half * side;
    vec2 out = glm::normalize(side / half), right{out.y, -out.x};
    float length = Lerp(kShutTooth, kOpenTooth, open);
    vec2 size = vec2(Lerp(kWidest * 0.62f, kWidest, open), length) * 0.5f;
    place += out * (kGum - size.y);
    float late = flown - static_cast<float>(number * 7 % kTeeth) * kOneByOne;
    if (late > kGone) return;
    Color color = kTooth;
    if (late > 0) {  // wings up
      float up = Clamp01(late / kTurnsUp);
      float flap = 0.72f + 0.28f * std::sin(late * kFlaps + static_cast<float>(number));
      vec2 way{1.1f * side.x, 0.1f + 0.45f * std::abs(side.y)};  // up, also from below the mouth
      place += way * (kSpeed * late * up) + vec2(0, kRises * late * up);
      out = glm::normalize(Lerp(out, vec2(0.2f * side.x, 1), up));
      right = {out.y, -out.x};
      size = Lerp(size, vec2(kWidest * flap, kBird / flap), up);
      color.a = Clamp01(kGone - late);
    }
    batch.Quad(v, axes.At(place), axes.Turn(right * size.x), axes.Turn(out * size.y), color);
  }

  Loaded<Font> font_;

  BOOST_DESCRIBE_CLASS(Jaws, (Renderer), (open, flown, fire, day, morning), (), ())
};

COMPONENTS(Jaws);

}  // namespace
