/*
 * Wakes the named things of a segment when the player enters the trigger. TriggerEnter leads to
 * Activate, which marks the trigger as used and calls the virtual Wake; Wake first has the things
 * prepared by CheckAssetType and then sends them "Activate". The kinds in the table say what
 * preparing takes and whether an answer is expected. The generic variant calls Activate from Start
 * and sets off animators instead.
 */
#include "game/world/activation_triggers.h"

#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/sound/audio_source.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/letter_links.h"
#include "game/world/world_triggers.h"

COMPONENTS(ActivationTrigger, ActivationTrigger_Multiple_Generic);

namespace {
// ---- how trumpets throw him back
constexpr float kTrumpetPush = -4;  // units a second
constexpr float kTrumpetAcceleration = 1;

// ---- three pillars don't sound alike
constexpr float kPillarPitch = 0.9f;
constexpr float kNextPitch = 0.1f;  // each higher than the one before

using Things = std::vector<Ref<Object>>;

void LetTurn(const Things& letters) {
  for (const Ref<Object>& letter : letters)
    if (Ref<LetterChilds> halves = letter->Get<LetterChilds>())
      halves->masterLetter->object().Get<Body>()->fixedAngle = false;
}

// The pitch follows the place in the list, 0.9, 1.0, 1.1, and rises past a pillar without a voice
// too.
void Tune(const Things& pillars) {
  float pitch = kPillarPitch;
  for (const Ref<Object>& pillar : pillars) {
    if (Ref<AudioSource> voice = pillar->GetBelow<AudioSource>()) voice->pitch = pitch;
    pitch += kNextPitch;
  }
}

void Blow(const Things& trumpets) {
  if (!World::myHeroController) return;
  for (const Ref<Object>& trumpet : trumpets) trumpet->Send("PlayPropagandaMusic");
  World::myHeroController->KnockBack(kTrumpetPush, kTrumpetAcceleration);
}

// With answers = false a thing that doesn't take "Activate" is not reported, as tell has done the
// work; Wake sends it all the same.
const Register<SleeperKind> kinds{
    {"Simple", {}},
    {"Doom", {}},
    {"Crush", {}},
    {"HeroCinematics", {}},
    {"UseMachine", {}},
    {"LetterTeleporter", {}},
    {"Gorge", {}},
    {"SpawnMonster", {}},
    {"Multiple_Generic", {}},
    {"Letter_O", {.tell = LetTurn, .answers = false}},
    {"Propaganda", {.tell = Blow, .answers = false}},
    {"Three_Collapsing_Pillars", {.tell = Tune}},
};

}  // namespace

// Wake tells them once more later, so Configure and tell must bear being called twice.
void ActivationTrigger::Start() {
  if (justConfiguration) CheckAssetType();
}

void ActivationTrigger::TriggerEnter(Collider& other) {
  if (triggerActivated || other.object().tag() != "Player") return;
  Activate();
  if (musicVolumeDown) Menu::MusicVolumeUp(false, Menu::normalFadeSpeed);
}

// The guard against a second time sits in TriggerEnter; a direct call wakes the things again.
void ActivationTrigger::Activate() {
  triggerActivated = true;
  object().SetTag("Untagged");
  Wake();
  Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
  if (SegmentThing* me = segment ? segment->Thing(object()) : nullptr;
      me && avtiveActivationTrigger)
    me->prefab = avtiveActivationTrigger;
}

void ActivationTrigger::Wake() {
  bool told = CheckAssetType();
  for (const Ref<Object>& thing : Things())
    if (!thing->SendToAny("Activate") && !told) thing->Answered("Activate", false);
}

// Goes through the names itself and not through Things, which drops what it can't find and is
// empty while TESTING.
void ActivationTrigger::Check(Proof& proof) {
  proof.Expect(!activationObjects.empty(), "activationObjects", "the names of things to wake");
  bool told = !assetType->answers || object().Get<ActivationConfiguration>();
  for (const ThingRef& sleeper : activationObjects) {
    Ref<Object> thing = sleeper.In(*this);
    if (proof.Expect(bool(thing), "activationObjects",
                     "the names of things, found \"" + sleeper.name() + "\"") &&
        !told)
      proof.ExpectAnswer(thing, "Activate", "activationObjects");
  }
}

std::vector<Ref<Object>> ActivationTrigger::Things() const {
  std::vector<Ref<Object>> things;
  if (TESTING) return things;
  for (const ThingRef& sleeper : activationObjects)
    if (Ref<Object> thing = sleeper.In(*this)) things.push_back(thing);
  return things;
}

bool ActivationTrigger::CheckAssetType() {
  std::vector<Ref<Object>> things = Things();
  auto configurations = object().GetAll<ActivationConfiguration>();
  for (const Ref<ActivationConfiguration>& more : configurations) more->Configure(things);
  if (assetType->tell) assetType->tell(things);
  return !assetType->answers || !configurations.empty();
}

// ---- from the start

void ActivationTrigger_Multiple_Generic::Check(Proof& proof) {
  for (const Ref<Object>& thing : Things())
    proof.ExpectParameter(thing->GetBelow<Animator>(Include::Everything), "activate",
                          "activationObjects");
}

// CheckAssetType isn't called here, so neither assetType nor a configuration beside the trigger
// has a say.
void ActivationTrigger_Multiple_Generic::Wake() {
  std::vector<Ref<Object>> things = Things();
  for (size_t i = 0; i < things.size(); ++i) {
    Ref<Animator> animator = things[i]->GetBelow<Animator>();
    if (!animator) continue;
    // Both lists may be shorter than the things: without an entry the speed stays as it is and the
    // offset is 0. Offsets [0, 2] start the first at once and the second after 2 seconds.
    if (i < animatorSpeeds.size()) animator->speed = animatorSpeeds[i];
    float offset = i < activationOffsets.size() ? std::max(activationOffsets[i], 0.0f) : 0;
    Run(ActivateAssetInSeconds(offset, animator));
  }
}

// Static, with its own copy of the Ref: the animator may be gone once the seconds are over, hence
// the check after them.
Routine ActivationTrigger_Multiple_Generic::ActivateAssetInSeconds(float seconds,
                                                                   Ref<Animator> animator) {
  co_await Seconds(seconds);
  if (animator) animator->SetTrigger("activate");
}
