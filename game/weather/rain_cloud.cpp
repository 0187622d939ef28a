// A cloud that brings rain. First it rises from where it was made, or glides to the place that is
// marked for it; then the rain is the thinner, the farther he walks away.
#include "engine/object/object.h"
#include "engine/resources/template.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/foundation/formulas.h"
#include "game/play/world.h"
#include "game/weather/rain.h"

using MyFormulas::MyMath::HorizontalDistance;
using MyFormulas::MyMath::MinMaxInterpolation;

namespace {

constexpr float kRainsAfter = 1;     // seconds
constexpr float kMovesAfter = 1.2f;  // seconds
constexpr float kStrokes = 500;      // that begin to fall in a second
constexpr float kFull = 15;          // units to the side of it all of them do,
constexpr float kThins = 50;         // and so many farther on none
constexpr float kAhead = 15;         // units that he counts as farther to the right
constexpr float kHeight = 7;         // units that it rises, and then a little more slowly
constexpr float kMaxSpeed = 10;      // units a second, meanwhile
constexpr float kAcceleration = 5;   // units a second, in each
constexpr float kThere = 0.01f;      // units from its place

class RainCloud : public Component {
 public:
  Loaded<Template> fullScreenRainPrefab;  // holds the `Rain` that it lets fall
  Loaded<Template> groundRainDrops;
  Ref<Object> falls;  // tagged "rain": what it meets gets wet, and fires go out

  void Create() override {
    rainfall_ = Instantiate(fullScreenRainPrefab, transform().position());
    if (rainfall_) {
      World::additionalGameObjects.push_back(rainfall_);
      rain_ = rainfall_->GetAllBelow<Rain>(Include::Everything);
      voice_ = rainfall_->Get<AudioSource>();
      if (voice_) loudness_ = std::exchange(voice_->volume, 0);
    }
    for (const Ref<Rain>& rain : rain_) rain->masked = rain->count;
    if (falls) falls->SetActive(false);
    if (Ref<Object> place = FindTagged("rain_cloud_position")) place_ = place->transform();
    CallIn(kRainsAfter, &RainCloud::InitiateFullScreenRain);
    CallIn(kMovesAfter, &RainCloud::StartMoveCloud);
  }

  void Destroyed() override {  // without a cloud there is no rain
    if (rainfall_) Destroy(rainfall_);
  }

  void StartMoveCloud() {
    moves_ = true;
    start_ = transform().position();
  }
  void InitiateFullScreenRain() {
    begins_ = true;
    if (falls) falls->SetActive(true);
  }
  void InstantiateGroundRainDrops() {
    Ref<Object> ground = FindTagged("ground_rain_drops");
    Ref<Object> drops =
        ground ? Instantiate(groundRainDrops, ground->transform().position()) : nullptr;
    if (!drops) return;
    World::additionalGameObjects.push_back(drops);
    World::GiveToSegment(*drops);
  }

  void Frame() override {
    if (moves_) place_ ? Glide() : Rise();
    if (begins_) Begin();
    else if (rains_ && World::hero) FollowHero();
  }

 private:
  // ---- how strongly it rains
  void Begin() {
    bool all = true;
    for (const Ref<Rain>& rain : rain_) {
      if (!rain) continue;
      rain->masked = std::max(static_cast<int>(rain->masked - kStrokes * Time::delta()), 0);
      all &= rain->masked == 0;
    }
    Sound();
    rains_ = all;
    begins_ = !all;
  }
  void FollowHero() {
    float distance = HorizontalDistance(World::hero->transform().position().x + kAhead,
                                        transform().position().x);
    float gone = Clamp01(MinMaxInterpolation(kFull, kFull + kThins, 0, 1, distance));
    for (const Ref<Rain>& rain : rain_)
      if (rain) rain->masked = static_cast<int>(rain->count * gone);
    Sound();
  }
  void Sound() {
    if (!voice_ || rain_.empty() || !rain_[0] || rain_[0]->count == 0) return;
    voice_->volume = loudness_ * (1 - static_cast<float>(rain_[0]->masked) / rain_[0]->count);
  }

  // ---- where it goes
  void Glide() {  // ever faster, above all to the side
    glide_.y += Time::delta();
    glide_.x += Time::delta() * glide_.y;
    vec3 at = transform().position(), goal = place_->position();
    at.x = Lerp(at.x, goal.x, glide_.x * Time::delta());
    at.y = Lerp(at.y, goal.y, glide_.y * Time::delta());
    moves_ = std::abs(goal.x - at.x) >= kThere;
    transform().SetPosition(moves_ ? at : goal);
    if (!moves_) place_->object().SetTag("Untagged");  // the next cloud rises
  }
  void Rise() {
    bool high = transform().position().y - start_.y >= kHeight;
    speed_ += (high ? -kAcceleration : kAcceleration) * Time::delta();
    speed_ = std::min(speed_, kMaxSpeed);
    moves_ = speed_ >= 0;
    if (moves_) transform().Translate({0, speed_ * Time::delta()});
  }

  Ref<Object> rainfall_;
  std::vector<Ref<Rain>> rain_;  // its sheets
  Ref<AudioSource> voice_;
  float loudness_ = 0;
  bool moves_ = false, begins_ = false, rains_ = false;
  vec3 start_{0};
  Ref<Transform> place_;
  vec2 glide_{0};
  float speed_ = 0;

  BOOST_DESCRIBE_CLASS(RainCloud, (Component),
                       (fullScreenRainPrefab, groundRainDrops, falls, StartMoveCloud,
                        InitiateFullScreenRain, InstantiateGroundRainDrops),
                       (), ())
};

COMPONENTS(RainCloud);

}  // namespace
