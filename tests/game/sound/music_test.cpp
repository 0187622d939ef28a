/*
 * Follows the menu's music sources while music is switched, faded, hushed and stopped. The fixture
 * loads old as the main music without starting it; the tests then act through Menu or through
 * base, whose clips are old, new and hate at indexes 0 to 2. A cross-fade needs two sources, one
 * for the music that comes and one for the music that goes, and Watch notes both after each frame.
 * Several values are static, so tests set them before use or put them back.
 */
#include <map>
#include <sstream>

#include "engine/sound/loudspeaker.h"
#include "game/hero/hero_controller.h"
#include "game/play/rules.h"
#include "game/play/stage.h"
#include "game/sound/audio.h"
#include "tests/game/sound/audio_stage.h"

namespace {

constexpr float kFrame = 0.1f;

class MusicTest : public AudioStage {
 protected:
  MusicTest() {
    for (const char* clip : {"old", "new", "hate"}) MakeClip(clip);
    // The same clip can have two volumes: old has 0.5 in the mixer but none in the Audio, so it is
    // louder when base brings it back.
    OpenChapter(R"(
        {"name": "mixer", "AudioMixer": {"gameMusic": [{"clip": "old", "volume": 0.5},
                                                       {"clip": "hate", "volume": 0.3}]}},
        {"name": "music", "AudioSource": {},
         "Audio": {"audioClips": ["old", {"clip": "new", "volume": 0.4}, "hate"]}})");
    Frames(1, kFrame);
    base = FindNamed("music")->Get<Audio>();
    Menu::LoadMainMusicAudio(false);
    Menu::volumeChangeSpeed = 0;
  }

  static AudioSource& Music() { return *Menu::audioSources[Menu::kGameMusic]; }

  // Lets the music play on, and tells frame by frame what becomes of it.
  void Watch(int frames) {
    while (frames-- > 0) {
      Frames(1, kFrame);
      Happens(State(Music()), " | ", State(*Menu::audioSources[Menu::kOldMusic]));
    }
  }

  Ref<Audio> base;
};

TEST_F(MusicTest, TheOldMusicGoesOnWhileTheNewOneComes) {
  Menu::PlayMusic(false);
  Watch(1);
  // A fade of 0.8 seconds moves 0.125 a frame, shown as 0.13. In the fourth frame that counts, new
  // is held at its own 0.4 while old reaches 0 and stops.
  base->CrossFadeMusicClips(1, 0.8f);
  Watch(3);
  // While the stage is still the fade waits but the clips do not: the positions go on and the
  // volumes stay at 0.38 and 0.13.
  Stage::still = true;
  Stage::Settle();
  Watch(2);
  Stage::still = false;
  Stage::Settle();
  Watch(3);
  EXPECT_EQ(Take(),
            "plays old at 0.1, volume 0.5 | holds nothing at 0, volume 1\n"
            "plays new at 0.1, volume 0.13 | plays old at 0.2, volume 0.38\n"
            "plays new at 0.2, volume 0.25 | plays old at 0.3, volume 0.25\n"
            "plays new at 0.3, volume 0.38 | plays old at 0.4, volume 0.13\n"
            "plays new at 0.4, volume 0.38 | plays old at 0.5, volume 0.13\n"
            "plays new at 0.5, volume 0.38 | plays old at 0.6, volume 0.13\n"
            "plays new at 0.6, volume 0.4 | holds old at 0, volume 0\n"
            "plays new at 0.7, volume 0.4 | holds old at 0, volume 0\n"
            "plays new at 0.8, volume 0.4 | holds old at 0, volume 0\n");
}

// A word that is spelled and taken apart at once brings its music for a moment.
TEST_F(MusicTest, NoMusicBreaksOffWhenItChangesAgainSoon) {
  Menu::PlayMusic(false);
  Watch(1);
  base->CrossFadeMusicClips(1, 1);
  Watch(2);
  // As old is still fading out, the two sources swap parts: it goes on from 0.3 seconds and rises
  // from the 0.3 it had sunk to, instead of beginning again.
  base->CrossFadeMusicClips(0, 1);
  Watch(2);
  base->CrossFadeMusicClips(1, 1);
  Watch(1);
  // This would take three sources. Old, at 0.4, goes on fading, and new, at 0.1, gives way to
  // hate.
  base->CrossFadeMusicClips(2, 1);
  Watch(1);
  EXPECT_EQ(Take(),
            "plays old at 0.1, volume 0.5 | holds nothing at 0, volume 1\n"
            "plays new at 0.1, volume 0.1 | plays old at 0.2, volume 0.4\n"
            "plays new at 0.2, volume 0.2 | plays old at 0.3, volume 0.3\n"
            "plays old at 0.4, volume 0.4 | plays new at 0.3, volume 0.1\n"
            "plays old at 0.5, volume 0.5 | holds new at 0, volume 0\n"
            "plays new at 0.1, volume 0.1 | plays old at 0.6, volume 0.4\n"
            "plays hate at 0.1, volume 0.1 | plays old at 0.7, volume 0.3\n");
}

TEST_F(MusicTest, WhoeverNeedsRoomHushesBothAndAFadeWithoutTimeIsOver) {
  Menu::PlayMusic(false);
  base->CrossFadeMusicClips(1, 10);
  Frames(4, kFrame);
  // Hushed, both sink to 0 though new was on its way up. It keeps playing, and ten frames after
  // its start it is at 1.
  Stage::hushed.By(*base);
  Frames(5, kFrame);
  Watch(1);
  Stage::hushed.LetGo(*base);
  // A time of 0 gives the full volume in the next frame. That is 1 here, as base's list sets no
  // volume for old.
  base->CrossFadeMusicClips(0, 0);
  Watch(2);
  EXPECT_EQ(Take(),
            "plays new at 1, volume 0 | holds old at 0, volume 0\n"
            "plays old at 0.1, volume 1 | holds new at 0, volume 0\n"
            "plays old at 0.2, volume 1 | holds new at 0, volume 0\n");
}

TEST_F(MusicTest, FadesGoWhereTheyWereSentLast) {
  // Up and down move by 1 a second between 0 and the music's 0.5, so down for 0.7 ends at 0 and up
  // for 0.2 after it gives 0.2. After a stop the music begins again, while a pause keeps its
  // position, even if a stop follows. Loading what already plays changes nothing; other music
  // starts at volume 0.
  struct {
    const char* story;  // a number lets so many seconds pass
    const char* end;
  } cases[] = {
      {"play 0.2", "plays old at 0.2, volume 0.5"},
      {"play down 0.7", "plays old at 0.7, volume 0"},
      {"play down 0.7 up 0.2", "plays old at 0.9, volume 0.2"},
      {"up 0.3", "plays old at 0.3, volume 0.3"},
      {"up 0.8", "plays old at 0.8, volume 0.5"},
      {"play 0.2 stop 0.1 up 0.2", "plays old at 0.2, volume 0.2"},
      {"play 0.2 pause stop", "holds old at 0.2, volume 0.5"},
      {"play 0.2 pause 0.1 play 0.1", "plays old at 0.3, volume 0.5"},
      {"play 0.2 load 0.1", "plays old at 0.3, volume 0.5"},
      {"play 0.2 other load 0.1", "plays new at 0.1, volume 0"},
      {"play 0.2 leave enter 0.1", "plays old at 0.1, volume 0.5"},
  };
  // Lambdas without captures convert to plain function pointers, which is what the map holds.
  std::map<std::string, void (*)()> acts = {
      {"play", [] { Menu::PlayMusic(false); }},
      {"pause", [] { Menu::PauseMusic(); }},
      {"stop", [] { Menu::StopMusic(); }},
      {"up", [] { Menu::MusicVolumeUp(true, 1); }},
      {"down", [] { Menu::MusicVolumeUp(false, 1); }},
      {"load", [] { Menu::LoadMainMusicAudio(true); }},
      {"other",
       [] {
         AudioMixer::SetMainMusic({Load<AudioClip>("new"), 0.4f});
       }},
      {"leave", [] { GameFlow::Instance()->EnableMusicAudioSources(false); }},
      {"enter", [] { GameFlow::Instance()->EnableMusicAudioSources(true); }},
  };
  for (const auto& [story, end] : cases) {
    // The stories share one chapter, so mixer, speed, clip and volume are brought back to the same
    // start before each.
    AudioMixer::SetMainMusic({Load<AudioClip>("old"), 0.5f});
    Menu::volumeChangeSpeed = 0;
    Music().Stop();
    Music().clip = Load<AudioClip>("old");
    Music().volume = 0;
    std::istringstream steps(story);
    for (std::string step; steps >> step;) {
      // A step that is no known act is read as seconds, and a misspelt one makes stof throw.
      // Rounding is needed because a quotient such as 0.7 / 0.1 may come out just below 7 in
      // floats.
      if (acts.count(step)) acts[step]();
      else Frames(std::lround(std::stof(step) / kFrame), kFrame);
    }
    EXPECT_EQ(State(Music()), end) << story;
  }
}

TEST_F(MusicTest, TheHateMusicSoundsOnTopInItsSegmentOnly) {
  AudioSource& special = *Menu::audioSources[Menu::kSpecialMusic];
  for (auto [rule, end] : {std::pair{Rule::silent_hate, "silent"},
                           {Rule::hate_music, "plays hate at 0.1, volume 0.3"},
                           {Rule::hate_and_fear, "plays hate at 0.1, volume 0.3"}}) {
    LetHold({rule});
    // Otherwise music from the case before could still play and pass for a start.
    Menu::StopSpecialMusic();
    base->StartHateMusic();
    Frames(1, kFrame);
    EXPECT_EQ(special.playing() ? State(special) : "silent", end);
    EXPECT_EQ(Hero::fearAndHateFightStarted, rule == Rule::hate_and_fear);
  }
  // The flag is static and would stay set for the tests that follow.
  Hero::fearAndHateFightStarted = false;
  // It sinks from 0.3 to 0 in three frames and stays there for one; two more bring it up to 0.2.
  // It plays on while silent, hence 0.1 + 0.4 + 0.2 = 0.7.
  Menu::SpecialMusicVolumeUp(false, 1, 1);
  Frames(4, kFrame);
  Menu::SpecialMusicVolumeUp(true, 1, 1);
  Frames(2, kFrame);
  EXPECT_EQ(State(special), "plays hate at 0.7, volume 0.2");
  Menu::SpecialMusicVolumeUp(false, 1, 1);  // whoever comes after a fade is as loud as ever
  Frames(3, kFrame);
  base->StartHateMusic();
  Frames(1, kFrame);
  EXPECT_EQ(State(special), "plays hate at 0.1, volume 0.3");
}

TEST_F(MusicTest, TheNewMusicComesThoughItsHolderGoes) {
  Menu::PlayMusic(false);
  Frames(1, kFrame);
  // The 10 acts as a speed, not a time: 1 a frame takes new to its 0.4 at once, where ten seconds
  // would give 0.03. The fade must not depend on base's object, which is destroyed before the next
  // frame.
  base->SwitchAndFadeMainIn(1, 10);
  Destroy(base->object());
  Frames(3, kFrame);
  EXPECT_EQ(State(Music()), "plays new at 0.3, volume 0.4");
  EXPECT_FALSE(Music().mute);
}

TEST_F(MusicTest, NobodyHearsThatTheMusicChangesHands) {
  std::string file = folder_ / "heard.wav";
  Menu::PlayMusic(false);
  Loudspeaker::Open(true, file);
  Frames(5, kFrame);
  base->SwitchMusicClips(1);
  Frames(5, kFrame);
  Loudspeaker::Close();
  std::vector<float> heard = ReadWav(file), loudness;
  constexpr size_t kSamples = 2 * kHeardRate / 10;  // of a frame
  // The clips are even tones of equal strength, so the loudness of a tenth of a second follows the
  // volume of the source.
  for (size_t begin = 0; begin + kSamples <= heard.size(); begin += kSamples) {
    float sum = 0;
    for (size_t i = 0; i < kSamples; ++i) sum += heard[begin + i] * heard[begin + i];
    loudness.push_back(std::sqrt(sum / kSamples));
  }
  ASSERT_EQ(loudness.size(), 10);
  // Without this a recording of pure silence would pass as even.
  EXPECT_GT(loudness[1], 0.1f);
  // The first tenth is left out. The switch falls in the middle, and new at its listed 0.4 would
  // be a fifth quieter than old at 0.5, so the limit of 5% shows that the volume stays as it was.
  for (int i = 1; i < 10; ++i) EXPECT_NEAR(loudness[i], loudness[1], 0.05f * loudness[1]) << i;
}

}  // namespace
