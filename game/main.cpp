// The program: reads what the player or a developer asks for, and plays.
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>

#include "engine/engine.h"
#include "engine/log.h"
#include "engine/resources/content_check.h"
#include "game/foundation/developer_cfg.h"

namespace {

constexpr const char* kHelp = R"(vellix [options]
  --scene NAME          begin with this scene of content/scenes
  --size WIDTHxHEIGHT   of the window or the picture (1280x720)
  --saves FOLDER        keep settings and progress there
  --desktop             menus and keys in place of the touch controls
  --check               load all content, report what is wrong in it, and end

Without a screen, in simulated time and much faster than real time:
  --headless            no window and no loudspeaker
  --seconds N           end after so many seconds of play
  --picture T:FILE.png  save a picture at second T; may be given several times
  --sound FILE.wav      save all that is heard
  --script FILE         play keys, pads and touches from a file
)";

// Reads "WIDTHxHEIGHT" or "T:FILE" at the mark; false when there is none.
bool Split(const std::string& text, char mark, std::string& left, std::string& right) {
  size_t at = text.find(mark);
  if (at == text.npos) return false;
  left = text.substr(0, at);
  right = text.substr(at + 1);
  return true;
}

bool Read(int count, char** words, Options& options, bool& check) {
  for (int i = 1; i < count; ++i) {
    std::string word = words[i], left, right;
    if (word == "--headless") {
      options.headless = true;
      continue;
    }
    if (word == "--desktop") {
      DeveloperCfg::mobile = false;
      continue;
    }
    if (word == "--check") {
      check = true;
      continue;
    }
    if (i + 1 == count) return false;
    std::string value = words[++i];
    if (word == "--scene") {
      options.scene = value;
    } else if (word == "--saves") {
      options.saves = value;
    } else if (word == "--script") {
      options.script = value;
    } else if (word == "--sound") {
      options.sound = value;
    } else if (word == "--seconds") {
      options.seconds = std::atof(value.c_str());
    } else if (word == "--size" && Split(value, 'x', left, right)) {
      options.width = std::atoi(left.c_str());
      options.height = std::atoi(right.c_str());
    } else if (word == "--picture" && Split(value, ':', left, right)) {
      options.pictures.push_back({std::atof(left.c_str()), right});
    } else {
      return false;
    }
  }
  return options.width > 0 && options.height > 0;
}

}  // namespace

int main(int count, char** words) {
  Options options;
  bool check = false;
  if (!Read(count, words, options, check)) {
    std::fputs(kHelp, stderr);
    return 2;
  }
  return check ? CheckContent(options) : Engine::Run(options);
}
