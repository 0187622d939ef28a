/*
 * Holds the deaths that many dangers share, and finds the one that belongs to an object. A death
 * gets there in two ways: through a Danger component, whose data spells it out or names a
 * registered one, or through a tag that is itself such a name. Of brings both together. Some
 * shared deaths are built from another, so their order here matters.
 */
#include "game/environment/danger.h"

#include <algorithm>

#include "engine/animation/controller.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/play/hud.h"
#include "game/sound/audio_mixer.h"

COMPONENTS(Danger);

namespace {

const Death kPierced{.animation = "spikes_death",
                     .sound = "pierced",
                     .body = Death::Freezes,
                     .arms = 0.2f,
                     .coverHelps = true,
                     .deadToo = true,
                     .letters = Death::Destroy};
const Death kPressed = [] {
  Death pressed = kPierced;
  pressed.letters = Death::Stay;
  return pressed;
}();

// Whoever dies while he is shown the board begins there anew.
const Death kLesson = [] {
  constexpr float kRetries = 2;  // seconds
  Death lesson = kPierced;
  lesson.also = [](Hero&, Object&) {
    if (Hud::Instance) Hud::Instance->CallIn(kRetries, &Hud::RetryPressed);
  };
  return lesson;
}();

// Deaths that need no more than these words. Levels know them as tags.
const Register<Death> deaths{
    {"spikes_death", kPierced},
    {"spikes_death_WS_Tutorial", kLesson},
    {"just_hero_press", kPressed},
    {"lightning_death",
     {.animation = "spikes_death",
      .sound = "struck",
      .body = Death::Freezes,
      .arms = 0.2f,
      .deadToo = true,
      .letters = Death::Destroy}},
    {"depth",  // below what is in the picture, or behind its clouds
     {.animation = "crush_death", .sound = "fallen", .unseen = true, .letters = Death::Destroy}},
    {"glas_trap_death", {.sound = "fallen", .arms = -1}},
    {"gillotine_death", {.animation = "gillotine_death", .sound = "cut", .body = Death::Rests}},
};

}  // namespace

void Read(Death& out, const Data& data) {
  // The template is asked for by its argument, as a plain call would come back to this very
  // function.
  if (!data.IsText()) return Read<Death>(out, data);
  Entered<Death> shared;
  Read(shared, data);
  // This is a copy, so a change to one danger doesn't touch the shared death. A name that isn't
  // found leaves out as it was.
  if (shared) out = *shared.operator->();
}

void Danger::Check(Proof& proof) {
  const AudioMixer::Table& sounds = AudioMixer::staticHeroDeathAudio;
  if (!death.sound.empty() && !sounds.empty())
    proof.Expect(!Named(sounds, death.sound).empty(), "death.sound",
                 Log::Join("one of ", NamesOf(sounds), ", found \"", death.sound, "\""));
  Loaded<Controller> he = Load<Controller>("hero/hero");
  if (!death.animation.empty() && he)
    proof.Expect(he->ParameterNamed(death.animation) >= 0, "death.animation",
                 "a parameter of animations/hero/hero, found \"" + death.animation + "\"");
  std::vector<Ref<Collider>> shapes = object().GetAll<Collider>();
  // One trigger among several shapes is enough, and an object without a collider passes too.
  proof.Expect(shapes.empty() || std::ranges::any_of(shapes, &Collider::trigger), "death",
               "a trigger beside it: what is solid he only stands on");
}

const Death* Danger::Of(const Object& thing) {
  // If an object has both, its component outweighs its tag. The pointer leads into the component
  // and lasts no longer than that.
  if (Ref<Danger> danger = thing.Get<Danger>()) return &danger->death;
  return Register<Death>::Find(thing.tag());
}
