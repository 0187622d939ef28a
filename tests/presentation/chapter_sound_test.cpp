/*
 * Plays 40 simulated seconds of the game's music, ambience, steps, words and letters into a sound
 * file, then reads that back a second at a time. Each second must be louder than the silence limit
 * and free of clipping. The recording has to be closed before it is read.
 */
#include <sndfile.h>

#include "engine/resources/template.h"
#include "engine/sound/sound.h"
#include "game/flow/menu.h"
#include "game/presentation/ambient_trigger.h"
#include "game/presentation/audio.h"
#include "game/presentation/audio_mixer.h"
#include "game/world/world.h"
#include "tests/stage.h"

namespace {

constexpr float kFrame = 1.0f / 30;
constexpr float kFull = 32768;
constexpr float kSilent = 0.001f;  // 60 dB below full
constexpr int kLetters = 16;       // that break at once

using ChapterSoundTest = Stage;

// The game's own sounds, at their busiest: music and ambience change while the hero runs through
// breaking letters.
TEST_F(ChapterSoundTest, AChapterIsNeverSilentAndNeverClips) {
  // The templates below come from the game's content, while the recording goes to folder_.
  Resources::SetRoot("content");
  Ref<Object> world = MakeObject("world");
  world->SetTag("world");
  world->Add<World>();
  Menu& menu = MakeObject("menu")->Add<Menu>();
  menu.menuType = Menu::GAME_MENU;
  Menu::gameStarted = true;
  Instantiate(Load<Template>("audio_mixer"));
  Instantiate(Load<Template>("ambience/field"));
  Ref<Audio> music = Instantiate(Load<Template>("base_music"))->Get<Audio>();
  AmbientAudioSpawn& works = MakeObject("gate")->Add<AmbientAudioSpawn>();
  works.newAmbientAudioPrefab = Load<Template>("ambience/works");
  AudioSource &feet = MakeObject("feet")->Add<AudioSource>(),
              &word = MakeObject("word")->Add<AudioSource>();
  std::vector<Ref<AudioSource>> letters;
  for (int i = 0; i < kLetters; ++i) letters.push_back(MakeObject("letter")->Add<AudioSource>());
  Frames(1, kFrame);
  Menu::LoadMainMusicAudio(true);

  std::string file = folder_ / "heard.wav";
  Sound::Open(true, file);
  for (int frame = 0; frame < 30 * 40; ++frame) {
    // After 15 of the 40 seconds music and ambience change together, so that the cross-fade is
    // measured too.
    if (frame == 30 * 15) {
      music->CrossFadeMusicClips(2, 4);
      works.SpawnNewAmbientMusicPrefab();
    }
    if (frame % 8 == 0) AudioMixer::Play(feet, AudioMixer::staticFootStepsAudio, frame % 54);
    if (frame % 90 == 0) AudioMixer::Play(word, AudioMixer::staticWordCraftSound, 0);
    // The frame is tested in the loop's condition: every 1.5 seconds all 16 letters sound within
    // one frame, on any other frame none.
    for (int i = 0; frame % 45 == 0 && i < kLetters; ++i)
      AudioMixer::Play(letters[i], AudioMixer::staticLetterAudio, 5 + i % 8);
    Frames(1, kFrame);
  }
  Sound::Close();

  SF_INFO info{};
  SNDFILE* heard = sf_open(file.c_str(), SFM_READ, &info);
  // One second of two interleaved channels, left and right by turns.
  std::vector<short> second(2 * info.samplerate);
  for (int i = 0; sf_read_short(heard, second.data(), std::ssize(second)) > 0; ++i) {
    float sum = 0;
    int clipped = 0;
    // Starts at 2 because each sample is compared with the one two places before, its forerunner
    // in the same channel.
    for (size_t s = 2; s < second.size(); ++s) {
      sum += second[s] / kFull * second[s] / kFull;
      // A single sample at full scale may be an honest peak; two equal ones in a row are a
      // flattened top.
      clipped += std::abs(second[s]) >= kFull - 1 && second[s] == second[s - 2];
    }
    EXPECT_GT(std::sqrt(sum / second.size()), kSilent) << "second " << i;
    EXPECT_EQ(clipped, 0) << "second " << i;
  }
  sf_close(heard);
  EXPECT_EQ(faults, std::vector<std::string>());
}

}  // namespace
