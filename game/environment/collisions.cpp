// What happens to things that are hit.
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/project.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/sound/audio_mixer.h"
#include "game/sound/recorded_pitches.h"
#include "game/words/letter_behaviour.h"

namespace {

// Destroys an object when something of a certain kind comes in, and leaves particles in its place.
class GameObjectDestroyer : public Component {
 public:
  enum setPitchTypes { NONE, RANDOMIZE, FIXED_ARRAY };

  Ref<Object> destroyObject;
  std::vector<std::string> destroyTags;
  float delay = 0;  // seconds until it is gone

  Loaded<Template> destroyParticles;
  Ref<Transform> particlesPosition;
  bool destroyParticlesOnHerosDeath = false;
  bool playDestroyParticlesSound = false;  // theirs
  setPitchTypes setPitch = NONE;
  bool checkLastRecordedPitch = false;  // a random pitch is never the last one
  std::vector<float> pitchArray;        // taken in turn

  void Check(Proof& proof) override {
    for (const std::string& tag : destroyTags)
      proof.Expect(std::ranges::count(Project::Get().tags, tag), "destroyTags",
                   "tags of project.json, found \"" + tag + "\"");
  }

  void TriggerEnter(Collider& other) override {
    // Whoever comes in without a listed tag doesn't use up the one hit that counts. With a delay
    // the object stays for a while and may be entered again; active_ keeps a second hit from
    // leaving particles twice.
    if (!active_ || std::ranges::count(destroyTags, other.object().tag()) == 0) return;
    active_ = false;
    Destroy(destroyObject, delay);
    // The particles don't wait for the delay: if it is 2, they are there two seconds before the
    // object goes. Without particlesPosition they appear where this component is, which needn't be
    // at destroyObject.
    Ref<Object> particles =
        Instantiate(destroyParticles,
                    particlesPosition ? particlesPosition->position() : transform().position());
    if (!particles) return;
    if (destroyParticlesOnHerosDeath)
      World::destroyOnDeathAdditionalGameObjects.push_back(particles);
    if (playDestroyParticlesSound) Sound(*particles);
  }

 private:
  // Starts the clip, then sets the pitch on source 0. Pitches are looked up under the name of the
  // object that has the Audio, not that of the particles.
  void Sound(const Object& particles) const {
    Ref<Audio> audio = particles.GetBelow<Audio>();
    if (!audio) return;
    audio->Sound("break");
    Ref<AudioSource> source = audio->GetAudiosource(0);
    const std::string& name = audio->object().name();
    // An empty pitchArray leads past both branches, since the second asks for RANDOMIZE: the pitch
    // then stays as it is, and no index is asked for in an array of size 0.
    if (setPitch == FIXED_ARRAY && !pitchArray.empty())
      Audio::ApplyPitch(
          source,
          pitchArray[RecordedPitches::GetArrayIndex(name, static_cast<int>(pitchArray.size()))]);
    else if (setPitch == RANDOMIZE && source)
      audio->ApplyRandomPitch(source, checkLastRecordedPitch,
                              RecordedPitches::GetLastRecordedPitch(name), true);
  }

  bool active_ = true;

  BOOST_DESCRIBE_NESTED_ENUM(setPitchTypes, NONE, RANDOMIZE, FIXED_ARRAY)
  BOOST_DESCRIBE_CLASS(GameObjectDestroyer, (Component),
                       (destroyObject, destroyTags, delay, destroyParticles, particlesPosition,
                        destroyParticlesOnHerosDeath, playDestroyParticlesSound, setPitch,
                        checkLastRecordedPitch, pitchArray),
                       (), ())
};

// Sounds when the hero or a letter hits it, but not twice at once.
class CollisionDetectionForAudio : public Component {
 public:
  bool detectOnlyInAirCollisions = false, randomClips = false;
  std::string configString;   // which clips of its Audio
  std::string pointerString;  // or else a method of its AudioMixerPointer

  void Check(Proof& proof) override {
    Ref<Audio> audio = object().Get<Audio>();
    if (!audio) return proof.ExpectAnswer(object(), pointerString, "pointerString");
    // A text such as 3-5 counts as numbers because of its hyphen and isn't looked up among the
    // clips; a name with a hyphen passes in the same way.
    bool counts = configString.find('-') != configString.npos;  // by numbers
    proof.Expect(counts || IndexOf(audio->audioClips, configString) >= 0, "configString",
                 Log::Join("one of its sounds: ", NamesOf(audio->audioClips), "; found \"",
                           configString, "\""));
  }

  // Whether the other one stands on the ground is asked differently for hero and letter. A letter
  // without LetterBehaviour, or a hero that World doesn't know, counts as in the air.
  void ContactBegin(const Contact& contact) override {
    const Object& other = contact.other.object();
    bool grounded = false;
    if (other.tag() == "Player") {
      grounded = World::myHeroController && World::myHeroController->heroIsgrounded;
    } else if (other.tag() == World::letterTag) {
      Ref<LetterBehaviour> letter = other.Get<LetterBehaviour>();
      grounded = letter && letter->letterIsGrounded;
    } else {
      return;
    }
    // Both reasons to be silent come before the new time is set, so a hit that makes no sound
    // doesn't lengthen the silence. After a sound at 10.0 a hit at 10.3 is dropped, and one at
    // 10.5 may sound again.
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

// Stops the body both ways: held, it doesn't drift on; let go, it starts from rest and not with
// the speed it had before.
void Hold(Body& body, bool kinematic) {
  body.kinematic = kinematic;
  body.velocity = vec2(0);
  body.spin = 0;
}

// Below a body that stays where it lands.
class CollisionEvents : public Component {
 public:
  bool makeKinematic = false;
  float waitForMakeKinematic = 0;  // seconds; 0: the usual time

  void MakeKinematik() {
    if (body_) Hold(*body_, true);
  }

  // The body belongs to the parent, while the layer is set on this object itself. Without a parent
  // body_ stays empty, and MakeKinematik then does nothing.
  void Create() override {
    if (object().parent()) body_ = object().parent()->Get<Body>();
    object().SetLayer(World::fallen_letter);
    if (waitForMakeKinematic == 0) waitForMakeKinematic = kUsualWait;
  }
  void ContactBegin(const Contact& contact) override {
    const Object& other = contact.other.object();
    if (!makeKinematic || other.tag() == "Player") return;
    // What it lands on may be built the same way, with the body one level up. Once that body is
    // kinematic it serves as ground: a first piece lands, is held 0.2 seconds later, and a second
    // that then lands on it is held too.
    Ref<Body> holder = other.parent() ? other.parent()->Get<Body>() : nullptr;
    if (other.tag() == "ground" || (holder && holder->kinematic))
      CallIn(waitForMakeKinematic, &CollisionEvents::MakeKinematik);
  }

 private:
  static constexpr float kUsualWait = 0.2f;

  Ref<Body> body_;

  BOOST_DESCRIBE_CLASS(CollisionEvents, (Component),
                       (makeKinematic, waitForMakeKinematic, MakeKinematik), (), ())
};

// Lets clips hold bodies and let them go.
class AnimationPhysicsEvent : public Component {
 public:
  bool m_OnlyFirst = true;  // its own, or the first below it

  void RigidToKinematic() { HoldAll(true); }
  void RigidToDynamic() { HoldAll(false); }

  // Gathers the bodies once, so those added below it later aren't held or let go. If none is found
  // the list stays empty, and both events do nothing.
  void Create() override {
    if (!m_OnlyFirst) bodies_ = object().GetAllBelow<Body>();
    else if (Ref<Body> first = object().GetBelow<Body>()) bodies_ = {first};
  }

 private:
  void HoldAll(bool kinematic) {
    for (const Ref<Body>& body : bodies_)
      if (body) Hold(*body, kinematic);
  }

  std::vector<Ref<Body>> bodies_;

  BOOST_DESCRIBE_CLASS(AnimationPhysicsEvent, (Component),
                       (m_OnlyFirst, RigidToKinematic, RigidToDynamic), (), ())
};

COMPONENTS(GameObjectDestroyer, CollisionDetectionForAudio, CollisionEvents, AnimationPhysicsEvent);

}  // namespace
