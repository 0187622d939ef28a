/*
 * Gives each track of an ambient set a source and moves the volumes frame by frame. DoSetup binds
 * the sources, which the other methods rely on; Start calls it unless that has happened already.
 * The fading methods mostly leave marks, on which Frame acts: first it fades, then it removes a
 * silent set if asked to, then it starts a clip that waits for another. A common fade shuts out
 * the single ones until FadeSelectively or a new setup ends it.
 */
#include "game/sound/audio_volumes.h"

#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/play/menu.h"
#include "game/sound/ambient_setup.h"
#include "game/sound/play_audio.h"

COMPONENTS(AudioVolumes);

using myClasses::Sound::PlayAudio;

namespace {
constexpr float kEases = 0.6f;  // seconds, where his next life ends the set
}

void AudioVolumes::Start() {
  if (!set_up_) DoSetup();
}

void AudioVolumes::DoSetup() {
  set_up_ = true;
  std::vector<Ref<AudioSource>> sources = object().GetAll<AudioSource>();
  // Sources that the object has go to the first tracks, and only the shortfall is added: 5 tracks
  // and 2 sources make 3 new ones.
  while (sources.size() < tracks.size()) {
    AudioSource& source = object().Add<AudioSource>();
    source.volume = 0;
    source.loop = true;
    sources.push_back(source);
  }
  for (int i = 0; i < std::ssize(tracks); ++i) {
    AudioSource& source = *(tracks[i].audioSource = sources[i]);
    source.clip = tracks[i].audioClip;
    source.eases = kEases;
    // Tracks from volumeClipsCount on have their source and clip now, but wait for a later call to
    // start them.
    if (i >= volumeClipsCount) continue;
    source.loop = true;
    source.volume = tracks[i].startAudioVolume;
    source.Play();
  }
  Run(TurnMusicDown());
  together_ = false;
  // The next common fade begins from this factor, which the last one may have left at 0.
  factor_ = 1;
}

Routine AudioVolumes::TurnMusicDown() {
  co_await EndOfFrame();
  if (stopMusic) Menu::StopMusic();
  if (musicVolumeDown) Menu::MusicVolumeUp(false, musicVolumeDownSpeed);
}

void AudioVolumes::Frame() {
  if (together_) FadeTogether();
  else if (selectiveFade) FadeEach();
  auto silent = [](const AmbientTrack& track) { return track.audioSource->volume == 0; };
  // Tracks that have yet to fade in count as silent too, and a set without tracks goes at once.
  if (destroyOnCero && std::all_of(tracks.begin(), tracks.end(), silent)) return Destroy(object());
  if (first_clip_ < 0 || tracks.at(first_clip_).audioSource->position() <= passed_time_) return;
  // Cleared first, so that the second clip is started only once.
  first_clip_ = -1;
  PlayClips(second_clip_, second_clip_);
  Fade(second_clip_, true);
}

void AudioVolumes::FadeTogether() {
  if (factor_ == 0) return;
  // One factor for all lets the tracks fall silent together: at a speed of 0.5 that takes 2
  // seconds, and halfway a track of 0.8 is at 0.4.
  factor_ = Clamp01(factor_ - speed_ * Time::delta());
  for (int i = 0; i < std::min<int>(volumeClipsCount, std::ssize(tracks)); ++i)
    tracks[i].audioSource->volume = factor_ * tracks[i].audioVolume;
}

void AudioVolumes::FadeEach() {
  for (AmbientTrack& track : tracks) {
    float seconds = track.fadeVolumeIn ? track.fadeInTimeInSeconds : track.fadeOutTimeInSeconds;
    float& volume = track.audioSource->volume;
    // The seconds are for the whole way from 0 to 1: with 2 of them the volume moves 0.5 a second,
    // so a track of 0.5 arrives after one. Without a time, a step of 1 does it in one frame.
    volume = MoveTowards(volume, track.fadeVolumeIn ? track.audioVolume : 0,
                         seconds > 0 ? Time::delta() / seconds : 1);
  }
}

void AudioVolumes::SetupFadeInAfterClipTime(int myFirstClipIndex, int mySecondClipIndex,
                                            float myPassedTimeToFadeIn) {
  first_clip_ = myFirstClipIndex;
  second_clip_ = mySecondClipIndex;
  passed_time_ = myPassedTimeToFadeIn;
}

void AudioVolumes::PlayClips(int startIndex, int endIndex) {
  for (int i = startIndex; i <= endIndex; ++i)
    if (AudioSource& track = *tracks.at(i).audioSource; !track.playing()) track.Play();
}

void AudioVolumes::StopClips(int startIndex, int endIndex) {
  for (int i = startIndex; i <= endIndex; ++i) tracks.at(i).audioSource->Stop();
}

void AudioVolumes::PlayClipsAndFade(bool fadeIn, int startIndex, int endIndex) {
  for (int i = startIndex; i <= endIndex; ++i) {
    // Unlike PlayClips, this calls Play on tracks that are playing already, too.
    tracks.at(i).audioSource->Play();
    tracks[i].fadeVolumeIn = fadeIn;
  }
}

void AudioVolumes::StopAudioClips(int) { StopClips(0, static_cast<int>(tracks.size()) - 1); }

void AudioVolumes::PlayAudioSource(int index) {
  PlayAudio(tracks.at(index).audioSource, tracks[index].audioVolume);
}

void AudioVolumes::PlayAudioSourceDeaf(int index) { PlayAudio(tracks.at(index).audioSource, 0); }

void AudioVolumes::ChangeVolume(int audioSourceIndex) {
  tracks.at(audioSourceIndex).audioSource->volume = tracks[audioSourceIndex].audioVolume;
}

void AudioVolumes::Fade(int track, bool in) {
  if (track >= 0 && track < std::ssize(tracks)) tracks[track].fadeVolumeIn = in;
}

void AudioVolumes::FadeAllDown() {
  for (AmbientTrack& track : tracks) track.fadeVolumeIn = false;
}

void AudioVolumes::Leave() {
  object().SetTag("");
  // This also ends a common fade, under which the marks that FadeAllDown sets would have no
  // effect.
  FadeSelectively();
  FadeAllDown();
  destroyOnCero = true;
}

void AudioVolumes::FadeSelectively() {
  selectiveFade = true;
  together_ = false;
}

void AudioVolumes::StartVolumesDown(float myVolumesDownSpeed, int audioSourceMaxIndex) {
  together_ = true;
  speed_ = myVolumesDownSpeed;
  // This is used as a count, so the track with that number is left out: 3 fades tracks 0, 1 and 2.
  volumeClipsCount = audioSourceMaxIndex;
}

Ref<AudioVolumes> myClasses::Sound::GetAmbientAudio() {
  Ref<Object> ambient = FindTagged("ambient_audio");
  return ambient ? ambient->Get<AudioVolumes>() : nullptr;
}
