/*
 * Checks how Audio turns a string into a clip on a source, how pitches and repeated sounds vary,
 * and how AudioMixer plays from its tables. A string holds either numbers split by dashes or the
 * name of a sound; depending on the mistake, a wrong one is silent, falls back to index 0 or is
 * reported in faults. Random choices are repeated many times and gathered in sets, which shows
 * both what comes and what must not.
 */
#include "game/sound/audio.h"

#include <set>

#include "game/sound/recorded_pitches.h"
#include "tests/game/sound/audio_stage.h"

namespace {

using AudioTest = AudioStage;

TEST_F(AudioTest, IndexStringsNameSounds) {
  std::string clips;
  // With 21 clips the last index is 20, so the table below can test both sides of the limit and
  // numbers of two digits.
  for (int i = 0; i < 21; ++i) {
    MakeClip(std::to_string(i), 1);
    clips += Log::Join(i ? ", \"" : "\"", i, "\"");
  }
  OpenChapter(R"({"name": "bell", "AudioSource": [{}, {}, {}], "Audio": {"audioClips": [)" + clips +
              "]}}");
  Ref<Audio> audio = FindNamed("bell")->Get<Audio>();
  // Both methods have the same signature, so one table can hold pointers to either.
  auto play = &Audio::PlayAudio_Source_Audio;
  auto draw = &Audio::RandomizeAudio_Source_startIndex_endIndex;
  // A piece that is empty, too large or not wholly a number counts as 0, so "1-2x" plays clip 0;
  // spaces around a number do no harm. A source or clip out of range gives silence, as does a
  // string without a dash. Playing ignores what follows the second piece. Drawing needs exactly
  // three and includes both ends, and the end must exist: "0-19-21" is silent although 19 and 20
  // are there.
  struct {
    void (Audio::*ask)(const std::string&);
    const char* name;
    const char* heard;  // all that may come, by source and clip
  } cases[] = {
      {play, "0-20", "0:20 "},
      {play, "0-21", ""},
      {play, "3-0", ""},
      {play, "3", ""},
      {play, "", ""},
      {play, "a-b", "0:0 "},
      {play, "x-3", "0:3 "},
      {play, "-0", "0:0 "},
      {play, "0-2-junk", "0:2 "},
      {play, "0-0-3", "0:0 "},
      {play, " 1 - 2 ", "1:2 "},
      {play, "1-2x", "1:0 "},
      {play, "1-99999999999", "1:0 "},
      {draw, "1-1-4", "1:1 1:2 1:3 1:4 "},
      {draw, "2-5-5", "2:5 "},
      {draw, "0-19-21", ""},
      {draw, "1-2", ""},
      {draw, "1-2-3-4", ""},
  };
  for (const auto& [ask, name, heard] : cases) {
    std::set<std::string> sounds;
    // If four clips are drawn evenly, a hundred rounds miss one of them about once in 10^12 runs.
    for (int times = 0; times < 100; ++times) {
      (*audio.*ask)(name);
      for (int i = 0; i < 3; ++i) {
        AudioSource& source = *audio->GetAudiosource(i);
        if (source.playing()) sounds.insert(Log::Join(i, ":", source.clip->path(), " "));
        // Stopped here, or the next round would count this sound again.
        source.Stop();
      }
    }
    std::string all;
    for (const std::string& sound : sounds) all += sound;
    EXPECT_EQ(all, heard) << name;
  }
}

TEST_F(AudioTest, SoundsHaveNames) {
  for (const char* clip : {"ropes/creak_0", "ropes/creak_1", "ropes/snap", "step_9"}) {
    // The folder must exist before a clip is written into it; creating it once more changes
    // nothing.
    std::filesystem::create_directories(folder_ / "sounds/ropes");
    MakeClip(clip, 1);
  }
  // "ropes/creak" stands for its numbered clips, and a sound is called by the last part of its
  // path unless it has a name of its own. Without "source" it plays on source 0.
  OpenChapter(R"({"name": "rope", "AudioSource": [{}, {}], "Audio": {"audioClips": [
      "ropes/creak", {"clip": "ropes/snap", "source": 1}, {"clip": "step_9", "name": "foot"}]}})");
  Ref<Audio> rope = FindNamed("rope")->Get<Audio>();
  auto heard = [&rope](const char* name) {
    std::set<std::string> sounds;
    for (int times = 0; times < 50; ++times) {
      rope->PlayAudio_Source_Audio(name);
      for (int i = 0; i < 2; ++i) {
        AudioSource& source = *rope->GetAudiosource(i);
        if (source.playing()) sounds.insert(Log::Join(i, ":", source.clip->path(), " "));
        source.Stop();
      }
    }
    std::string all;
    for (const std::string& sound : sounds) all += sound;
    return all;
  };
  EXPECT_EQ(heard("creak"), "0:ropes/creak_0 0:ropes/creak_1 ");
  EXPECT_EQ(heard("creak_1"), "0:ropes/creak_1 ");
  EXPECT_EQ(heard("snap"), "1:ropes/snap ");
  EXPECT_EQ(heard("foot"), "0:step_9 ");
  EXPECT_EQ(faults, std::vector<std::string>());
  rope->Sound("tear");
  EXPECT_EQ(faults, std::vector<std::string>{
                        "rope: there is no sound \"tear\"; there is creak, snap, foot"});
}

// What walks on four legs says four names in turn.
TEST_F(AudioTest, NoNameIsSaidTwiceInTheSameWay) {
  std::filesystem::create_directories(folder_ / "sounds");
  for (const char* clip : {"left_0", "left_1", "right_0", "right_1"}) MakeClip(clip, 1);
  OpenChapter(R"({"name": "feet", "AudioSource": {}, "Audio": {"audioClips": [
      "left_0", "left_1", "right_0", "right_1"]}})");
  Ref<Audio> feet = FindNamed("feet")->Get<Audio>();
  std::map<std::string, std::string> last;
  for (int step = 0; step < 40; ++step) {
    std::string foot = step % 2 ? "left" : "right";
    feet->Sound(foot);
    std::string now = feet->GetAudiosource(0)->clip->path();
    // The exchange returns the clip that this foot had before and stores the new one; at a foot's
    // first step it returns an empty string. With two clips a name has to alternate, even though
    // the other foot sounds in between.
    EXPECT_NE(std::exchange(last[foot], now), now) << "at step " << step;
  }
}

TEST_F(AudioTest, AClipAsksOnlyForSoundsThatThereAre) {
  MakeClip("snap", 1);
  Give("animations/rope.json",
       R"({"states": {"torn": {"length": 1, "events": {"0.5": {"Sound": "tear"}}}}})");
  Give("scenes/rope.json", R"({"objects": [{"name": "rope", "Animator": {"controller": "rope"},
      "AudioSource": {}, "Audio": {"audioClips": ["snap"]}}]})");
  // The test runs no frames of its own: the event is due at 0.5, yet its missing sound already
  // makes the opening fail.
  EXPECT_FALSE(Open("rope"));
  ASSERT_FALSE(faults.empty());
  EXPECT_NE(faults[0].find("there is no sound \"tear\"; there is snap"), std::string::npos)
      << faults[0];
}

TEST_F(AudioTest, ASoundIsNeverAsHighAsTheLastOne) {
  OpenChapter(R"({"name": "bomb", "AudioSource": {}, "Audio": {}, "RecordedPitches": {}})");
  Ref<Audio> audio = FindNamed("bomb")->Get<Audio>();
  AudioSource& source = *audio->GetAudiosource(0);
  std::set<int> pitches;
  for (int i = 0; i < 300; ++i) {
    // Pitches are compared as whole hundredths, so rounding errors in the floats do not count as a
    // difference.
    int last = Round(source.pitch * 100);
    audio->ApplyRandomPitch(source, false, 1, true);
    ASSERT_NE(Round(source.pitch * 100), last);
    ASSERT_EQ(RecordedPitches::GetLastRecordedPitch("bomb"), source.pitch);
    pitches.insert(Round(source.pitch * 100));
  }
  EXPECT_EQ(pitches, (std::set<int>{90, 95, 100, 105, 110}));
  EXPECT_EQ(RecordedPitches::GetLastRecordedPitch("another"), 1);
  std::string walk;
  // The index is counted per name and wraps at the given length: 0, 1, 2, then 0 again.
  for (int i = 0; i < 5; ++i) walk += std::to_string(RecordedPitches::GetArrayIndex("bomb", 3));
  EXPECT_EQ(walk, "01201");
}

TEST_F(AudioTest, TheMixersTablesOutliveItAndHoldItsMasterVolume) {
  MakeClip("pull", 1);
  OpenChapter(R"({"name": "mixer", "AudioMixer": {"masterVolume": 0.5, "leverAudio": [
                     {"clip": "pull", "volume": 0.8}, {"clip": "pull", "name": "catch"},
                     {"clip": "pull", "name": "resist"}]}},
                 {"name": "lever", "AudioSource": {}})");
  EXPECT_EQ(
      faults,
      std::vector<std::string>{
          "mixer: AudioMixer.leverAudio lacks the sound \"strain\"; it has pull, catch, resist"});
  Destroy(FindNamed("mixer"));
  Frames(1);
  AudioSource& source = *FindNamed("lever")->Get<AudioSource>();
  // The volume climbs from 0.1 to 0.25, which is the 0.5 asked for times the master volume of 0.5;
  // the entry's own 0.8 has no part in it.
  AudioMixer::Play(source, AudioMixer::staticLeverAudio, "pull", {.loop = true, .volume = 0.5f});
  EXPECT_EQ(State(source), "plays pull at 0, volume 0.1");
  AudioMixer::Play(source, AudioMixer::staticLeverAudio, "strain");
  // Neither this call nor the one for the missing strain disturbs pull: its position of 0.2 after
  // two frames shows that it was not started again.
  AudioMixer::Play(source, AudioMixer::staticLeverAudio, "catch", {.interrupts = false});
  Frames(2, 0.1f);
  EXPECT_EQ(State(source), "plays pull at 0.2, volume 0.25");
}

}  // namespace
