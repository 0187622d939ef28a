// The page itself burns, and all that stands on it: black where the fire has been, with the writing
// still glowing there, and a bitten edge that leans over whoever runs from it. What a shelter
// covers is spared: a round piece of the picture.
#include <array>
#include <limits>

#include "engine/resources/limits.h"
#include "engine/time/time.h"
#include "game/weather/flames.h"

namespace {

constexpr int kRows = 120;       // that it is painted in, from below to above
constexpr float kBelow = 0.3f;   // of its height lies below its foot
constexpr float kGlows = 3.2f;   // units behind its edge
constexpr float kShines = 2.6f;  // units before it
constexpr float kHot = 0.12f;    // units to both sides are white
constexpr float kEvery = 0.75f;  // units along the edge a tongue sits
constexpr Color kEmber{0.78f, 0.2f, 0.08f, 1}, kFlame{1, 0.42f, 0.2f, 1},
    kWhite{1, 0.87f, 0.78f, 1};

Color Faint(Color color, float alpha) {
  color.a *= alpha;
  return color;
}

class BurningPage : public Flames {
 public:
  float burnt = 40, tall = 30;  // so much is black behind its edge, and so high
  Loaded<Sprite> writing;       // that glows there; it repeats
  Color ash{0.055f, 0.03f, 0.02f, 1};
  Ref<Transform> shelter;  // the middle of what is spared
  float spared = 0;        // so far around it
  Ref<Transform> cut;      // where the page ends, straight: nothing burns beyond

  Bounds bounds() const override {
    vec2 foot = transform().position();
    return {foot - vec2(burnt + tall, tall), foot + vec2(tall)};
  }

  void Draw(Batch& batch) override {
    Measure();
    // What lies before the edge is lit by it; behind it there is nothing but what was written.
    Strip(batch, nullptr, 0, kShines, Faint(kFlame, 0.5f * strength), Faint(kFlame, 0));
    Strip(batch, nullptr, -burnt, 0, ash, ash);
    Strip(batch, nullptr, -kGlows, 0, Faint(kEmber, 0), Faint(kEmber, 0.4f * strength));
    if (writing) Strip(batch, writing.get(), -kGlows, 0, Faint(kEmber, 0), Faint(kEmber, strength));
    Strip(batch, nullptr, -kHot, 0, Faint(kFlame, strength), Faint(kWhite, strength));
    Strip(batch, nullptr, 0, kHot, Faint(kWhite, strength), Faint(kFlame, 0));
    int number = 0;
    float tongue = height * strength;
    for (float y = -kBelow * tall; y < (1 - kBelow) * tall; y += kEvery, ++number)
      if (float size = 0.35f + std::abs(std::sin(2.4f * static_cast<float>(number)));
          size > 0.6f && IsBurning({Edge(y), y}))
        Add({{Edge(y), y}, 0.3f * tongue * size, tongue * size, lean + 0.5f, number, false});
    Paint(batch);
  }

 private:
  // Where it has got to, at that height: bites that wander slowly upwards.
  float Edge(float y) const {
    auto now = static_cast<float>(std::fmod(Time::now(), 1000.0));
    float bites = 0.6f * std::abs(std::sin(0.8f * y - 0.5f * now + std::sin(0.31f * y))) +
                  0.35f * std::abs(std::sin(2.1f * y - 0.9f * now));
    return lean * y + 0.5f * std::sin(0.37f * y - 0.2f * now) - bites +
           0.06f * std::sin(9.1f * y - 2.3f * now);
  }

  // Once for all that is painted of it.
  void Measure() {
    vec2 foot = transform().position();
    middle_ = shelter ? vec2(shelter->position()) : foot;
    for (int i = 0; i <= kRows; ++i) {
      float y = Height(static_cast<float>(i) / kRows), up = foot.y + y - middle_.y;
      rows_[i] = {foot + vec2(Edge(y), y), std::sqrt(std::max(spared * spared - up * up, 0.0f))};
    }
  }
  // Of a row. Where a round piece is spared, a third of them follow its bend.
  float Height(float way) const {
    float lowest = -kBelow * tall, highest = lowest + tall;
    if (!Spares()) return Lerp(lowest, highest, way);
    float middle = middle_.y - transform().position().y;
    if (way < 1 / 3.0f) return Lerp(lowest, middle - spared, 3 * way);
    if (way > 2 / 3.0f) return Lerp(middle + spared, highest, 3 * way - 2);
    return middle - spared * std::cos((3 * way - 1) * glm::pi<float>());
  }

  void Strip(Batch& batch, const Sprite* picture, float from, float to, const Color& left,
             const Color& right) {
    if (!Spares()) return Strip(batch, picture, from, to, left, right, 0);
    for (int side : {-1, 1}) Strip(batch, picture, from, to, left, right, side);
  }
  // With a side, only what lies there of the shelter.
  void Strip(Batch& batch, const Sprite* picture, float from, float to, const Color& left,
             const Color& right, int side) {
    strip_.clear();
    vec2 size = picture ? picture->size() : vec2(1);
    float last = cut ? cut->position().x : std::numeric_limits<float>::max();
    for (const Row& row : rows_)
      for (float end : {from, to}) {
        vec2 place = row.edge + vec2(end, 0);
        if (side < 0) place.x = std::min(place.x, middle_.x - row.spared);
        if (side > 0) place.x = std::max(place.x, middle_.x + row.spared);
        place.x = std::min(place.x, last);
        // What is cut off takes its share of the colours along.
        Color color = Lerp(left, right, (place.x - row.edge.x - from) / (to - from));
        strip_.push_back({vec3(place, 0), place / size, color});
      }
    batch.Triangles(picture, strip_.data(), static_cast<int>(strip_.size()), Between().data(),
                    static_cast<int>(Between().size()));
  }
  bool IsBurning(vec2 spot) const {
    vec2 place = vec2(transform().position()) + spot;
    if (strength <= 0 || (cut && place.x > cut->position().x)) return false;
    return !Spares() || glm::distance(place, middle_) > spared;
  }
  bool Spares() const { return shelter && spared > 0; }
  static const std::vector<int>& Between() {  // the rows
    static const std::vector<int> triangles = [] {
      std::vector<int> all;
      for (int corner = 0; corner < 2 * kRows; corner += 2)
        for (int c : {0, 1, 2, 1, 3, 2}) all.push_back(corner + c);
      return all;
    }();
    return triangles;
  }

  struct Row {
    vec2 edge;
    float spared;  // to either side of the shelter's middle
  };
  std::array<Row, kRows + 1> rows_{};
  vec2 middle_{0};  // of what is spared
  std::vector<Batch::Corner> strip_;

  BOOST_DESCRIBE_CLASS(BurningPage, (Flames), (burnt, tall, writing, ash, shelter, spared, cut), (),
                       ())
};

COMPONENTS(BurningPage);
const Limits<BurningPage> limits{{"burnt", 0, 1000}, {"tall", 0, 1000}};

}  // namespace
