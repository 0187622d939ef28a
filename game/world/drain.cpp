// A drain swallows the rain for as long as a word or a lever holds it open. It rains from the
// moment a drain is there.
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/world/assets.h"

namespace {

constexpr float kStopsAfter = 0.3f;    // seconds
constexpr float kFadesOut = 0.3f;      // volume a second
constexpr float kReturnsAfter = 0.7f;  // seconds
constexpr float kFadesIn = 0.2f;       // volume a second

// How the rain over a drain gets louder and softer, and who holds it open.
class DrainedRain : public Component {
 public:
  Routine Turn(bool up) {
    co_await Seconds(up ? kReturnsAfter : kStopsAfter);
    speed_ = up ? kFadesIn : -kFadesOut;
  }
  // Says whether anybody still holds the drain open.
  bool Hold(bool on) { return (holders_ = std::max(holders_ + (on ? 1 : -1), 0)) > 0; }
  void Frame() override {
    Ref<AudioSource> rain = object().Get<AudioSource>();
    if (!rain || speed_ == 0 || AudioMixer::staticRainAudio.empty()) return;
    rain->volume = std::clamp(rain->volume + speed_ * Time::delta(), 0.0f,
                              AudioMixer::staticRainAudio[0].volume);
  }

 private:
  float speed_ = 0;
  int holders_ = 0;

  BOOST_DESCRIBE_CLASS(DrainedRain, (Component), (), (), ())
};
COMPONENTS(DrainedRain);

void LetItRain(Assets& drain) {
  World::raining = true;
  drain.object().Add<DrainedRain>();
}

void Swallow(Assets& drain, bool on, const std::string&) {
  DrainedRain& rain = *drain.object().Get<DrainedRain>();
  bool open = rain.Hold(on);
  drain.SetFlag("activate", open);
  rain.Run(rain.Turn(!open));
  World::raining = !open;
}

const Register<ThingKind> kind{{"drain", {.act = Swallow, .begin = LetItRain, .flag = "activate"}}};

}  // namespace
