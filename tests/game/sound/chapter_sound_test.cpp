/*
 * Records forty seconds of the game's real sounds, played over one another, and measures the
 * recording second by second for silence and clipping. The scene is put together from templates in
 * the content folder, and a loop then sets off music, ambience, steps, words and letters at fixed
 * intervals. Loudspeaker writes the mix to a file, which is read back after it is closed.
 */
#include "engine/resources/template.h"
#include "engine/sound/loudspeaker.h"
#include "game/play/game_flow.h"
#include "game/play/world.h"
#include "game/sound/ambient_trigger.h"
#include "game/sound/audio.h"
#include "game/sound/audio_mixer.h"
#include "game/sound/audio_volumes.h"
#include "game/sound/play_audio.h"
#include "tests/engine/sound/wav.h"
#include "tests/playground.h"

namespace {

constexpr float kFrame = 1.0f / 30;
// The highest value of a 16-bit sample, where full scale is 1.
constexpr float kFull = 32767 / 32768.0f;
constexpr float kSilent = 0.001f;  // 60 dB below full
constexpr int kLetters = 16;       // that break at once

using ChapterSoundTest = Playground;

// The game's own sounds, at their busiest: music and ambience change while the hero runs through
// breaking letters.
TEST_F(ChapterSoundTest, AChapterIsNeverSilentAndNeverClips) {
  Resources::SetRoot("content");
  Ref<Object> world = MakeObject("world");
  world->SetTag("world");
  world->Add<World>();
  GameFlow& menu = MakeObject("menu")->Add<GameFlow>();
  menu.menuType = GameFlow::GAME_MENU;
  Menu::gameStarted = true;
  Instantiate(Load<Template>("audio_mixer"));
  Instantiate(Load<Template>("ambience/cave"));
  Ref<Audio> music = Instantiate(Load<Template>("base_music"))->Get<Audio>();
  AmbientAudioSpawn& fight = MakeObject("gate")->Add<AmbientAudioSpawn>();
  fight.newAmbientAudioPrefab = Load<Template>("ambience/bell");
  AudioSource &feet = MakeObject("feet")->Add<AudioSource>(),
              &word = MakeObject("word")->Add<AudioSource>();
  std::vector<Ref<AudioSource>> letters;
  for (int i = 0; i < kLetters; ++i) letters.push_back(MakeObject("letter")->Add<AudioSource>());
  Frames(1, kFrame);
  Menu::LoadMainMusicAudio(true);

  std::string file = folder_ / "heard.wav";
  Loudspeaker::Open(true, file);
  for (int frame = 0; frame < 30 * 40; ++frame) {
    if (frame == 30 * 15) {
      music->CrossFadeMusicClips(2, 4);
      fight.SpawnNewAmbientMusicPrefab();
    }
    // The set is asked for anew in each frame because another one takes over after 15 seconds. Its
    // fade turns round every 200 frames.
    myClasses::Sound::GetAmbientAudio()->Fade(frame / 200 % 2, true);
    if (frame % 8 == 0) AudioMixer::Play(feet, AudioMixer::staticFootStepsAudio, frame % 54);
    if (frame % 90 == 0) AudioMixer::Play(word, AudioMixer::staticWordCraftSound, 0);
    // Sixteen letters share clips 5 to 12, so each clip sounds twice at once. At every second
    // break the word starts in the same frame.
    for (int i = 0; frame % 45 == 0 && i < kLetters; ++i)
      AudioMixer::Play(letters[i], AudioMixer::staticLetterAudio, 5 + i % 8);
    Frames(1, kFrame);
  }
  Loudspeaker::Close();

  std::vector<float> heard = ReadWav(file);
  // Left and right samples alternate, so a second holds twice the rate.
  constexpr size_t kSecond = 2 * kHeardRate;
  for (size_t begin = 0; begin + kSecond <= heard.size(); begin += kSecond) {
    float sum = 0;
    int clipped = 0;
    // Starting two samples in keeps heard[i - 2], the previous sample of the same channel, inside
    // the data. A single sample at full scale may be a peak, so it takes two equal ones in a row
    // to count as clipped.
    for (size_t i = begin + 2; i < begin + kSecond; ++i) {
      sum += heard[i] * heard[i];
      clipped += std::abs(heard[i]) >= kFull && heard[i] == heard[i - 2];
    }
    EXPECT_GT(std::sqrt(sum / kSecond), kSilent) << "second " << begin / kSecond;
    EXPECT_EQ(clipped, 0) << "second " << begin / kSecond;
  }
  EXPECT_EQ(faults, std::vector<std::string>());
}

}  // namespace
