// A drain swallows the rain while its word stands. It rains from the moment a drain is there.
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/world/assets.h"

namespace {

constexpr float kStopsAfter = 0.3f, kReturnsAfter = 0.7f;  // seconds
constexpr float kFadesOut = 0.3f, kFadesIn = 0.2f;         // volume a second

// How the rain over a drain gets louder and softer.
class RainVolume : public Component {
 public:
  Routine Turn(bool up) {
    co_await Seconds(up ? kReturnsAfter : kStopsAfter);
    speed_ = up ? kFadesIn : -kFadesOut;
  }
  void Frame() override {
    Ref<AudioSource> rain = object().Get<AudioSource>();
    if (!rain || speed_ == 0 || AudioMixer::staticRainAudio.empty()) return;
    rain->volume = std::clamp(rain->volume + speed_ * Time::delta(), 0.0f,
                              AudioMixer::staticRainAudio[0].volume);
  }

 private:
  float speed_ = 0;

  BOOST_DESCRIBE_CLASS(RainVolume, (Component), (), (), ())
};
COMPONENTS(RainVolume);

void LetItRain(Assets& drain) {
  World::raining = true;
  drain.object().Add<RainVolume>();
}

void Swallow(Assets& drain, bool on, const std::string&) {
  drain.SetFlag("activate", on);
  RainVolume& volume = *drain.object().Get<RainVolume>();
  volume.Run(volume.Turn(!on));
  World::raining = !on;
}

const Register<ThingKind> kind{{"drain", {.act = Swallow, .begin = LetItRain, .flag = "activate"}}};

}  // namespace
