// The program: reads what the player or a developer asks for, and plays.
#include <cstdio>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "engine/log.h"
#include "engine/number.h"
#include "engine/resources/content_check.h"
#include "engine/resources/resources.h"
#include "game/flow/places.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/screen_manager.h"
#include "game/play/game_flow.h"
#include "game/play/how_he_moves.h"
#include "game/play/story.h"
#include "game/walkthrough/walkthrough.h"
#include "game/walkthrough/ways.h"
#include "game/workshop/moves.h"
#include "game/world/staying.h"

namespace {

// Printed as it stands. Nothing ties it to the tables in Read, so a new option has to be entered
// in both.
constexpr const char* kHelp = R"(vellix [PLACE] [options]
  PLACE                 begin there: a segment of whichever chapter, such as "ridge", a place in
                        the middle of it, such as "ridge@56", or a scene
  --walk                see the segment being played by its walkthrough, then play on
  --scene NAME          begin with this scene of content/scenes
  --moves FIGURE        show the moves of a template, such as "hero", or some: "hero:walk,run"
  --edit                show at once whatever changes in the content
  --size WIDTHxHEIGHT   of the window or the picture (1280x720)
  --saves FOLDER        keep settings and progress there
  --desktop             menus for keys and pads, as on a PC
  --touch               buttons for thumbs, as on a telephone or a tablet
  --build KIND          as a build for "player" (with developers' keys, and without the logos),
                        "beta", "event" or "test"
  --debug               see the frame rate, where he is, the words that stand, and where he died,
                        and read in the log what the game does
  --check               load all content, report what is wrong in it, and end
  --help                tell all this, and end

Without a screen, in simulated time and much faster than real time:
  --headless            no window and no loudspeaker
  --seconds N           end after so many seconds of play
  --picture T:FILE.png  save a picture at second T; may be given several times
  --sound FILE.wav      save all that is heard
  --script FILE         play keys, pads and touches from a file

A D run, W jumps, Space takes hold, Return opens the board, H is a hint, Esc the menu,
F11 the full screen.
)";

// The place is kept as it was typed, besides the scene that BeginAt makes of it, because Walk
// looks up its walkthrough by that name.
struct Command {
  Options options;
  std::string place;
  bool check = false, walk = false, help = false;
  std::optional<bool> thumbs;  // play it; nobody has said: as they do on this device
};

// Reads the numbers or texts on both sides of a mark, such as "1280x720".
template <class Left, class Right>
bool ReadPair(const std::string& text, char mark, Left& left, Right& right) {
  // The type of out decides while compiling: a text is taken as it is and must not be empty, all
  // else goes through ReadNumber.
  auto read = [](const std::string& part, auto& out) {
    if constexpr (std::is_same_v<decltype(out), std::string&>) return !(out = part).empty();
    else return ReadNumber(part, out);
  };
  // The first mark splits: "4:a:b.png" becomes 4 and "a:b.png". If the left side can't be read,
  // the right one is not touched.
  size_t at = text.find(mark);
  return at != text.npos && read(text.substr(0, at), left) && read(text.substr(at + 1), right);
}

// Goes through the words in order; each is a switch, a setting that takes the next word as its
// value, or a place. The first one that doesn't fit ends it with a message and false, and what was
// read before stays in the command.
bool Read(const std::vector<std::string>& words, Command& command) {
  Options& options = command.options;
  const std::map<std::string, std::function<void()>> switches = {
      {"--headless", [&] { options.headless = true; }}, {"--edit", [&] { options.edit = true; }},
      {"--desktop", [&] { command.thumbs = false; }},   {"--touch", [&] { command.thumbs = true; }},
      {"--debug", [] { DeveloperCfg::debug = true; }},  {"--walk", [&] { command.walk = true; }},
      {"--check", [&] { command.check = true; }},       {"--help", [&] { command.help = true; }},
  };
  // The first field completes the message, as in "--seconds expects a number above 0"; the second
  // stores a value and tells whether it will do.
  struct Setting {
    const char* expected;
    std::function<bool(const std::string&)> read;
  };
  // The reader that this returns holds out by reference, so out has to outlive the table, as the
  // fields of the command do.
  auto text = [](std::string& out) {
    return [&out](const std::string& value) { return !(out = value).empty(); };
  };
  const std::map<std::string, Setting> settings = {
      {"--scene", {"the name of a scene", text(options.scene)}},
      {"--moves",
       {"a template",
        [&](const std::string& value) {
          // The moves are shown in a scene of their own. --scene and a place write the same field,
          // so the last of them on the command line decides.
          options.scene = "moves";
          return !(Moves::asked = value).empty();
        }}},
      {"--saves", {"a folder", text(options.saves)}},
      {"--build", {"player, beta, event or test", DeveloperCfg::BuildAs}},
      {"--script", {"a file", text(options.script)}},
      {"--sound", {"a file", text(options.sound)}},
      {"--seconds",
       {"a number above 0",
        [&](const std::string& value) {
          return ReadNumber(value, options.seconds) && options.seconds > 0;
        }}},
      {"--size",
       {"a size such as 1280x720",
        [&](const std::string& value) {
          return ReadPair(value, 'x', options.width, options.height) && options.width > 0 &&
                 options.height > 0;
        }}},
      {"--picture",
       {"a time and a file such as 4:picture.png",
        [&](const std::string& value) {
          // Each --picture adds an entry before its value is read. A bad value leaves it half
          // filled, which does no harm because main then ends without using the options.
          Options::Picture& picture = options.pictures.emplace_back();
          return ReadPair(value, ':', picture.at, picture.file);
        }}},
  };
  // The comma drops what fputs returns and yields false, so that a caller can print and return in
  // one statement.
  auto refuse = [](auto... why) {
    return std::fputs(Log::Join(why..., "\n").c_str(), stderr), false;
  };
  for (size_t i = 0; i < words.size(); ++i) {
    if (auto found = switches.find(words[i]); found != switches.end()) {
      found->second();
      continue;
    }
    auto setting = settings.find(words[i]);
    if (setting == settings.end()) {
      bool option = words[i].starts_with("-");
      if (!option) options.scene = BeginAt(command.place = words[i]);
      // The scene may still be set by an earlier word, so it has to be asked again whether this is
      // an option: otherwise "ridge --wlak" would pass without a message.
      if (!option && !options.scene.empty()) continue;
      return refuse("there is no ", option ? "option " : "segment or scene ", words[i],
                    "; see --help");
    }
    // This steps on to the value, and the loop then steps past it. The end is tested first, since
    // a setting may be the last word. Whatever follows is taken as the value, even if it looks
    // like an option.
    if (++i == words.size() || !setting->second.read(words[i]))
      return refuse(setting->first, " expects ", setting->second.expected);
  }
  return true;
}

// The walkthrough of a segment plays it, with the device that the player would have.
bool Walk(const std::string& segment, Options& options) {
  // The name is empty if only --scene was given, since that doesn't fill the place.
  Way way = Way::Find(segment);
  if (way.file.empty()) {
    std::fputs(
        ("nobody has written down how to play \"" + segment + "\" yet: see content/walkthroughs\n")
            .c_str(),
        stderr);
    return false;
  }
  // The way and the flag are copied, because the walker is called when this function has long
  // returned; next is lent to it for the call.
  options.walker = [way, headless = options.headless](const std::function<bool()>& next) {
    next();  // the buttons come with it
    std::string stuck = Walkthrough(Walkthrough::AtHand(), next).Play(way.file);
    // An empty text means that it got through. With a window the player goes on from there;
    // without one nobody would, so the engine is told to quit.
    if (!stuck.empty()) Log::Error(stuck);
    if (headless) Engine::Quit();
  };
  return true;
}

// What all else reckons with comes first: as long as that is broken, the rest only seems to be.
int Check(const Options& options) {
  // With --check, Engine::Run is never reached, so the root is set here, before anything below
  // asks for content.
  Resources::SetRoot(options.content);
  // What this and the next call return is dropped: they are made for the errors that they may log.
  HowHeMoves::Get();
  story::Count();
  LanguageManager::CheckLanguages();
  // With errors so far, the content isn't checked at all and the result is 1. Otherwise any result
  // of CheckContent but 0 becomes 1 too.
  return Log::errors() > 0 || CheckContent(options);
}

}  // namespace

// Ends with 2 if the command line can't be used, with 0 or 1 after --help and --check, and
// otherwise with what the engine returns.
int main(int count, char** words) {
  Command command;
  if (!Read({words + 1, words + count}, command)) return 2;
  if (command.help) return std::fputs(kHelp, stdout) < 0;
  if (command.walk && !Walk(command.place, command.options)) return 2;
  // These hooks are set before --check branches off, so that CheckContent gets the same options as
  // a game would.
  command.options.stay = StayHere;
  command.options.show_text = LanguageManager::Show;
  GameFlow::comesAlong = true;
  if (command.check) return Check(command.options);
  // Without a screen, pictures are the same on any machine.
  ScreenManager::triesMachine = !command.options.headless;
  // --touch or --desktop decides, even without a screen. If neither is given, a headless run has
  // no thumbs whatever the device, and a run with a window asks the device.
  DeveloperCfg::mobile = command.thumbs.value_or(!command.options.headless && Device::handheld());
  return Engine::Run(command.options);
}
