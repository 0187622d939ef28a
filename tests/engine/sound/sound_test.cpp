/*
 * Checks what is played by letting frames pass and then looking either at the position a source
 * reports or at the samples of a recording. Tones are written as sound files, loaded by name and
 * given to sources. Record() sends the sound to a file, and Heard() closes the loudspeaker before
 * it reads that file, so a test that wants to hear more has to record anew. Samples lie left and
 * right in turn: a second is 96000 values, and a step of two stays on one side.
 */
#include "engine/sound/loudspeaker.h"

#include <cmath>
#include <map>
#include <sstream>

#include "engine/sound/audio_listener.h"
#include "engine/sound/audio_source.h"
#include "engine/sound/reverb_zone.h"
#include "tests/engine/sound/wav.h"
#include "tests/playground.h"

namespace {

constexpr float kFrame = 0.05f;

class SoundTest : public Playground {
 protected:
  // The sources hold clips, so the scene is left before the unused ones are unloaded. Names return
  // with other contents: "clip" lasts 1 s in one test and 0.1 s in another.
  ~SoundTest() override {
    Loudspeaker::SetPaused(false);
    Loudspeaker::Close();
    Play::LeaveScene();
    Resources::UnloadUnused();  // the next test has clips of its own
  }

  // A tone of 100 Hz that starts and ends at 0.
  Loaded<AudioClip> Tone(const std::string& name, float seconds = 1) {
    // One wave takes 480 samples, so any multiple of 0.01 s holds whole waves and loops without a
    // jump: 0.03 s is 1440 samples, three waves.
    std::vector<float> samples(static_cast<size_t>(seconds * kHeardRate));
    for (size_t i = 0; i < samples.size(); ++i)
      samples[i] = 0.5f * std::sin(6.2831853f * 100 * static_cast<float>(i) / kHeardRate);
    WriteWav(folder_ / "sounds" / (name + ".wav"), samples, kHeardRate);
    return Load<AudioClip>(name);
  }
  AudioSource& Source(const Loaded<AudioClip>& clip, vec2 place = vec2(0)) {
    Ref<Object> object = MakeObject("source");
    object->transform().SetPosition(place);
    AudioSource& source = object->Add<AudioSource>();
    source.clip = clip;
    return source;
  }

  void Record() { Loudspeaker::Open(true, folder_ / "heard.wav"); }
  std::vector<float> Heard() {
    Loudspeaker::Close();
    return ReadWav(folder_ / "heard.wav");
  }
};

float Peak(const std::vector<float>& samples) {
  float peak = 0;
  for (float sample : samples) peak = std::max(peak, std::abs(sample));
  return peak;
}

TEST_F(SoundTest, SourcesKeepTheirOwnStateAndPlace) {
  Loaded<AudioClip> clip = Tone("clip"), other = Tone("other");
  // The clips last 1 s: "play 1.1" runs past the end and stands at 0 again, while with "loop" it
  // wraps to 0.1. "later 0.35" runs seven frames, four of them for the delay of 0.2 s, and yet 0.1
  // is expected, not 0.15. A stall right after "play" counts as 0.1 s (0.3 less 0.2), one in the
  // middle as its full 0.5 s.
  struct {
    const char* story;  // a number lets so many seconds pass
    const char* end;
  } cases[] = {
      {"play 0.2", "plays at 0.2"},
      {"play 0.2 play 0.1", "plays at 0.1"},
      {"play 0.2 pause 0.3", "still at 0.2"},
      {"play 0.2 pause play 0.1", "plays at 0.3"},
      {"play 0.2 pause now 0.1", "plays at 0.3"},
      {"play 0.2 pause later 0.35", "plays at 0.1"},
      {"play 0.2 stop", "still at 0"},
      {"play 1.1", "still at 0"},
      {"loop play 1.1", "plays at 0.1"},
      {"play 0.2 same 0.1", "plays at 0.3"},
      {"play 0.2 other", "still at 0"},
      {"play 0.2 other 0.1 play 0.1", "plays at 0.1"},
      {"play 0.2 pause other play 0.1", "plays at 0.1"},
      {"other seek play 0.1", "plays at 0.6"},
      {"seek play 0.1", "plays at 0.6"},
      {"play 0.2 seek 0.1", "plays at 0.6"},
      {"play 0.2 seek stop play 0.1", "plays at 0.1"},
      {"later 0.1", "plays at 0"},
      {"later 0.1 later 0.15", "plays at 0"},
      {"later 0.35", "plays at 0.1"},
      {"later 0.1 play 0.05", "plays at 0.05"},
      {"later 0.1 stop 0.3", "still at 0"},
      {"fast play 0.2", "plays at 0.4"},
      {"mute play 0.2", "plays at 0.2"},
      {"halt play 0.2", "plays at 0.2"},
      {"play 0.2 hold 0.3", "plays at 0.2"},
      {"hold play 0.3", "plays at 0"},
      {"hold play 0.3 go 0.1", "plays at 0.1"},
      {"play 0.2 stall", "plays at 0.7"},
      {"play stall 0.2", "plays at 0.3"},
      {"back play 0.2", "plays at 0"},
      {"off play on 0.1", "still at 0"},
      {"play 0.2 off on 0.1", "still at 0"},
      {"auto off on 0.1", "plays at 0.1"},
      {"bare play 0.1", "still at 0"},
  };
  // "same" loads the clip that is already set, so the source plays on; "other" really changes it,
  // which puts the position back to 0.
  std::map<std::string, void (*)(AudioSource&)> acts = {
      {"play", [](AudioSource& s) { s.Play(); }},
      {"pause", [](AudioSource& s) { s.Pause(); }},
      {"stop", [](AudioSource& s) { s.Stop(); }},
      {"later", [](AudioSource& s) { s.PlayIn(0.2f); }},
      {"now", [](AudioSource& s) { s.PlayIn(0); }},
      {"seek", [](AudioSource& s) { s.SetPosition(0.5f); }},
      {"loop", [](AudioSource& s) { s.loop = true; }},
      {"fast", [](AudioSource& s) { s.pitch = 2; }},
      {"back", [](AudioSource& s) { s.pitch = -1; }},
      {"mute", [](AudioSource& s) { s.mute = true; }},
      {"auto", [](AudioSource& s) { s.autoplay = true; }},
      {"same", [](AudioSource& s) { s.clip = Load<AudioClip>("clip"); }},
      {"other", [](AudioSource& s) { s.clip = Load<AudioClip>("other"); }},
      {"bare", [](AudioSource& s) { s.clip = nullptr; }},
      {"off", [](AudioSource& s) { s.object().SetActive(false); }},
      {"on", [](AudioSource& s) { s.object().SetActive(true); }},
      {"hold", [](AudioSource&) { Loudspeaker::SetPaused(true); }},
      {"go", [](AudioSource&) { Loudspeaker::SetPaused(false); }},
      {"stall", [](AudioSource&) { Engine::Frame(0.5f); }},
      {"halt", [](AudioSource&) { Time::SetScale(0); }},
  };
  for (bool heard : {false, true}) {
    if (heard) Record();
    for (const auto& [story, end] : cases) {
      AudioSource& source = Source(clip);
      std::istringstream steps(story);
      for (std::string step; steps >> step;) {
        // Whatever is no act is read as seconds. Rounding matters, as 0.35f / 0.05f may fall just
        // short of 7 and would lose a frame if cut off.
        if (acts.count(step)) acts[step](source);
        else Frames(std::lround(std::stof(step) / kFrame), kFrame);
      }
      float position = std::round(source.position() * 1000) / 1000;
      EXPECT_EQ(Log::Join(source.playing() ? "plays" : "still", " at ", position), end) << story;
      // "hold" and "halt" change the whole game, not the source, and would reach into the next
      // story.
      Loudspeaker::SetPaused(false);
      Time::SetScale(1);
      Destroy(&source.object());
      Frames(1);
    }
  }
}

TEST_F(SoundTest, PlayGoesOnWithoutADevice) {
  // OpenAL Soft takes its choice of drivers from this variable, so it has to be set before the
  // loudspeaker opens.
  setenv("ALSOFT_DRIVERS", "none", 1);
  Loudspeaker::Open(false);
  EXPECT_EQ(faults, std::vector<std::string>{"no sound device: the game plays on in silence"});
  AudioSource& source = Source(Tone("clip"));
  source.Play();
  Frames(4, kFrame);
  EXPECT_NEAR(source.position(), 0.2f, 0.001f);
}

TEST_F(SoundTest, LongClipsMayGoWhileTheyAreRead) {
  setenv("ALSOFT_DRIVERS", "null", 1);  // a loudspeaker that nobody hears
  Loudspeaker::Open(false);
  // After each round only the source has held the clip, so destroying it lets the clip be
  // unloaded. Even 100 frames are just 5 s of 11, so the clip goes in the middle of its sound.
  for (int frames : {1, 1, 100}) {
    AudioSource& source = Source(Tone(Log::Join("long", frames), 11));
    source.Play();
    Frames(frames, kFrame);
    EXPECT_TRUE(source.playing());
    Destroy(&source.object());
    Frames(1, kFrame);
    Resources::UnloadUnused();
  }
  // This one is left playing, so that the fixture closes everything while the clip is still being
  // read.
  Source(Tone("last", 11)).Play();
  Frames(1, kFrame);
}

TEST_F(SoundTest, LoudnessFollowsTheNearestEar) {
  Loaded<AudioClip> clip = Tone("clip");
  // Between near (10) and far (20) loudness falls in a straight line: at 15 it is (20 - 15) / 10 =
  // 0.5, at 17.5 it is 0.25. With ears at 0 and 25, a source at 30 is 5 from the nearest and so at
  // full loudness. The case without ears relies on the one before it. A blend of 0.5 takes away
  // half of the loss.
  struct {
    std::vector<float> ears;
    float place, blend, expected;
  } cases[] = {
      {{0}, 5, 1, 1},  {{0}, 15, 1, 0.5f},    {{0}, -17.5f, 1, 0.25f},
      {{0}, 30, 1, 0}, {{0, 25}, 30, 1, 1},   {{}, 30, 1, 1},  // where the last ear was
      {{0}, 30, 0, 1}, {{0}, 30, 0.5f, 0.5f},
  };
  Record();
  AudioSource& flat = Source(clip);
  flat.Play();
  Frames(2, kFrame);
  float full = Peak(Heard());
  EXPECT_GT(full, 0.2f);
  flat.Stop();
  for (const auto& [ears, place, blend, expected] : cases) {
    std::vector<Ref<Object>> heads;
    for (float x : ears) {
      heads.push_back(MakeObject("head"));
      heads.back()->Add<AudioListener>();
      heads.back()->transform().SetPosition(vec2(x, 0));
    }
    AudioSource& source = Source(clip, {place, 0});
    source.blend = blend;
    source.near = 10;
    source.far = 20;
    source.spread = 180;
    Record();
    source.Play();
    Frames(2, kFrame);
    EXPECT_NEAR(Peak(Heard()) / full, expected, 0.01f) << place << " from " << ears.size();
    Destroy(&source.object());
    for (auto& head : heads) Destroy(head);
    Frames(1);
  }
}

TEST_F(SoundTest, PlacesEchoInTheirZone) {
  Loaded<AudioClip> clip = Tone("clip", 0.1f);
  Ref<Object> cave = MakeObject("cave"), hall = MakeObject("hall");
  cave->Add<ReverbZone>().seconds = 3;
  hall->Add<ReverbZone>().gain = 0;  // switched on last
  // Ten frames are 0.5 s and the tone ends after 0.1 s, so the second half of the recording holds
  // nothing but echo. That is why a silent zone can be compared with exactly 0.
  auto echo = [&](float blend) {
    Record();
    AudioSource& source = Source(clip);
    source.blend = blend;
    source.Play();
    Frames(10, kFrame);
    std::vector<float> heard = Heard();
    return Peak({heard.begin() + heard.size() / 2, heard.end()});
  };
  EXPECT_EQ(echo(1), 0);
  hall->SetActive(false);
  EXPECT_GT(echo(1), 0.005f);
  EXPECT_EQ(echo(0), 0) << "menus and music have no place";
  cave->SetActive(false);
  EXPECT_EQ(echo(1), 0);
}

TEST_F(SoundTest, NothingClicks) {
  AudioSource& source = Source(Tone("clip", 0.3f));
  source.loop = true;
  Record();
  // Each act is followed by 0.363 s, longer than the clip, so at normal pitch the loop's seam is
  // passed as well. Position 0.1037 lies 0.37 into a wave, where the sample is about 0.36: a bare
  // jump there would be far above the limit.
  void (*acts[])(AudioSource&) = {
      [](AudioSource& s) { s.Play(); },
      [](AudioSource& s) { s.SetPosition(0.1037f); },
      [](AudioSource& s) { s.volume = 0.3f; },
      [](AudioSource& s) { s.pitch = 0.7f; },
      [](AudioSource& s) { s.Pause(); },
      [](AudioSource& s) { s.Play(); },
      [](AudioSource&) { Loudspeaker::SetPaused(true); },
      [](AudioSource&) { Loudspeaker::SetPaused(false); },
      [](AudioSource& s) { s.Stop(); },
  };
  for (auto act : acts) {
    act(source);
    Frames(11, 0.033f);
  }
  std::vector<float> heard = Heard();
  float steepest = 0;
  for (size_t i = 2; i < heard.size(); ++i)
    steepest = std::max(steepest, std::abs(heard[i] - heard[i - 2]));
  EXPECT_LT(steepest, 0.008f) << "the tone itself rises by 0.004 from one sample to the next";
}

TEST_F(SoundTest, WhatIsFaintPlaysOnAndComesBack) {
  AudioSource& source = Source(Tone("clip"));
  source.loop = true;
  source.Play();
  // A second passes before the recording, so that a change of loudness has settled. The source
  // goes on between recordings, and as it loops it can't run out.
  auto heard = [&](bool faint) {
    Loudspeaker::SetFaint(faint);
    Frames(20, kFrame);
    Record();
    Frames(4, kFrame);
    return Peak(Heard());
  };
  float full = heard(false), faint = heard(true);
  EXPECT_GT(faint, 0.1f * full);
  EXPECT_LT(faint, 0.5f * full);
  source.clear = true;
  EXPECT_NEAR(heard(true), full, 0.001f);
  source.clear = false;
  EXPECT_NEAR(heard(false), full, 0.001f);
}

TEST_F(SoundTest, MusicSinksWhereItIsCutAndRisesWhereItGoesOn) {
  for (float length : {1, 10}) {  // one that is held, and one that is read while it sounds
    AudioSource& source = Source(Tone(Log::Join("music", length), length));
    source.loop = true;
    source.eases = 0.4f;
    Record();
    source.Play();
    for (bool mute : {false, true, false, true}) {
      source.mute = mute;
      Frames(10, kFrame);
    }
    std::vector<float> heard = Heard();
    auto at = [&](float second) {
      // The window is 1920 values, 960 for each side or 0.02 s: two whole waves, so its peak
      // doesn't depend on where it begins.
      auto begin = heard.begin() + 2 * std::lround(second * kHeardRate);
      return Peak({begin, begin + kHeardRate / 25});
    };
    float full = at(0.3f);
    EXPECT_GT(full, 0.2f);
    // The sound is on from 0 to 0.5 s and from 1 to 1.5 s, and muted in between and after. With an
    // ease of 0.4 s it is gone by 0.9 and back by 1.4, but the very first start is at full
    // loudness at once. The window at 1.98 ends exactly where the recording of 2 s does; a later
    // one would read past it.
    for (auto [second, share] : {std::pair{0.02f, 1.0f},
                                 {0.6f, 0.6f},
                                 {0.98f, 0},
                                 {1.2f, 0.6f},
                                 {1.45f, 1},
                                 {1.8f, 0.25f},
                                 {1.98f, 0}})
      EXPECT_NEAR(at(second) / full, share, 0.2f) << second << " of " << length;
    Destroy(&source.object());
  }
}

TEST_F(SoundTest, WhatMovesSomewhereIsSilentWhileTimeStandsAndMusicIsNot) {
  for (float blend : {0, 1}) {
    AudioSource& source = Source(Tone("clip"));
    source.loop = true;
    source.blend = blend;
    source.Play();
    Time::SetScale(0);
    Record();
    Frames(4, kFrame);
    EXPECT_EQ(Peak(Heard()) > 0.2f, blend == 0);
    Time::SetScale(1);
    Record();
    Frames(4, kFrame);
    EXPECT_GT(Peak(Heard()), 0.2f);
    Destroy(&source.object());
  }
}

TEST_F(SoundTest, ShortSoundsAreHeardEveryTime) {
  // The tick is shorter than a frame, so each frame has a start and an end of its own, and its
  // 4800 values are looked at separately.
  AudioSource& source = Source(Tone("tick", 0.03f));
  Record();
  for (int i = 0; i < 200; ++i) {
    source.Play();
    Frames(1, kFrame);
  }
  std::vector<float> heard = Heard();
  auto frame = static_cast<size_t>(2 * kFrame * kHeardRate);
  for (size_t i = 0; i < 200; ++i) {
    auto begin = heard.begin() + i * frame;
    ASSERT_GT(Peak({begin, begin + frame}), 0.2f) << i;
  }
}

TEST_F(SoundTest, WhatIsAtItsEndStaysSilent) {
  AudioSource& source = Source(Tone("clip"));
  Record();
  source.SetPosition(1);
  source.Play();
  Frames(4, kFrame);
  EXPECT_LT(Peak(Heard()), 0.01f);
}

TEST_F(SoundTest, TheLoudestOfManyAreHeard) {
  Loaded<AudioClip> clip = Tone("clip");
  std::vector<AudioSource*> crowd;
  for (int i = 0; i < 800; ++i) crowd.push_back(&Source(clip));
  Record();
  for (AudioSource* source : crowd) {
    source->loop = true;
    source->volume = 0.002f;
    source->Play();
  }
  Frames(4, kFrame);
  AudioSource& loud = Source(clip);
  loud.Play();
  Frames(4, kFrame);
  // Sources that aren't heard must still move on: four frames before the loud one and four with it
  // make 0.4 s.
  for (AudioSource* source : crowd) ASSERT_NEAR(source->position(), 0.4f, 0.001f);
  EXPECT_GT(Peak(Heard()), 0.2f);
}

TEST_F(SoundTest, TheSamePlayGivesTheSameSamples) {
  Loaded<AudioClip> clip = Tone("clip");
  std::vector<float> runs[2];
  for (auto& run : runs) {
    Record();
    AudioSource &near = Source(clip), &far = Source(clip, {3, 1});
    far.blend = 1;
    far.pitch = 1.3f;
    far.Play();
    Frames(7, 0.0333f);
    near.PlayOver(clip, 0.3f);
    near.PlayIn(0.1f);
    Frames(20, 0.0333f);
    run = Heard();
    Play::LeaveScene();
  }
  // A frame of 0.0333 s is 1598.4 samples. Dropping the fraction each time would lose 0.4 * 27,
  // about 11 samples on each side or 22 values, far more than the 2 allowed here.
  EXPECT_NEAR(runs[0].size(), 2 * 27 * 0.0333 * kHeardRate, 2);
  EXPECT_GT(Peak(runs[0]), 0.2f);
  EXPECT_EQ(runs[0], runs[1]);
}

// Music is read while it sounds, so the place where a piece or the whole begins again must not
// click.
TEST_F(SoundTest, ALongClipSoundsWithoutASeam) {
  AudioSource& source = Source(Tone("music", 10));
  source.loop = true;
  Record();
  source.Play();
  // One second remains before the end, so the 3 s that follow cross from the end to the beginning
  // and play 2 s more.
  source.SetPosition(9);
  Frames(60, kFrame);
  source.Stop();
  std::vector<float> heard = Heard();
  ASSERT_EQ(heard.size(), 2 * 3 * kHeardRate);
  float jump = 0;
  // The first 0.1 s is left out, as the start and the change of position fall there.
  for (size_t i = kHeardRate / 5; i < heard.size(); i += 2)
    jump = std::max(jump, std::abs(heard[i] - heard[i - 2]));
  EXPECT_GT(Peak(heard), 0.2f);
  // A sine rises by at most its peak times 2 pi * 100 / 48000 per sample; 1.2 leaves some room.
  EXPECT_LT(jump, Peak(heard) * 6.2831853f * 100 / kHeardRate * 1.2f);
}

}  // namespace
