/*
 * Checks how loud a source ends up under a mixer, how clips are drawn from a list, and that a test
 * goes on after calls on an empty reference.
 */
#include "game/sound/play_audio.h"

#include "game/sound/audio_mixer.h"
#include "tests/playground.h"

namespace {

using namespace myClasses;
using SoundToolsTest = Playground;

TEST_F(SoundToolsTest, TheLastMixersVolumeScalesAllButPlainSounds) {
  Give("scenes/hall.json",
       R"({"objects": [{"name": "mixer", "AudioMixer": {"masterVolume": 0.5}}]})");
  AudioSource& source = MakeObject("source")->Add<AudioSource>();
  source.object().KeepAcrossScenes();
  auto volumes = [&] {
    Sound::PlayAudio(source, 0.5f);
    float plain = source.volume;
    Sound::PlayAudio(source, 0.5f, true);
    return Log::Join(plain, " ", source.volume);
  };
  AudioMixer::staticMasterVolume = 0;  // as before any mixer
  EXPECT_EQ(volumes(), "0.5 0");
  ASSERT_TRUE(Open("hall"));
  // Half of 0.5 is 0.25 for both calls while the mixer lives. Once it is destroyed the plain call
  // is back at 0.5, but the flagged one still multiplies by the 0.5 left in the static.
  EXPECT_EQ(volumes(), "0.25 0.25");
  Destroy(FindNamed("mixer"));
  Frames(1);
  EXPECT_EQ(volumes(), "0.5 0.25");
}

TEST_F(SoundToolsTest, NothingSoundsTheSameTwiceRunningWhateverComesInBetween) {
  const std::vector<LoudClip> words(3), steps(2);
  const LoudClip* last = nullptr;
  for (int i = 0; i < 50; ++i) {
    const LoudClip* word = &AnyOf(words);
    // Compares with the pick before and stores the new one; the first round compares with null.
    EXPECT_NE(word, std::exchange(last, word));
    AnyOf(steps);
  }
}

TEST_F(SoundToolsTest, ASourceThatHasGoneStopsNobody) {
  Ref<AudioSource> gone;
  Sound::PlayAudio(gone, 1);
  Sound::PlayAudio(gone, 1, true);
  Sound::ReplaceClipAndPlayAudio(gone, nullptr, 1);
  AudioMixer::Play(gone, {{}}, 0);
  Happens("went on");
  EXPECT_EQ(Take(), "went on\n");
}

}  // namespace
