#include "game/weather/flames.h"

#include <span>

#include "engine/object/object.h"
#include "engine/time/time.h"

COMPONENTS(Flames);

namespace {

constexpr int kJoints = 12;                    // of a tongue, from its foot to its tip
constexpr float kBelly = 0.2f;                 // the height at which it is widest
constexpr float kLicks = 5.5f, kWaves = 3.2f;  // how fast it sways, and how often it bends
constexpr float kRises = 0.9f;                 // times a second

struct Leafs {
  float wide, high;
  Color color;
};
// From the outside in: red, and paper white where it is hottest.
constexpr Leafs kLeafs[] = {{1, 1, {0.663f, 0.173f, 0.075f, 1}},
                            {0.76f, 0.74f, {0.878f, 0.302f, 0.133f, 1}},
                            {0.52f, 0.47f, {1, 0.514f, 0.314f, 1}},
                            {0.3f, 0.25f, {1, 0.886f, 0.824f, 1}}};
constexpr int kLeafsBehind = 2;                 // in the second row one sees no more of them,
constexpr Color kBehind{0.72f, 0.7f, 0.7f, 1};  // and they are darker

// A number between 0 and 1 that belongs to a tongue.
float Own(int tongue, int trait) {
  float mixed =
      std::sin(static_cast<float>(tongue) * 12.9898f + static_cast<float>(trait) * 78.233f);
  return mixed * 43758.547f - std::floor(mixed * 43758.547f);
}

}  // namespace

Bounds Flames::bounds() const {
  vec2 at = transform().position(), size = abs(vec2(transform().scale()));
  vec2 reach = vec2(width / 2 + height * (0.5f + std::abs(lean)), height * 1.3f) * size;
  return {at - vec2(reach.x, size.y), at + reach};
}

void Flames::Draw(Batch& batch) {
  if (strength <= 0) return;
  corners_.clear();
  triangles_.clear();
  int count = std::max(Round(width * tongues), 1);
  for (int i = 0; i < count; ++i) Tongue(i, count, true);
  for (int i = 0; i < count; ++i) Tongue(i, count, false);
  const Pose& pose = transform().pose();
  for (Batch::Corner& corner : corners_) corner.position = pose.ToWorld(corner.position);
  batch.Triangles(nullptr, corners_.data(), static_cast<int>(corners_.size()), triangles_.data(),
                  static_cast<int>(triangles_.size()));
}

void Flames::Tongue(int number, int count, bool behind) {
  int self = 2 * number + behind;
  auto now = static_cast<float>(std::fmod(Time::now(), 1000.0));
  float place =
      (static_cast<float>(number) + (behind ? 1.0f : 0.5f)) / static_cast<float>(count) - 0.5f;
  if (place > 0.5f) return;

  // It gathers slowly, and shoots up.
  float beat = now * kRises * (0.7f + 0.6f * Own(self, 1)) + Own(self, 2);
  beat -= std::floor(beat);
  float lick = 0.62f + 0.38f * std::sin(beat * 3.1416f) + 0.05f * std::sin(beat * 18.85f);
  float edge = std::sqrt(std::max(1 - 4 * place * place, 0.0f));  // lower towards both ends
  float high = height * strength * lick * (0.3f + 0.7f * edge) * (0.45f + 0.55f * Own(self, 3)) *
               (behind ? 1 : 0.66f);
  float wide = (0.55f + 0.3f * Own(self, 4)) / tongues * (0.4f + 0.6f * strength) *
               (0.55f + 0.45f * edge) * (behind ? 1.25f : 1);
  vec2 foot(place * width + (Own(self, 8) - 0.5f) * 0.6f / tongues, -0.25f * Own(self, 5) * wide);
  float bend = lean + 0.1f * std::sin(now * 1.7f + Own(self, 6) * 6.28f);
  for (const Leafs& leaf : std::span(kLeafs).first(behind ? kLeafsBehind : std::size(kLeafs)))
    Leaf(foot, wide * leaf.wide, high * leaf.high, bend, now * kLicks + Own(self, 7) * 6.28f,
         behind ? leaf.color * kBehind : leaf.color);
}

// Round at its foot, and drawn out into a tip that the air takes to and fro.
void Flames::Leaf(vec2 foot, float wide, float high, float bend, float licks, const Color& color) {
  int first = static_cast<int>(corners_.size());
  for (int i = 0; i <= kJoints; ++i) {
    float t = static_cast<float>(i) / kJoints;
    t *= 0.35f + 0.65f * t;  // closer together where it is round
    float up = (t - kBelly) / (1 - kBelly), down = 1 - t / kBelly;
    float girth =
        t < kBelly ? std::sqrt(1 - down * down) : std::pow(1 - up, 1.5f) * (1 + 1.1f * up);
    float sway = high * (bend * t * t + 0.16f * t * std::sin(kWaves * t - licks));
    vec2 middle = foot + vec2(sway, high * t);
    for (float side : {-1.0f, 1.0f})
      corners_.push_back({vec3(middle + vec2(side * wide * girth, 0), 0), {}, color});
    if (i == 0) continue;
    int corner = first + 2 * i;
    for (int c : {corner - 2, corner - 1, corner, corner - 1, corner + 1, corner})
      triangles_.push_back(c);
  }
}
