/*
 * Answers a touch by the hero or a letter with a sound, in one of two ways. An Audio on the same
 * object plays what configString says; without one, pointerString is sent to the object, provided
 * it has an AudioMixerPointer. Check tests only the text that belongs to the way in use.
 */
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter_behaviour.h"

namespace {

// Sounds when the hero or a letter hits it, but not twice at once.
class CollisionDetectionForAudio : public Component {
 public:
  bool detectOnlyInAirCollisions = false, randomClips = false;
  std::string configString;   // which clips of its Audio
  std::string pointerString;  // or else a method of its AudioMixerPointer

  void Check(Proof& proof) override {
    Ref<Audio> audio = object().Get<Audio>();
    if (!audio) return proof.ExpectAnswer(object(), pointerString, "pointerString");
    // Any text with a '-' passes here; any other has to name one of the clips.
    bool counts = configString.find('-') != configString.npos;  // by numbers
    proof.Expect(counts || IndexOf(audio->audioClips, configString) >= 0, "configString",
                 Log::Join("one of its sounds: ", NamesOf(audio->audioClips), "; found \"",
                           configString, "\""));
  }

  void ContactBegin(const Contact& contact) override {
    const Object& other = contact.other.object();
    bool grounded = false;
    if (other.tag() == "Player") {
      // Without a controller he counts as being in the air, so the sound isn't held back.
      grounded = World::myHeroController && World::myHeroController->heroIsgrounded;
    } else if (other.tag() == World::letterTag) {
      Ref<LetterBehaviour> letter = other.Get<LetterBehaviour>();
      grounded = letter && letter->letterIsGrounded;
    } else {
      return;
    }
    // A touch that is turned away doesn't prolong the silence: after a sound at 10.0, one at 10.3
    // is mute and one at 10.5 sounds. Hero and letters share this time.
    if (Time::now() < quiet_until_ || (detectOnlyInAirCollisions && grounded)) return;
    quiet_until_ = Time::now() + kBetween;
    if (Ref<Audio> audio = object().Get<Audio>()) {
      if (randomClips) audio->RandomizeAudio_Source_startIndex_endIndex(configString);
      else audio->PlayAudio_Source_Audio(configString);
    } else if (object().Get<AudioMixerPointer>()) {
      object().Send(pointerString);
    }
  }

 private:
  static constexpr float kBetween = 0.5f;  // seconds

  double quiet_until_ = 0;

  BOOST_DESCRIBE_CLASS(CollisionDetectionForAudio, (Component),
                       (detectOnlyInAirCollisions, randomClips, configString, pointerString), (),
                       ())
};

COMPONENTS(CollisionDetectionForAudio);

}  // namespace
