#include "game/camera/moods.h"

#include <algorithm>
#include <cmath>

#include "engine/time/time.h"

COMPONENTS(Moods);

namespace {

constexpr float kBreath = 7;            // seconds, of the haze and the beams
constexpr float kDisc = 0.8f;           // the scale at which the sun is as large as "disc" says
constexpr float kDiscSets = 4;          // times as soon as the light changes, or there were two
constexpr vec2 kHaze{16, 12};           // scale of the glow around the sun
constexpr vec2 kHazeGrows{1.3f, 0.7f};  // with each breath
constexpr float kPicture = 7;           // half the height of the one that all places are meant for
constexpr Color kWhite;

// Beyond the ends as well: a colour can be farther from another one than this.
Color Mix(const Color& a, const Color& b, float t) {
  auto mix = [t](float x, float y) { return Clamp01(x + (y - x) * t); };
  return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b)};
}

SegmentMood Between(const SegmentMood& from, const SegmentMood& to, float way) {
  using namespace boost::describe;
  SegmentMood mixed = to;
  boost::mp11::mp_for_each<describe_members<SegmentMood, mod_public>>(
      [&](auto part) { mixed.*part.pointer = Lerp(from.*part.pointer, to.*part.pointer, way); });
  return mixed;
}

// What falls on ink, and brings it out a little.
Color Daylight(const SegmentMood& mood) {
  auto sum = [](float paper, float haze) { return 0.07f * paper + 0.08f * haze; };
  return {sum(mood.paper.r, mood.haze.r), sum(mood.paper.g, mood.haze.g),
          sum(mood.paper.b, mood.haze.b)};
}

// The more golden the haze, the warmer and brighter is the soil.
Color LightInGround(const SegmentMood& mood) {
  float warmth = 1 - mood.haze.b, strength = (0.27f + 0.63f * warmth) * mood.shine;
  return {strength, strength * 0.85f * std::pow(mood.haze.g, 3.0f),
          strength * 0.5f * std::pow(mood.haze.b, 2.3f)};
}

// Between 0 and 1 and back, once in each breath.
float Wave(float late) {
  return 0.5f - 0.5f * static_cast<float>(std::cos((Time::now() - late) * 2 * M_PI / kBreath));
}

}  // namespace

void Read(MoodTable& out, const Data& data) {
  if (!data.IsObject()) return data.Expect("a light for each segment, by its name");
  out.clear();
  data.ForEach([&out](std::string_view segment, const Data& mood) {
    SegmentMood& read = out.emplace_back();
    const int faults = DataSource::faults();
    Read(read, mood);
    read.segment = segment;
    if (DataSource::faults() > faults) return;
    for (const char* color : {"paper", "haze", "veil", "sun"}) {
      const Data said = mood[color];
      if (!mood.Has(color)) mood.Fail(Log::Join("lacks \"", color, "\""));
      else if (said.Text().size() > std::size("#rrggbb") - 1 || (said.IsList() && said.size() > 3))
        said.Expect("a colour without an alpha: shine, thickness and beams are fields");
    }
    for (const auto& [share, value] :
         {std::pair("shine", read.shine), {"thickness", read.thickness}, {"beams", read.beams}})
      if (value != Clamp01(value)) mood[share].Expect("a share from 0 to 1");
    for (const auto& [length, value] : {std::pair("disc", read.disc), {"fade", read.fade}})
      if (value < 0) mood[length].Expect("0 or more");
  });
}

const SegmentMood* MoodTable::For(std::string_view segment) const {
  auto mood =
      std::find_if(begin(), end(), [&](const SegmentMood& one) { return one.segment == segment; });
  return mood == end() ? nullptr : &*mood;
}

// Where no segment is played it has the first light.
void Moods::Start() {
  if (!to_ && !moods.empty()) TurnTo(moods.front());
}

void Moods::TurnTo(const SegmentMood& mood) {
  if (to_ == &mood) return;
  now = mood.segment;
  bool begins = !std::exchange(to_, &mood) || mood.fade == 0;
  from_ = now_;
  way_ = begins ? 1 : 0;
  Paint();
}

float Moods::PaperBrightness() const {
  return 0.3f * now_.paper.r + 0.59f * now_.paper.g + 0.11f * now_.paper.b;
}

void Moods::Frame() {
  if (!to_) return;
  if (way_ < 1) {
    way_ = std::min(way_ + Time::delta() / to_->fade, 1.0f);
    Paint();
  }
  Breathe();
  PlaceSun();
}

void Moods::Paint() {
  const float disc_way = to_->disc == 0 ? std::min(kDiscSets * way_, 1.0f) : way_;
  now_ = Between(from_, *to_, way_);
  now_.disc = Lerp(from_.disc, to_->disc, disc_way);
  const auto& [segment, paper, haze, shine, veil, air, vignette, sun, beams, clouds, place, disc,
               fade] = now_;
  const float fog = air * (0.3f + 0.7f * shine);

  object().Child("daylight")->Get<Light>()->color = Daylight(now_);
  object().Child("light in the ground")->Get<Light>()->color = LightInGround(now_);

  Tint("paper", paper, 1);
  Tint("sun/haze", haze, 1);
  Tint("sun/disc", sun, 1);
  object().Child("sun/disc")->transform().SetLocalScale(vec2(kDisc * disc));
  Tint("sun/storm", clouds, clouds.a);
  Tint("far veil", Mix(veil, haze, 0.4f), (1 + air) / 2);
  Tint("sun/far glow", Mix(haze, kWhite, 0.1f), std::min(1.1f * shine, 1.0f));
  Tint("fog/far", Mix(veil, haze, 0.7f), fog);
  Tint("veil", veil, air);
  Tint("sun/glow", haze, shine);
  Tint("fog/near", Mix(veil, haze, 0.5f), 0.84f * fog);
  Tint("sun/near glow", Mix(haze, paper, 0.3f), 0.5f * shine * shine);
  Tint("near veil", Mix(veil, haze, -0.4f), 0.7f * air * air);
  Tint("vignette", vignette, vignette.a);
}

// Light is never quite still.
void Moods::Breathe() {
  object().Child("sun/haze")->transform().SetLocalScale(kHaze + kHazeGrows * Wave(0));
  Tint("sun/beam", now_.haze, now_.beams * Lerp(0.27f, 0.45f, Wave(0)));
  Tint("sun/narrow beam", now_.haze, now_.beams * Lerp(0.18f, 0.45f, Wave(4)));
  Tint("sun/low beam", now_.haze, now_.beams * Lerp(0.24f, 0.4f, Wave(2)));
}

void Moods::PlaceSun() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  Transform& sun = object().Child("sun")->transform();
  const float shown = camera->size / kPicture;
  sun.SetLocalPosition(now_.place * (farSun ? shown : 1));
  if (farSun) sun.SetLocalScale(vec2(shown));
  // Its clouds reach beyond the picture, however much that shows.
  object().Child("sun/storm")->transform().SetLocalScale(vec2(shown / sun.local_scale().x));
}

void Moods::Tint(const char* part, const Color& color, float alpha) {
  object().Child(part)->Get<SpriteRenderer>()->color = {color.r, color.g, color.b, alpha};
}
