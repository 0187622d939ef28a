#include "game/sound/audio_mixer.h"

#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/random.h"
#include "game/sound/sound_tools.h"

COMPONENTS(AudioMixer, AudioMixerMenu, AudioMixerPointer);

namespace {

constexpr int kKnocks = 5;

using M = AudioMixer;
struct {
  const char* name;
  M::Table M::*given;
  M::Table* played;
  int least;  // so many does the game play, unless the scene has none at all
} constexpr kTables[] = {
    {"gameMusic", &M::gameMusic, &M::staticGameMusic, 2},
    {"deathChords", &M::deathChords, &M::staticDeathChords, 2},
    {"wordCraftSound", &M::wordCraftSound, &M::staticWordCraftSound, 7},
    {"environmentAudio", &M::environmentAudio, &M::staticEnvironmentAudio, 2},
    {"menuAudio", &M::menuAudio, &M::staticMenuAudio, 4},
    {"headCollisionsAudio", &M::headCollisionsAudio, &M::staticHeadCollisionAudio, 4},
    {"introBodyFindsAudio", &M::introBodyFindsAudio, &M::staticIntroBodyFindsAudio, 1},
    {"footStepsAudio", &M::footStepsAudio, &M::staticFootStepsAudio, 54},
    {"grabLetterAudio", &M::grabLetterAudio, &M::staticGrabLetterAudio, 1},
    {"letterCollisionAudio", &M::letterCollisionAudio, &M::staticLetterCollisionAudio, kKnocks},
    {"heroDeathAudio", &M::heroDeathAudio, &M::staticHeroDeathAudio, 13},
    {"heroJumpAudio", &M::heroJumpAudio, &M::staticHeroJumpAudio, 1},
    {"heroGrabCliffAudio", &M::heroGrabCliffAudio, &M::staticHeroGrabCliffAudio, 2},
    {"heroLandAudio", &M::heroLandAudio, &M::staticHeroLandAudio, 21},
    {"climbingLadderAudio", &M::climbingLadderAudio, &M::staticClimbingLadderAudio, 4},
    {"heroThrowAudio", &M::heroThrowAudio, &M::staticHeroThrowAudio, 5},
    {"ropeAudio", &M::ropeAudio, &M::staticRopeAudio, 21},
    {"letterLandAudio", &M::letterLandAudio, &M::staticLetterLandAudio, 4},
    {"letterAudio", &M::letterAudio, &M::staticLetterAudio, 13},
    {"leverAudio", &M::leverAudio, &M::staticLeverAudio, 4},
    {"rainAudio", &M::rainAudio, &M::staticRainAudio, 2},
};

M::Table Scaled(M::Table table, float master) {
  for (LoudClip& sound : table) sound.volume *= master;
  return table;
}

}  // namespace

void AudioMixer::Create() {
  ++AudioMixerCount;
  staticMasterVolume = masterVolume;
  for (const auto& [name, given, played, least] : kTables) {
    int count = static_cast<int>((this->*given).size());
    if (count > 0 && count < least)
      Log::Error(object().path(), ": AudioMixer.", name, " has ", count, " sounds, expected ",
                 least);
    *played = Scaled(this->*given, masterVolume);
  }
  staticHeroRollAudio = {heroRollAudio.clip, heroRollAudio.volume * masterVolume};
}

void AudioMixer::Destroyed() { --AudioMixerCount; }

void AudioMixer::Play(Ref<AudioSource> source, const Table& table, int index, Playing how) {
  if (index < 0 || index >= std::ssize(table)) return;
  myClasses::Sound::ReplaceClipAndPlayAudio(
      source, table[index].clip, table[index].volume * how.volume, how.loop, 0, how.interrupts);
}

float AudioMixer::MusicVolume(int index) {
  return index >= 0 && index < std::ssize(staticGameMusic) ? staticGameMusic[index].volume : 0;
}

void AudioMixer::SetMainMusic(const LoudClip& music) {
  if (staticGameMusic.empty()) staticGameMusic.emplace_back();
  staticGameMusic[0] = music;
}

void AudioMixerMenu::Create() {
  staticMasterVolume = masterVolume;
  staticMenuAudio = Scaled(menuAudio, masterVolume);
}

void AudioMixerPointer::PlayLetterHitAudio() {
  AudioMixer::Play(object().GetAll<AudioSource>().at(1), AudioMixer::staticLetterCollisionAudio,
                   Random::Int(0, kKnocks));
}
