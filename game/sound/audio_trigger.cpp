#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "game/sound/sound_tools.h"

namespace {

// Sounds when somebody comes by for the first time, from wherever its source is: what waits further
// on is heard before it is seen.
class AudioTrigger : public Component {
 public:
  void TriggerEnter(Collider&) override {
    if (std::exchange(entered_, true)) return;
    Ref<AudioSource> source = object().Get<AudioSource>();
    myClasses::Sound::PlayAudio(source, source->volume);
  }
  void Check(Proof& proof) override {
    Ref<AudioSource> source = object().Get<AudioSource>();
    proof.Expect(source && source->clip, "AudioSource", "a sound beside it");
  }

 private:
  bool entered_ = false;

  BOOST_DESCRIBE_CLASS(AudioTrigger, (Component), (), (), ())
};

COMPONENTS(AudioTrigger);

}  // namespace
