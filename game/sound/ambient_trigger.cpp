/*
 * Carries out a prepared change of music and ambience when DoSetup is called. One call uses the
 * trigger up; the hero's death can arm it again. The work goes from the volume fades through the
 * chapter's music and the running set to a new set, if one is wanted, and a sound of its own. A
 * spawn swaps the world's set for a new one and then fires the trigger it is linked to.
 */
#include "game/sound/ambient_trigger.h"

#include "engine/log.h"
#include "engine/resources/proof.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/sound/audio_volumes.h"
#include "game/sound/play_audio.h"

COMPONENTS(AmbientAudioTrigger, AmbientAudioSpawn);

namespace {

constexpr float kUsualFadeSpeed = 0.15f;

// The position in the list is the track number, and tracks beyond its end are left alone: three
// entries touch 0 to 2.
void Fade(AudioVolumes& set, const std::vector<bool>& in) {
  for (int track = 0; track < std::ssize(in); ++track) set.Fade(track, in[track]);
}

}  // namespace

// A name goes before the index, as it does in play, so the index is checked only when no name is
// given.
void AmbientAudioTrigger::Check(Proof& proof) {
  Ref<Audio> music = Audio::OfChapter();
  if (!music || !(passNewMusicClipToMenu || crossFadeMainAudio)) return;
  if (!newMusic.empty()) {
    proof.Expect(IndexOf(music->audioClips, newMusic) >= 0, "newMusic",
                 Log::Join("one of the chapter's: ", NamesOf(music->audioClips), "; found \"",
                           newMusic, "\""));
    return;
  }
  int pieces = static_cast<int>(music->audioClips.size());
  proof.Expect(
      newMusicIndex >= 0 && newMusicIndex < pieces, "newMusicIndex",
      Log::Join("one of the chapter's ", pieces, ", counted from 0, found ", newMusicIndex));
}

void AmbientAudioTrigger::Start() {
  armed_ = true;
  // Zero stands for "not set", so it can't be used to ask for a fade of no speed.
  if (musicFadeSpeed == 0) musicFadeSpeed = kUsualFadeSpeed;
}

void AmbientAudioTrigger::Frame() {
  if (reactivateOnDeath && World::hero && Hero::heroDied) armed_ = true;
}

// Looked for whenever it is needed: the set may have been replaced.
Ref<AudioVolumes> AmbientAudioTrigger::Set() const {
  Ref<Object> object = FindTagged(ambientAudioTag.empty() ? "ambient_audio" : ambientAudioTag);
  return object ? object->Get<AudioVolumes>() : nullptr;
}

void AmbientAudioTrigger::DoSetup() {
  if (!armed_) return;
  // Disarmed before the work, so calls during the wait do nothing, and a spawn below whose linked
  // trigger is this one doesn't start it all over.
  armed_ = false;
  if (waitSeconds != 0) return CallIn(waitSeconds, &AmbientAudioTrigger::DoSetupAfterWait);

  Ref<AudioVolumes> set = Set();
  if (set && changeVolumeFades) Fade(*set, volumeFades);
  ChangeMusic();
  if (set) ChangeSet(*set);
  if (spawnNewAmbientAudio) object().Get<AmbientAudioSpawn>()->SpawnNewAmbientMusicPrefab();
  if (set && fadeInAfterClip)
    set->SetupFadeInAfterClipTime(firstClipIndex, secondClipIndex, passedTimeToFadeIn);
  if (playSelfAudio) PlaySegmentMusic(audioSource, audioClip, loop, delay, cancelAndPlayNew);
  if (fadeSpecialMusicUp || fadeSpecialMusicDown)
    Menu::SpecialMusicVolumeUp(fadeSpecialMusicUp, specialMusicVolumeIndex, specialMusicFadeSpeed);
}

void AmbientAudioTrigger::DoSetupAfterWait() {
  armed_ = true;
  // Without this DoSetup would put itself off again and again. It stays zero, so a trigger that is
  // armed later acts at once.
  waitSeconds = 0;
  DoSetup();
}

void AmbientAudioTrigger::ChangeMusic() {
  if (playMusic) Menu::PlayMusic(false);
  if (playMusicDeaf) {
    Menu::PlayMusicDeaf();
    Menu::MusicVolumeUp(true, musicFadeSpeed);
  }
  if (stopMusic) Menu::StopMusic();
  // With both flags set, out wins.
  if (fadeMusicIn || fadeMusicOut) Menu::MusicVolumeUp(!fadeMusicOut, musicFadeSpeed);
  if (passNewMusicClipToMenu) PassNewMusicClipToMenu();
  if (crossFadeMainAudio) CrossFadeMainAudio();
}

void AmbientAudioTrigger::ChangeSet(AudioVolumes& set) {
  if (destroyOnCero) set.destroyOnCero = true;
  if (changeSelectedFadeIns) ChangeSelectedFadeIns(set);
  if (startPlayWithRange) set.PlayClips(playMinIndex, playMaxIndex);
  else if (stopPlayWithRange) set.StopClips(playMinIndex, playMaxIndex);
}

void AmbientAudioTrigger::ChangeSelectedFadeIns(AudioVolumes& set) {
  if (setAmbientToSelective) set.FadeSelectively();
  Fade(set, fadeIns);
}

// A name overwrites newMusicIndex with what Find returns. Null means there is nothing to do: no
// music, a negative index, or a clip that plays already and so isn't begun afresh. An index past
// the end throws.
Ref<Audio> AmbientAudioTrigger::HolderOfNewMusic() {
  Ref<Audio> music = Audio::OfChapter();
  if (music && !newMusic.empty()) newMusicIndex = music->Find(newMusic);
  if (!music || newMusicIndex < 0) return nullptr;
  return Menu::MusicIsPlaying(music->audioClips.at(newMusicIndex).clip) ? nullptr : music;
}

void AmbientAudioTrigger::PassNewMusicClipToMenu() {
  Ref<Audio> music = HolderOfNewMusic();
  if (!music) return;
  music->PassNewMusicClipToMenu(newMusicIndex);
  Menu::PlayMusicDeaf();
}

void AmbientAudioTrigger::CrossFadeMainAudio() {
  if (Ref<Audio> music = HolderOfNewMusic())
    music->CrossFadeMusicClips(newMusicIndex, crossFadeTimeInSeconds);
}

// Both numbers refer to the Audio on this very object, not to the chapter's.
void AmbientAudioTrigger::PlaySegmentMusic(int audioSource, int audioClip, bool loop, float delay,
                                           bool cancelAndPlay) {
  Ref<Audio> audio = object().Get<Audio>();
  const LoudClip& sound = audio->audioClips.at(audioClip);
  myClasses::Sound::ReplaceClipAndPlayAudio(audio->GetAudiosource(audioSource), sound.clip,
                                            sound.volume, loop, delay, cancelAndPlay);
}

void AmbientAudioTrigger::SelectiveFadeIn_Hate_Chapter2() {
  // Tracks 0 to 5 go out, 6 to 8 come in. The list replaces fadeIns for good, so a later DoSetup
  // with changeSelectedFadeIns uses it too.
  fadeIns = {false, false, false, false, false, false, true, true, true};
  if (Ref<AudioVolumes> set = Set()) ChangeSelectedFadeIns(*set);
}

void AmbientAudioTrigger::DestroyOnCero() {
  if (Ref<AudioVolumes> set = Set()) set->destroyOnCero = true;
}

void AmbientAudioTrigger::FadeVolumeOut_VolumeIndex(int vulumeIndex) {
  if (Ref<AudioVolumes> set = Set()) set->Fade(vulumeIndex, false);
}

void AmbientAudioSpawn::TriggerEnter(Collider&) {
  // The flag guards only this way in; a trigger that spawns directly neither asks for it nor sets
  // it.
  if (!std::exchange(spawned_, true)) SpawnNewAmbientMusicPrefab();
}

void AmbientAudioSpawn::SpawnNewAmbientMusicPrefab() {
  if (Ref<AudioVolumes> old = myClasses::Sound::GetAmbientAudio()) old->Leave();
  Ref<Object> made = Instantiate(newAmbientAudioPrefab);
  made->Get<AudioVolumes>()->DoSetup();
  Ref<World> world = World::Instance();
  made->SetParent(world->object());
  world->ambientAudioPrefab = newAmbientAudioPrefab;
  world->ambientAudio = made;
  // Last, when the world already holds the new set.
  if (ambientAudiotrigger) ambientAudiotrigger->DoSetup();
}
