// A chapter that is all sound: clips that are even tones, and the menu that plays their music.
#pragma once
#include <cmath>

#include "game/play/game_flow.h"
#include "game/sound/audio_mixer.h"
#include "tests/engine/sound/wav.h"
#include "tests/playground.h"

class AudioStage : public Playground {
 protected:
  ~AudioStage() override { AudioMixer::staticGameMusic.clear(); }  // the next test has other clips

  void MakeClip(const std::string& name, int seconds = 60) {
    constexpr int kRate = 4000;
    std::vector<float> tone(seconds * kRate);
    for (int i = 0; i < std::ssize(tone); ++i) tone[i] = i / 20 % 2 ? 0.5f : -0.5f;
    WriteWav(folder_ / "sounds" / (name + ".wav"), tone, kRate);
  }

  // Opens a scene with these objects, beside a menu in which a chapter is played.
  void OpenChapter(const std::string& objects) {
    Give("scenes/chapter.json",
         R"({"objects": [{"name": "menu", "tag": "menu", "GameFlow": {}}, )" + objects + "]}");
    ASSERT_TRUE(Open("chapter"));
    GameFlow::Instance()->menuType = GameFlow::GAME_MENU;
    Menu::gameStarted = true;
    Menu::menuActive = false;
  }

  // What a source does, such as "plays theme at 1.5, volume 0.4".
  static std::string State(const AudioSource& source) {
    auto rounded = [](float number) { return std::round(number * 100) / 100; };
    return Log::Join(source.playing() ? "plays " : "holds ",
                     source.clip ? source.clip->path() : "nothing", " at ",
                     rounded(source.position()), ", volume ", rounded(source.volume));
  }
};
