#include "engine/object/object.h"
#include "game/sound/audio_mixer.h"

namespace {

// Lets an object sound from the beginning, by its kind, and when its clips ask for it.
class SoundEvents : public Component {
 public:
  std::string assetType;

  void PlaySound(int sound) {  // of a drain: an entry of the mixer's rain
    if (assetType == "drain") AudioMixer::Play(sources_.at(1), AudioMixer::staticRainAudio, sound);
  }
  void StopSound(int sourceIndex) { sources_.at(sourceIndex)->Stop(); }

  void Start() override {
    sources_ = object().GetAll<AudioSource>();
    if (assetType == "bomber_ambient")
      AudioMixer::Play(sources_.at(0), AudioMixer::staticEnvironmentAudio, "bomber",
                       {.loop = true});
    if (assetType == "drain")
      AudioMixer::Play(sources_.at(0), AudioMixer::staticRainAudio, "rain", {.loop = true});
  }

 private:
  std::vector<Ref<AudioSource>> sources_;

  BOOST_DESCRIBE_CLASS(SoundEvents, (Component), (assetType, PlaySound, StopSound), (), ())
};

COMPONENTS(SoundEvents);

}  // namespace
