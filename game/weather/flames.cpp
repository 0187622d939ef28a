#include "game/weather/flames.h"

#include <span>

#include "engine/object/object.h"
#include "engine/resources/limits.h"
#include "engine/time/time.h"

COMPONENTS(Flames);
const Limits<Flames> limits{{"width", 0, 1000}, {"height", 0, 1000}, {"tongues", 0.05, 10}};

namespace {

constexpr int kJoints = 12;     // of a tongue, from its foot to its tip
constexpr float kBelly = 0.2f;  // the height at which it is widest
constexpr float kLicks = 5.5f;  // how fast it goes to and fro: radians a second
constexpr float kWaves = 3.2f;  // radians from its foot to its tip, which comes later
constexpr float kSway = 0.16f;  // how far its tip goes, in heights
constexpr float kBends = 0.1f;  // and all of it, slowly
constexpr float kRises = 0.9f;  // times a second

struct Leaf {
  float wide, high;
  Color color;
};
// From the outside in: red, and paper white where it is hottest.
constexpr Leaf kLeaves[] = {{1, 1, {0.663f, 0.173f, 0.075f, 1}},
                            {0.76f, 0.74f, {0.878f, 0.302f, 0.133f, 1}},
                            {0.52f, 0.47f, {1, 0.514f, 0.314f, 1}},
                            {0.3f, 0.25f, {1, 0.886f, 0.824f, 1}}};
constexpr int kLeavesBehind = 2;  // in the second row one sees no more of them,
constexpr Color kShade{0.72f, 0.7f, 0.7f, 1};

// A number between 0 and 1 that belongs to a tongue.
float Own(int tongue, int trait) {
  float mixed =
      std::sin(static_cast<float>(tongue) * 12.9898f + static_cast<float>(trait) * 78.233f);
  return mixed * 43758.547f - std::floor(mixed * 43758.547f);
}

float Now() { return static_cast<float>(std::fmod(Time::now(), 1000.0)); }

}  // namespace

Bounds Flames::bounds() const {
  vec2 at = transform().position(), size = abs(vec2(transform().scale()));
  vec2 reach = vec2(width / 2 + height * (0.5f + std::abs(lean)), height * 1.3f) * size;
  return {at - vec2(reach.x, size.y), at + reach};
}

void Flames::Draw(Batch& batch) {
  if (strength <= 0) return;
  AddRow(true);
  AddRow(false);
  Paint(batch);
}

void Flames::AddRow(bool behind) {
  int count = std::max(Round(width * tongues), 1);
  for (int i = 0; i < count - behind; ++i) {
    float place =
        (static_cast<float>(i) + (behind ? 1.0f : 0.5f)) / static_cast<float>(count) - 0.5f;
    float aside = (place - crest) / ((place < crest ? -0.5f : 0.5f) - crest);
    float edge = std::sqrt(std::max(1 - aside * aside, 0.0f));  // lower towards both ends
    int number = 2 * i + behind;
    float wide = (0.55f + 0.3f * Own(number, 1)) * (0.55f + 0.45f * edge) / tongues;
    float high = (0.45f + 0.55f * Own(number, 2)) * (0.3f + 0.7f * edge) * height * strength;
    vec2 foot((Own(number, 3) - 0.5f) * 0.6f / tongues, -0.25f * Own(number, 4) * wide);
    float thick = std::min(0.4f + 0.6f * strength, 4 * strength);
    Add({foot + vec2(place * width, 0), wide * thick * (behind ? 1.25f : 1),
         high * (behind ? 1 : 0.66f), lean, number, behind});
  }
}

void Flames::Add(const Tongue& tongue) {
  int number = tongue.number;
  // It gathers slowly, and shoots up.
  float beat = Now() * kRises * (0.7f + 0.6f * Own(number, 5)) + Own(number, 6);
  beat -= std::floor(beat);
  float high = 0.62f + 0.38f * std::sin(beat * 3.1416f) + 0.05f * std::sin(beat * 18.85f);
  float licks = Now() * kLicks + Own(number, 7) * 6.28f;
  for (const Leaf& leaf :
       std::span(kLeaves).first(tongue.behind ? kLeavesBehind : std::size(kLeaves)))
    AddLeaf(tongue, tongue.wide * leaf.wide, tongue.high * high * leaf.high, licks,
            tongue.behind ? leaf.color * kShade : leaf.color);
}

// Round at its foot, and drawn out into a tip that the air takes to and fro.
void Flames::AddLeaf(const Tongue& tongue, float wide, float high, float licks,
                     const Color& color) {
  int first = static_cast<int>(corners_.size());
  float bend = tongue.bend + kBends * std::sin(licks * 0.3f);
  for (int i = 0; i <= kJoints; ++i) {
    float t = static_cast<float>(i) / kJoints;
    t *= 0.35f + 0.65f * t;  // closer together where it is round
    float up = (t - kBelly) / (1 - kBelly), down = 1 - t / kBelly;
    float girth =
        t < kBelly ? std::sqrt(1 - down * down) : std::pow(1 - up, 1.5f) * (1 + 1.1f * up);
    float sway = bend * t * t + kSway * t * std::sin(kWaves * t - licks);
    vec2 middle = tongue.foot + vec2(sway, t) * high;
    for (float side : {-1.0f, 1.0f})
      corners_.push_back({vec3(middle + vec2(side * wide * girth, 0), 0), {}, color});
    if (i == 0) continue;
    int corner = first + 2 * i;
    for (int c : {corner - 2, corner - 1, corner, corner - 1, corner + 1, corner})
      triangles_.push_back(c);
  }
}

void Flames::Paint(Batch& batch) {
  const Pose& pose = transform().pose();
  for (Batch::Corner& corner : corners_) corner.position = pose.ToWorld(corner.position);
  batch.Triangles(nullptr, corners_.data(), static_cast<int>(corners_.size()), triangles_.data(),
                  static_cast<int>(triangles_.size()));
  corners_.clear();
  triangles_.clear();
}
