// The engine's heart: sets everything up and runs the frames.
#pragma once
#include <functional>
#include <string>
#include <vector>

struct Options {
  std::string scene;  // played first; empty: the project's first
  std::string content = "content";
  std::string saves;      // folder of the preference store; empty: the user's own, headless none
  std::string script;     // a file of keys, pads and touches to be played
  bool headless = false;  // simulated time, no window, no loudspeaker
  bool edit = false;      // shows at once what changes in the content: see editing.h
  // What the game does for that. Before a scene is built anew it notes where the player is, and
  // gives what puts him back there. Changed texts it may show by itself.
  std::function<std::function<void()>()> stay;
  std::function<bool(const std::string& file)> show_text;
  // Somebody who plays by himself, before the player does. He calls for one frame after another,
  // each of the same length, until there are no more.
  std::function<void(const std::function<bool()>& next)> walker;
  double seconds = 0;  // ends after so much time; 0: when the player quits
  int width = 1280, height = 720;
  struct Picture {
    double at;         // seconds of real time since the start
    std::string file;  // PNG
  };
  std::vector<Picture> pictures;
  std::string sound;  // a WAV file of all that is heard; headless only
};

class Engine {
 public:
  static bool Begin(const Options& options);  // false, and a line in the log: something is missing
  static void Frame(float seconds);           // one frame, so much real time after the last
  static void End();
  // All of it: begins, runs frames at the project's rate until the end. The program's exit code is
  // 1 when anything went wrong on the way.
  static int Run(const Options& options);

  static void Quit();  // after this frame
  static bool quitting();

 private:
  static float unstepped_;  // game time that no physics step has covered yet
};
