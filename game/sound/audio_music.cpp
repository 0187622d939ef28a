// What the sound player does to the music.
#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/sound/ambient_trigger.h"
#include "game/sound/audio.h"
#include "game/sound/audio_mixer.h"
#include "game/sound/sound_tools.h"

namespace {

constexpr float kAtOnce = 1e6f;  // volume a second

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
  if (Ref<AudioVolumes> ambient = myClasses::Sound::GetAmbientAudio())
    ambient->Fade(volumeIndex, true);
}

// ---- another music for the chapter

void Audio::PassNewMusicClipToMenu(int newMusicIndex) {
  Menu::PassNewMusicClip(audioClips.at(newMusicIndex));
}

void Audio::ChangeMusic(const std::string& name) {
  if (int music = Find(name); music >= 0) PassNewMusicClipToMenu(music);
}

void Audio::ChangeMainAudio_AudioIndex(int audioIndex) {
  AudioMixer::SetMainMusic(World::Instance()->baseMusicAudio->audioClips.at(audioIndex));
  Menu::PlayMusicDeaf();
}

// Carries the old music on, out of the menu's hands. Without a new one it stays there.
bool Audio::TakeOver(int newMusicIndex) {
  if (!Has(0, newMusicIndex)) {
    Log::Error(object().path(), ": Audio has no source, or no music ", newMusicIndex);
    return false;
  }
  new_music_ = newMusicIndex;
  if (handing_over_) return true;  // the old music is here already
  AudioSource& old = *audioSources[0];
  old.Stop();
  old.clip = Menu::MusicAudioClip();
  old.SetPosition(Menu::MusicPlayTime());
  old.volume = Menu::MusicVolume();
  if (Menu::playingMusic) old.Play();
  if ((handing_over_ = Menu::audioSources[Menu::kGameMusic])) Run(HandOver());
  return true;
}

// For two frames the menu still has the old music, which must not be heard twice.
Routine Audio::HandOver() {
  handing_over_->mute = true;
  co_await EndOfFrame();
  Menu::StopMusic();
  co_await EndOfFrame();
  EndHandOver();
}

void Audio::EndHandOver() {
  PassNewMusicClipToMenu(new_music_);
  Menu::PlayMusicDeaf();
  if (Ref<AudioSource> music = std::exchange(handing_over_, nullptr)) music->mute = false;
}

// The new music comes even if the player goes before it.
void Audio::Disabled() {
  if (handing_over_) EndHandOver();
}

void Audio::SwitchMusicClips(int newMusicIndex) { TakeOver(newMusicIndex); }

void Audio::SwitchAndFadeMainIn(int newMusicIndex, float fadeSpeed) {
  if (TakeOver(newMusicIndex)) Menu::MusicVolumeUp(true, fadeSpeed);
}

void Audio::CrossFadeMusicClips(int newMusicIndex, float crossFadeTime) {
  if (!TakeOver(newMusicIndex)) return;
  Menu::MusicVolumeUp(true, SpeedOf(crossFadeTime));
  audioSources[0]->loop = true;
  old_music_fades_ = true;
  old_music_speed_ = SpeedOf(crossFadeTime);
}

void Audio::SwitchAndJustFadeNewIn(int newMusicIndex, float crossFadeTime) {
  if (!TakeOver(newMusicIndex)) return;
  Menu::MusicVolumeUp(true, SpeedOf(crossFadeTime));
  audioSources[0]->loop = false;
}

void Audio::FadeOldMusic() {
  AudioSource& old = *audioSources[0];
  old.volume = Hero::heroDied ? 0 : MoveTowards(old.volume, 0, old_music_speed_ * Time::delta());
  if (old.volume > 0) return;
  old_music_fades_ = false;
  old.clip = nullptr;
}

// ---- the hate music

void Audio::StartHateMusic() {
  bool first = Holds(Rule::hate_music) && !Hero::fearAndHateFightStarted;
  bool last = Holds(Rule::hate_and_fear);
  Ref<AmbientAudioTrigger> ambience = object().Get<AmbientAudioTrigger>();
  if (last) Hero::fearAndHateFightStarted = true;
  if (last && ambience) {
    ambience->DoSetup();
  } else if (first || last) {
    Menu::LoadSpecialMusicAudio(Named(AudioMixer::staticGameMusic, "hate")[0], true);
    Menu::PlaySpecialMusic();
  }
}
