// What the sound player does to the music.
#include "engine/log.h"
#include "engine/object/object.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/sound/ambient_trigger.h"
#include "game/sound/audio.h"
#include "game/sound/audio_mixer.h"
#include "game/sound/audio_volumes.h"

namespace {

// At this speed a fade from 0 to 1 takes a millionth of a second, so one frame is enough for it.
constexpr float kAtOnce = 1e6f;  // volume a second

// A fade of 4 seconds gives 0.25 a second. Zero or less means at once, and so never reaches the
// division.
float SpeedOf(float seconds) { return seconds > 0 ? 1 / seconds : kAtOnce; }

}  // namespace

Ref<Audio> Audio::OfChapter() {
  Ref<Object> music = FindTagged("base_music");
  return music ? music->Get<Audio>() : nullptr;
}

void Audio::MusicVolumeUp(float speed) { Menu::MusicVolumeUp(true, speed); }
void Audio::MusicVolumeDown(float speed) { Menu::MusicVolumeUp(false, speed); }
void Audio::StopMusic() { Menu::StopMusic(); }

void Audio::PlayMusic() {
  Menu::MusicVolumeUp(true);
  Menu::PlayMusicDeaf();
}

void Audio::PauseMusic() {
  Menu::PauseMusic();
  Menu::MusicVolumeUp(false);
}

void Audio::ContinuePlayingMusic() {
  Menu::PlayMusicDeaf();
  Menu::MusicVolumeUp(true);
}

void Audio::AmbientAudioVolumeUp(int volumeIndex) {
  // Fade only marks the track. Its volume moves in AudioVolumes::Frame, while selectiveFade is on
  // and no common fade runs.
  if (Ref<AudioVolumes> ambient = myClasses::Sound::GetAmbientAudio())
    ambient->Fade(volumeIndex, true);
}

// ---- another music for the chapter

void Audio::PassNewMusicClipToMenu(int newMusicIndex) {
  Menu::PassNewMusicClip(audioClips.at(newMusicIndex));
}

void Audio::ChangeMusic(const std::string& name) {
  // With a name that isn't there the music stays as it is.
  if (int music = Find(name); music >= 0) PassNewMusicClipToMenu(music);
}

void Audio::ChangeMainAudio_AudioIndex(int audioIndex) {
  // The number counts in the clips of the world's base music, not in those of this object.
  AudioMixer::SetMainMusic(World::Instance()->baseMusicAudio->audioClips.at(audioIndex));
  Menu::PlayMusicDeaf();
}

void Audio::ChangeMusicTo(int newMusicIndex, float oldFadeSpeed) {
  // A number out of range is logged here, whereas PassNewMusicClipToMenu throws on it.
  if (newMusicIndex >= 0 && newMusicIndex < std::ssize(audioClips))
    return Menu::ChangeMusic(audioClips[newMusicIndex], oldFadeSpeed);
  Log::Error(object().path(), ": Audio has no music ", newMusicIndex);
}

void Audio::SwitchMusicClips(int newMusicIndex) { ChangeMusicTo(newMusicIndex, 0); }

void Audio::SwitchAndFadeMainIn(int newMusicIndex, float fadeSpeed) {
  ChangeMusicTo(newMusicIndex, 0);
  Menu::MusicVolumeUp(true, fadeSpeed);
}

void Audio::CrossFadeMusicClips(int newMusicIndex, float crossFadeTime) {
  // Both fades get the same speed: with a crossFadeTime of 4, the old music falls and the new one
  // rises by 0.25 a second.
  ChangeMusicTo(newMusicIndex, SpeedOf(crossFadeTime));
  Menu::MusicVolumeUp(true, SpeedOf(crossFadeTime));
}

void Audio::SwitchAndJustFadeNewIn(int newMusicIndex, float crossFadeTime) {
  // The time has to become a speed first, as that is what SwitchAndFadeMainIn takes.
  SwitchAndFadeMainIn(newMusicIndex, SpeedOf(crossFadeTime));
}

// ---- the hate music

void Audio::StartHateMusic() {
  // The flag outlasts this call: once hate_and_fear has set it, hate_music alone starts nothing
  // any more.
  bool first = Holds(Rule::hate_music) && !Hero::fearAndHateFightStarted;
  bool last = Holds(Rule::hate_and_fear);
  Ref<AmbientAudioTrigger> ambience = object().Get<AmbientAudioTrigger>();
  if (last) Hero::fearAndHateFightStarted = true;
  // The trigger on this object acts only under hate_and_fear; under hate_music alone it is passed
  // over, and the special music plays.
  if (last && ambience) {
    ambience->DoSetup();
  } else if (first || last) {
    std::span<const LoudClip> hate = Named(AudioMixer::staticGameMusic, "hate");
    if (hate.empty()) return;  // the mixer has none, and has said so
    Menu::LoadSpecialMusicAudio(hate[0], true);
    Menu::PlaySpecialMusic();
  }
}
