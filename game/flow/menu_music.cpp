// The music player.
#include "engine/time/time.h"
#include "game/play/game_flow.h"
#include "game/play/hero.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/sound/audio_mixer.h"
#include "game/sound/play_audio.h"

using myClasses::Sound::PlayAudio;

namespace {

// Volume per second: music at 0.6 is gone after two seconds.
constexpr float kMenuMusicFadeSpeed = 0.3f;
// Also volume per second, so even full volume is silent within one.
constexpr float kHushes = 1;
constexpr float kEases = 0.6f;  // seconds, wherever it is cut: it is never to break off

// One step of a fade. A source that is to be heard again begins anew, or where it was paused.
void Fade(AudioSource& music, float goal, float speed, void (*begin)()) {
  // A speed of 0 means that no fade is under way, and the volume stays where it was set.
  if (speed == 0 || music.volume == goal) return;
  // Reached only with a goal above 0. That is why the old music, whose goal is 0, may pass no
  // function here.
  if (goal > 0 && !music.playing()) begin();
  music.volume = MoveTowards(music.volume, goal, speed * Time::delta());
}

}  // namespace

void Menu::StartMusic(Object& player) {
  // Sources the player already carries are used first and only the lacking ones are added. Each
  // role is a place in audioSources, so their order matters.
  std::vector<Ref<AudioSource>> sources = player.GetAll<AudioSource>();
  while (sources.size() < audioSources.size()) sources.push_back(player.Add<AudioSource>());
  std::copy_n(sources.begin(), audioSources.size(), audioSources.begin());
  for (const Ref<AudioSource>& source : audioSources)
    if (source != audioSources[kMenuSounds]) source->eases = kEases;
  audioSources[kGameMusic]->loop = true;
  oldMusicFadeSpeed = 0;
  MusicVolumeUp(true, normalFadeSpeed);
}

void Menu::FadeMusic() {
  // While the stage is hushed the game music heads for 0 whatever musicVolumeUp says, and returns
  // by itself afterwards at volumeChangeSpeed.
  bool hushed = Stage::hushed;
  Fade(*audioSources[kGameMusic], musicVolumeUp && !hushed ? AudioMixer::MusicVolume(0) : 0,
       hushed ? kHushes : volumeChangeSpeed, PlayMusicDeaf);
  bool ends = Hero::heroDied;  // what was after him has him
  Fade(*audioSources[kSpecialMusic],
       specialMusicVolumeUp && !ends ? AudioMixer::MusicVolume(specialMusicVolumeIndex) : 0,
       ends ? kHushes : specialMusicVolumeChangeSpeed, PlaySpecialMusicDeaf);
  AudioSource& old = *audioSources[kOldMusic];
  // A hush can only hasten this fade: a speed of 0.25 becomes 1, while 2 stays 2.
  Fade(old, 0, hushed ? std::max(kHushes, oldMusicFadeSpeed) : oldMusicFadeSpeed, nullptr);
  // Once silent it is stopped, so ChangeMusic no longer takes it for a source that is heard.
  if (old.volume == 0) old.Stop();
}

// ---- game music

void Menu::MusicVolumeUp(bool condition, float speed) {
  // This only sets the goal and the pace; FadeMusic moves the volume step by step.
  musicVolumeUp = condition;
  volumeChangeSpeed = speed;
}

// Begun at zero, the music is brought up by FadeMusic if musicVolumeUp is set.
void Menu::PlayMusic(bool setVolumneToCero) {
  if (!audioSources[kGameMusic]) return;
  PlayAudio(audioSources[kGameMusic], setVolumneToCero ? 0 : AudioMixer::MusicVolume(0));
  playingMusic = true;
}

void Menu::PauseMusic() {
  if (Ref<AudioSource> music = audioSources[kGameMusic]) music->Pause();
  playingMusic = false;
}

// Unlike a pause this also takes the volume to 0, so the next fade rises from silence. Music that
// isn't playing is left as it is, its volume included.
void Menu::StopMusic() {
  Ref<AudioSource> music = audioSources[kGameMusic];
  if (!music || !music->playing()) return;
  music->Stop();
  music->volume = 0;
  playingMusic = false;
}

// If the clip is in place already nothing happens, so asking twice doesn't start it over.
void Menu::LoadMainMusicAudio(bool play) {
  const AudioMixer::Table& music = AudioMixer::staticGameMusic;
  if (!audioSources[kGameMusic] || music.empty() || MusicIsPlaying(music[0].clip)) return;
  audioSources[kGameMusic]->clip = music[0].clip;
  if (play) PlayMusicDeaf();
}

// The mixer is told even when there is no source yet.
void Menu::PassNewMusicClip(const LoudClip& newMusic) {
  AudioMixer::SetMainMusic(newMusic);
  if (!audioSources[kGameMusic]) return;
  audioSources[kGameMusic]->clip = newMusic.clip;
  audioSources[kGameMusic]->volume = newMusic.volume;
}

// What still fades may be asked back, as when a word is spelled and taken apart at once. Of two
// that are heard when a third one comes, the softer makes room.
void Menu::ChangeMusic(const LoudClip& newMusic, float speed) {
  // These are references to the places in the array, so the swap below exchanges the roles
  // themselves, and afterwards each name means the other source.
  Ref<AudioSource>&music = audioSources[kGameMusic], &old = audioSources[kOldMusic];
  if (!music) return AudioMixer::SetMainMusic(newMusic);
  bool fades = playingMusic && old->playing() && old->volume > 0;
  bool returns = fades && old->clip == newMusic.clip;
  // With the old one at 0.2 and the current at 0.5, they swap: the 0.5 begins to fade and the 0.2
  // is cut for the new clip. With 0.6 and 0.1 there is no swap, the 0.6 fades on and the 0.1 is
  // cut.
  if (returns || !fades || old->volume <= music->volume) {
    std::swap(music, old);
    // The pace belonged to the source that has just left this role.
    oldMusicFadeSpeed = 0;
  }
  if (!playingMusic) old->Stop();
  oldMusicFadeSpeed = std::max(oldMusicFadeSpeed, speed);
  // At speed 0 Fade doesn't touch it, so it plays out to its end and must not loop.
  old->loop = oldMusicFadeSpeed > 0;
  music->loop = true;
  // The returning clip is still sounding; it keeps its position and volume, and FadeMusic takes it
  // from there.
  if (returns) return AudioMixer::SetMainMusic(newMusic);
  music->Stop();
  PassNewMusicClip(newMusic);
  PlayMusicDeaf();
}

Loaded<AudioClip> Menu::MusicAudioClip() {
  return audioSources[kGameMusic] ? audioSources[kGameMusic]->clip : nullptr;
}
float Menu::MusicPlayTime() {
  return audioSources[kGameMusic] ? audioSources[kGameMusic]->position() : 0;
}
float Menu::MusicVolume() {
  return audioSources[kGameMusic] ? audioSources[kGameMusic]->volume : 0;
}
// Compares clips only, so a paused or stopped source with this clip counts too.
bool Menu::MusicIsPlaying(const Loaded<AudioClip>& myAudioClip) {
  return MusicAudioClip() == myAudioClip;
}

// ---- special music

void Menu::SpecialMusicVolumeUp(bool condition, int volumeIndex, float speed) {
  specialMusicVolumeUp = condition;
  specialMusicVolumeIndex = volumeIndex;
  specialMusicVolumeChangeSpeed = speed;
}

void Menu::LoadSpecialMusicAudio(const LoudClip& newMusic, bool loop) {
  Ref<AudioSource> music = audioSources[kSpecialMusic];
  if (!music) return;
  music->clip = newMusic.clip;
  music->volume = newMusic.volume;
  music->loop = loop;
  specialMusicVolumeChangeSpeed = 0;  // what faded was another one
}

// Starts at the volume LoadSpecialMusicAudio has set, whereas the deaf one below starts at 0 for a
// fade.
void Menu::PlaySpecialMusic() {
  if (Ref<AudioSource> music = audioSources[kSpecialMusic]) music->Play();
}
void Menu::PlaySpecialMusicDeaf() {
  if (Ref<AudioSource> music = audioSources[kSpecialMusic]) PlayAudio(music, 0);
}
bool Menu::SpecialMusicIsPlaying() {
  return audioSources[kSpecialMusic] && audioSources[kSpecialMusic]->playing();
}
void Menu::StopSpecialMusic() {
  if (Ref<AudioSource> music = audioSources[kSpecialMusic]) music->Stop();
}

void GameFlow::EnableMusicAudioSources(bool condition) {
  // StartMusic fills all roles together, so this one answers for the others.
  if (!audioSources[kGameMusic]) return;
  for (AudioSourceRole role : {kGameMusic, kOldMusic, kSpecialMusic})
    audioSources[role]->mute = !condition;
  // What was fading is dropped both when leaving and when arriving; it belongs to the scene
  // before.
  audioSources[kOldMusic]->Stop();
  if (!condition) audioSources[kGameMusic]->Stop();
  else if (menuType == GAME_MENU) audioSources[kGameMusic]->Play();
}

// ---- the menu's own sounds

void GameFlow::PlayMenuAudio() {
  // Music that is playing already isn't begun again.
  if (!audioSources[kMenuMusic]->playing()) PlayFromTable(kMenuMusic, "menu", true);
}
void GameFlow::PlayMenuSound(std::string_view sound) { PlayFromTable(kMenuSounds, sound, false); }

// The main menu has a table of its own, as there may never have been a mixer.
void GameFlow::PlayFromTable(AudioSourceRole role, std::string_view name, bool loop) {
  if (MenuIsGameMenu())
    return AudioMixer::Play(audioSources[role], AudioMixer::staticMenuAudio, name, {.loop = loop});
  auto sounds = Named(AudioMixerMenu::staticMenuAudio, name);
  // Outside both menus, or for a name that the table lacks, nothing is played.
  if (menuType != MAIN_MENU || sounds.empty()) return;
  const LoudClip& sound = AnyOf(sounds);
  AudioSource& source = *audioSources[role];
  source.clip = sound.clip;
  source.volume = sound.volume * AudioMixerMenu::staticMasterVolume;
  source.loop = loop;
  source.Play();
}

// Takes one frame's step, so it has to be called each frame until the music has stopped.
void GameFlow::StopMenuMusic() {
  AudioSource& music = *audioSources[kMenuMusic];
  if (!music.playing()) return;
  music.volume -= kMenuMusicFadeSpeed * Time::delta();
  if (music.volume <= 0) music.Stop();
}

void GameFlow::PlayDeathAudio() {
  Ref<World> world = World::Instance();
  if (world && world->bomberAmbient) world->bomberAmbient->volume = 0;
  if (World::myHeroController) World::myHeroController->PlayDeathChord(0);
}
