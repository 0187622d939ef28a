/*
 * Copies a chapter's tables of sounds into static ones, scaled by the master volume, and plays
 * their entries on sources that the callers bring. Each row of kTables ties a mixer's own table to
 * its static copy and to the names it must have, so that Create can treat them alike. Play takes
 * an entry by number or by chance and either replaces the source's clip or sounds over it. The
 * menu's mixer fills static copies of its own and leaves those of AudioMixer alone.
 */
#include "game/sound/audio_mixer.h"

#include "engine/log.h"
#include "engine/object/object.h"
#include "game/sound/play_audio.h"

COMPONENTS(AudioMixer, AudioMixerMenu, AudioMixerPointer);

namespace {

using M = AudioMixer;
// `given` points to a member, not into one mixer, so the same rows serve whichever mixer comes. A
// table without a row here is neither checked nor copied by the loop in Create.
struct {
  const char* name;
  M::Table M::*given;
  M::Table* played;
  std::vector<std::string_view> sounds;  // that the game plays, unless the scene has none at all
} const kTables[] = {
    {"gameMusic", &M::gameMusic, &M::staticGameMusic, {"hate"}},
    {"deathChords", &M::deathChords, &M::staticDeathChords, {"chord_low", "chord_high"}},
    {"wordCraftSound",
     &M::wordCraftSound,
     &M::staticWordCraftSound,
     {"light", "gold", "heavy", "dark", "fail", "plain"}},
    {"environmentAudio", &M::environmentAudio, &M::staticEnvironmentAudio, {"bomber"}},
    {"menuAudio", &M::menuAudio, &M::staticMenuAudio, {"menu", "move", "choose", "back"}},
    {"headCollisionsAudio",
     &M::headCollisionsAudio,
     &M::staticHeadCollisionAudio,
     {"wall", "ground"}},
    {"introBodyFindsAudio", &M::introBodyFindsAudio, &M::staticIntroBodyFindsAudio, {"find"}},
    {"footStepsAudio",
     &M::footStepsAudio,
     &M::staticFootStepsAudio,
     {"stone", "wood", "metal", "letter"}},
    {"grabLetterAudio", &M::grabLetterAudio, &M::staticGrabLetterAudio, {"grab", "hands"}},
    {"letterCollisionAudio", &M::letterCollisionAudio, &M::staticLetterCollisionAudio, {"touch"}},
    {"heroDeathAudio",
     &M::heroDeathAudio,
     &M::staticHeroDeathAudio,
     {"crushed", "caught", "struck", "pierced", "fallen", "cut", "drowned", "frightened",
      "choked"}},
    {"heroJumpAudio", &M::heroJumpAudio, &M::staticHeroJumpAudio, {"jump"}},
    {"heroGrabCliffAudio",
     &M::heroGrabCliffAudio,
     &M::staticHeroGrabCliffAudio,
     {"cliff", "heave"}},
    {"heroLandAudio",
     &M::heroLandAudio,
     &M::staticHeroLandAudio,
     {"land_stone", "land_wood", "land_metal", "land_letter", "hop", "fall"}},
    {"climbingLadderAudio", &M::climbingLadderAudio, &M::staticClimbingLadderAudio, {"ladder"}},
    {"heroThrowAudio", &M::heroThrowAudio, &M::staticHeroThrowAudio, {"throw"}},
    {"ropeAudio", &M::ropeAudio, &M::staticRopeAudio, {"grab", "release", "swing", "creak"}},
    {"letterLandAudio", &M::letterLandAudio, &M::staticLetterLandAudio, {"land", "drop"}},
    {"letterAudio",
     &M::letterAudio,
     &M::staticLetterAudio,
     {"slide", "roll", "appear", "splash", "break"}},
    {"leverAudio", &M::leverAudio, &M::staticLeverAudio, {"pull", "catch", "strain", "resist"}},
    {"rainAudio", &M::rainAudio, &M::staticRainAudio, {"rain", "gush"}},
};

// The table comes by value, so the mixer's own volumes stay as they were: 0.5 under a master
// volume of 0.8 becomes 0.4 in the copy alone.
M::Table Scaled(M::Table table, float master) {
  for (LoudClip& sound : table) sound.volume *= master;
  return table;
}

}  // namespace

void AudioMixer::Create() {
  ++AudioMixerCount;
  staticMasterVolume = masterVolume;
  for (const auto& [name, given, played, sounds] : kTables) {
    const Table& table = this->*given;
    // A missing name is only logged. The copy below is made in any case, so an empty table also
    // clears what an earlier mixer had put there.
    for (std::string_view sound : sounds)
      if (!table.empty() && Named(table, sound).empty())
        Log::Error(object().path(), ": AudioMixer.", name, " lacks the sound \"", sound,
                   "\"; it has ", NamesOf(table));
    *played = Scaled(table, masterVolume);
  }
  staticHeroRollAudio = {heroRollAudio.clip, heroRollAudio.volume * masterVolume};
  staticIntroFallingLettersAudio = introFallingLettersAudio;
}

void AudioMixer::Destroyed() { --AudioMixerCount; }

void AudioMixer::Play(Ref<AudioSource> source, const Table& table, int index, Playing how) {
  if (index < 0 || index >= std::ssize(table)) return;
  myClasses::Sound::ReplaceClipAndPlayAudio(
      source, table[index].clip, table[index].volume * how.volume, how.loop, 0, how.interrupts);
}

void AudioMixer::Play(Ref<AudioSource> source, std::span<const LoudClip> sounds, Playing how) {
  // A name that the table lacks ends up here as an empty span, from which AnyOf would have nothing
  // to pick.
  if (sounds.empty()) return;
  const LoudClip& sound = AnyOf(sounds);
  // PlayOver is called on the source itself, hence the check for none. Loop and interrupts have no
  // part in this way of playing.
  if (how.over) {
    if (source) source->PlayOver(sound.clip, sound.volume * how.volume);
    return;
  }
  myClasses::Sound::ReplaceClipAndPlayAudio(source, sound.clip, sound.volume * how.volume, how.loop,
                                            0, how.interrupts);
}

float AudioMixer::MusicVolume(int index) {
  return index >= 0 && index < std::ssize(staticGameMusic) ? staticGameMusic[index].volume : 0;
}

void AudioMixer::SetMainMusic(const LoudClip& music) {
  // There must be an entry 0 to write to. Later entries, such as a "hate" behind it, stay as they
  // are.
  if (staticGameMusic.empty()) staticGameMusic.emplace_back();
  staticGameMusic[0] = music;
}

void AudioMixerMenu::Create() {
  staticMasterVolume = masterVolume;
  staticMenuAudio = Scaled(menuAudio, masterVolume);
}

void AudioMixerPointer::PlayLetterHitAudio() {
  // The object must have at least two sources; with fewer, at() throws.
  AudioMixer::Play(object().GetAll<AudioSource>().at(1), AudioMixer::staticLetterCollisionAudio,
                   "touch");
}
