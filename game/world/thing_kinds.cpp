// Kinds of things that take a line or two. What belongs to a machine, a monster or the weather
// stands in a file of its own there.
#include "game/foundation/object_tree.h"
#include "game/play/menu.h"
#include "game/scrambler/word_scrambler.h"
#include "game/sound/audio_volumes.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"

namespace {

// At this rate a rise by 1 takes about 7 seconds: 1 / 0.142.
constexpr float kMusicReturns = 0.142f;  // volume a second
constexpr float kDoorReach = 4;          // a door takes only words that are so near

// For kinds whose words change nothing: act has no default of its own, so they name a function
// too.
void DoNothing(Assets&, bool, const std::string&) {}

// All words of the thing share this one flag, so the last one spelled or broken decides.
void ShowFlag(Assets& thing, bool on, const std::string&) { thing.SetFlag("activate", on); }
// The word itself is the flag's name: "up" sets the flag "up". Several may be on at once, and the
// animator must know each of them, which ThingKind::kWord asks for.
void ShowWord(Assets& thing, bool on, const std::string& word) { thing.SetFlag(word, on); }

void Hold(Assets& thing) { thing.SetSpeed(0); }
// Puts the first state at its starting time and then stops it there, so that the thing stands in
// that pose until its word is spelled. Without an animator or states only the speed is set.
void BeginHeld(Assets& thing) {
  if (thing.myAnimator && !thing.animationStates.empty())
    thing.myAnimator->Play(thing.animationStates[0], thing.defaultStateStartTime);
  Hold(thing);
}
// Only the speed changes: a broken word halts the clip where it is, and spelling it again goes on
// from there.
void Run(Assets& thing, bool on, const std::string&) { thing.SetSpeed(on ? 1 : 0); }
void RunWithLights(Assets& thing, bool on, const std::string&) {
  thing.SetSpeed(on ? 1 : 0);
  // Object 0 is on while the thing runs and object 1 while it stands, so one of the two is always
  // switched off.
  thing.SwitchObject(0, on);
  thing.SwitchObject(1, !on);
}
// Its clips may do it in another way for one of its words.
void RunAsItSays(Assets& thing, bool on, const std::string& word) {
  // The word's own flag is set before the speed, so the animator already knows which word it was
  // when it starts to run.
  ShowWord(thing, on, word);
  RunWithLights(thing, on, word);
}

// A passage lets the music of the last chapter in.
void LetMusicIn() {
  // Only track 2 is given true; tracks 0 and 1 get false. Without ambient audio this step is left
  // out and the music still comes.
  if (Ref<AudioVolumes> tracks = myClasses::Sound::GetAmbientAudio())
    for (int track : {0, 1, 2}) tracks->Fade(track, track == 2);
  Menu::PlayMusicDeaf();
  Menu::MusicVolumeUp(true, kMusicReturns);
}

// The flag follows the word, but the objects get true either way: breaking the word doesn't switch
// them off.
void ActSimply(Assets& thing, bool on, const std::string&) {
  thing.SetFlag("activate", on);
  for (size_t i = 0; i < thing.triggerObjects.size(); ++i) thing.SwitchObject(i, true);
}

// clang-format off
const Register<ThingKind> kinds{
  {"none", {.act = DoNothing}},
  {"empty", {.act = DoNothing}},
  {"simple", {.act = ActSimply, .flag = "activate"}},
  {"passage", {.act = [](Assets& thing, bool on, const std::string& word) {
    // The simple part answers to spelling and breaking, the music to spelling alone: a broken word
    // doesn't send it away.
    ActSimply(thing, on, word);
    if (on) LetMusicIn();
  }, .flag = "activate"}},
  {"bossfight", {.act = ShowFlag, .flag = "activate"}},
  {"wcs_as_bools", {.act = ShowWord, .flag = ThingKind::kWord, .solves_puzzle = false}},
  {"toggle", {.act = [](Assets& thing, bool, const std::string&) { thing.SetFlag("activate", !thing.IsOn()); }, .flag = "activate"}},
  {"multiple", {.act = [](Assets& thing, bool on, const std::string& word) { thing.TellChildren(on, word); }, .animated = false}},
  {"solid_wall", {.act = [](Assets& thing, bool on, const std::string&) { myClasses::TellFirst(thing.object(), "Solid", on); }}},

  {"animator_speed", {.act = Run, .begin = BeginHeld}},
  {"rotor", {.act = [](Assets& thing, bool on, const std::string& word) {
    // Flag and speed go together here, while "animator_speed" changes the speed alone.
    ShowFlag(thing, on, word);
    Run(thing, on, word);
  }, .begin = BeginHeld, .flag = "activate"}},
  {"spans", {.act = RunWithLights}},
  {"double_spans", {.act = RunAsItSays, .begin = Hold}},

  {"reverse", {.act = [](Assets& thing, bool on, const std::string&) { thing.Reverse(on); }, .flag = "activate"}},
  // He may lay its word into another order before it goes on.
  {"patient_reverse", {.act = [](Assets& thing, bool on, const std::string&) {
    // Handed to the scrambler before the direction changes, when the word is spelled and when it
    // is broken.
    WordScrambler::freezeAssetAnimator = thing.myAnimator;
    thing.Reverse(on);
  }, .flag = "activate"}},
  {"reverse_electricity", {.act = [](Assets& thing, bool on, const std::string&) {
    thing.SetFlag("activateElectricity", on);
    thing.Reverse(on);
  }, .flag = "activateElectricity"}},
  {"reverse_with_continue", {.act = [](Assets& thing, bool on, const std::string& word) {
    // The children are told true even when the word breaks; only the thing itself turns back. What
    // was kept is taken up by GoOnIfKept, which is asked in every frame.
    thing.ReverseUnlessKept(on);
    thing.TellChildren(true, word);
  }, .frame = [](Assets& thing) { thing.GoOnIfKept(); }, .flag = "activate"}},
  {"ping_pong_reverse", {.act = [](Assets& thing, bool on, const std::string& word) {
    // Like "patient_reverse", but the flag "activate" follows the word as well, after the
    // direction is set.
    WordScrambler::freezeAssetAnimator = thing.myAnimator;
    thing.Reverse(on);
    ShowFlag(thing, on, word);
  }, .flag = "activate"}},

  {"simple_Cinematic_Camera", {.act = [](Assets& thing, bool on, const std::string&) {
    // Breaking the word does nothing, so the flag stays up once it has been set.
    if (!on) return;
    thing.SetFlag("activate", true);
    myClasses::TellFirst(thing.object(), "Execute");
  }, .flag = "activate"}},
  {"past_pillar", {.act = [](Assets& thing, bool on, const std::string& word) {
    // Its animator may be switched off until now, so it is enabled before the flag is set. A
    // broken word is ignored and leaves both as they are.
    if (!on || !thing.myAnimator) return;
    thing.myAnimator->SetEnabled(true);
    thing.SetFlag(word, true);
  }, .flag = ThingKind::kWord}},

  // These take the letters of their word in.
  {"animation_container", {.act = [](Assets& thing, bool on, const std::string&) { if (on) thing.TakeLettersIn(true); }, .flag = "activate"}},
  {"door", {.act = [](Assets& thing, bool on, const std::string&) {
    // The thing may have no entry, so that is asked before its distance. The limit itself is too
    // far: 3.9 opens, 4 doesn't. Breaking the word gives nothing back here.
    const WordCraft::Entry* word = WordCraft::EntryOf(thing.object());
    if (on && word && word->distance < kDoorReach) thing.TakeLettersIn(false);
  }, .flag = "activate"}},
};
// clang-format on

}  // namespace
