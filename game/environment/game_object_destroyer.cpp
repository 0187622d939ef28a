/*
 * Makes things vanish when something enters a trigger, in two ways. One waits for a listed tag,
 * removes a chosen object after a delay and leaves particles, if wanted with a sound and a pitch
 * of their own; it works once and is then spent. The other hooks itself to the 3D box beside it
 * when it starts, and from then on destroys whatever enters, whatever its tag.
 */
#include "engine/physics/body_3d.h"
#include "engine/physics/collider.h"
#include "engine/resources/project.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/sound/recorded_pitches.h"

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
    // The tag is asked before active_ is cleared, so strangers passing through leave it ready. The
    // flag is needed because this trigger may still be there during the delay, and a further entry
    // would bring another set of particles.
    if (!active_ || std::ranges::count(destroyTags, other.object().tag()) == 0) return;
    active_ = false;
    Destroy(destroyObject, delay);
    Ref<Object> particles =
        Instantiate(destroyParticles,
                    particlesPosition ? particlesPosition->position() : transform().position());
    if (!particles) return;
    if (destroyParticlesOnHerosDeath)
      World::destroyOnDeathAdditionalGameObjects.push_back(particles);
    if (playDestroyParticlesSound) Sound(*particles);
  }

 private:
  // The clip begins before its pitch is set. Both kinds of pitch go by the name of the object that
  // has the Audio, which may be a child of the particles.
  void Sound(const Object& particles) const {
    Ref<Audio> audio = particles.GetBelow<Audio>();
    if (!audio) return;
    audio->Sound("break");
    Ref<AudioSource> source = audio->GetAudiosource(0);
    const std::string& name = audio->object().name();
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

// Destroys whatever comes into its box, among the things with depth.
class DestroyObjectOnTrigger : public Component {
 public:
  // The box must be there by now, which Check demands. From here on it calls Take for what enters.
  void Start() override {
    object().Get<BoxCollider3D>()->entered.Add(this, &DestroyObjectOnTrigger::Take);
  }
  void Check(Proof& proof) override {
    proof.Expect(bool(object().Get<BoxCollider3D>()), "enabled", "a BoxCollider3D beside it");
  }

 private:
  void Take(BoxCollider3D& other) { Destroy(other.object()); }

  BOOST_DESCRIBE_CLASS(DestroyObjectOnTrigger, (Component), (), (), ())
};

COMPONENTS(GameObjectDestroyer, DestroyObjectOnTrigger);

}  // namespace
