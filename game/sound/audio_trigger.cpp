/*
 * Plays the selected clip on its object's source at the first entry into the trigger, and ignores
 * later ones.
 */
#include "engine/object/object.h"
#include "engine/sound/audio_source.h"
#include "game/sound/play_audio.h"

namespace {

// Sounds once, when something comes in for the first time.
class AudioTrigger : public Component {
 public:
  enum SelectAudioClip { roar };

  SelectAudioClip audioClipSelection = roar;
  float volume = 1;

  void TriggerEnter(Collider&) override {
    // The exchange sets the flag and returns its old value, so only the first entry gets past.
    if (std::exchange(entered_, true)) return;
    // The selection is the index, so the paths must keep the order of SelectAudioClip.
    static constexpr const char* kClips[] = {"monsters/roar"};  // by selection
    myClasses::Sound::ReplaceClipAndPlayAudio(object().Get<AudioSource>(),
                                              Load<AudioClip>(kClips[audioClipSelection]), volume,
                                              false, 0, true);
  }

 private:
  bool entered_ = false;

  BOOST_DESCRIBE_NESTED_ENUM(SelectAudioClip, roar)
  BOOST_DESCRIBE_CLASS(AudioTrigger, (Component), (audioClipSelection, volume), (), ())
};

COMPONENTS(AudioTrigger);

}  // namespace
