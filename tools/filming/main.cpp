// The program behind tools/film: plays a segment without a screen, and shows what there was to see.
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <string>

#include "engine/engine.h"
#include "engine/log.h"
#include "engine/number.h"
#include "game/flow/places.h"
#include "game/foundation/developer_cfg.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/walkthrough/ways.h"
#include "tools/filming/footage.h"
#include "tools/filming/map.h"

namespace {

constexpr const char* kHelp = R"(tools/film PLACE [options]
  PLACE                 a segment, such as "ridge"; "ridge@56" films from there on; or a scene
  --device NAME         keys, pad or thumbs; keys unless said
  --seconds N           of what nobody plays: a scene, or a segment without a walkthrough
  --map                 only the map
)";

// An empty device means keys: DeviceOf falls back to them for whatever isn't pad or thumbs.
struct Command {
  std::string place, device;
  float seconds = 20;
  bool map = false;
};

// Looks one word ahead, so an option at the very end sees an empty value and is refused. A bad
// value is refused too, as the word then falls through to the last branch; so is a second place.
bool Read(int count, char** words, Command& command) {
  for (int i = 1; i < count; ++i) {
    std::string word = words[i], next = i + 1 < count ? words[i + 1] : "";
    if (word == "--map") command.map = true;
    else if (word == "--device" && (next == "keys" || next == "pad" || next == "thumbs"))
      command.device = words[++i];
    else if (word == "--seconds" && ReadNumber(next, command.seconds)) ++i;
    else if (!word.starts_with("-") && command.place.empty()) command.place = word;
    else return false;
  }
  return !command.place.empty();
}

Walkthrough::Device DeviceOf(const std::string& name) {
  if (name == "pad") return Walkthrough::Pad;
  return name == "thumbs" ? Walkthrough::Thumbs : Walkthrough::Keys;
}

}  // namespace

int main(int count, char** words) {
  Command command;
  if (!Read(count, words, command)) return std::fputs(kHelp, stderr), 2;
  // "ridge@56" gives "ridge"; without an "@" the whole place stays.
  std::string name = command.place.substr(0, command.place.find('@'));
  Way way = Way::Find(name);
  // Who plays comes to a place in the middle by himself.
  float from = -INFINITY;
  // The names differ only if there was an "@"; what follows it is the number, 56 for "ridge@56".
  // Otherwise minus infinity stays, which lies before any place.
  if (!way.file.empty() && name != command.place)
    ReadNumber(command.place.substr(name.size() + 1), from);
  // With a walkthrough the segment begins without the "@" part, since the player has to walk
  // there. Without one the whole place is handed on.
  std::string scene = BeginAt(way.file.empty() ? command.place : way.segment);
  if (scene.empty())
    return std::fprintf(stderr, "there is no segment or scene %s\n", command.place.c_str()), 2;

  // The folder keeps the "@" part, so "ridge" and "ridge@56" don't overwrite each other's sheets.
  std::string folder = "build/film/" + command.place, sound = folder + "/sound.wav";
  std::filesystem::create_directories(folder);
  // Has to be set before the engine begins, so that what is loaded with the scene finds it
  // already.
  DeveloperCfg::mobile = command.device == "thumbs";
  if (!Engine::Begin({.scene = scene,
                      .headless = true,
                      .width = 640,
                      .height = 360,
                      .sound = command.map ? "" : sound}))
    return 1;
  for (int i = 0; i < 5; ++i) Walkthrough::Tick();  // until all is there
  // Drawn before anybody plays, while things still stand where they began.
  if (World::segment) SaveMap(folder + "/map.png");
  if (!command.map) {
    Footage film(folder, from);
    if (way.file.empty()) {
      while (Time::real_now() < command.seconds) film.Next();
      if (World::segment)
        film.Complain(
            "he only stands there: nobody has written down how to play it, in "
            "content/walkthroughs/" +
            scene + "/" + name + ".txt");
    } else {
      // Playing drives the filming: the walkthrough calls back for each frame it needs, and the
      // film takes its pictures in between.
      Walkthrough player(DeviceOf(command.device), [&film] { return film.Next(); });
      film.Watch(&player);
      if (std::string stuck = player.Play(way.file); !stuck.empty()) film.Complain(stuck);
    }
    Engine::End();  // the sound is complete
    film.Develop(sound, way.segment);
  } else {
    Engine::End();
  }
  std::printf("See %s\n", folder.c_str());
  // Logged errors give 1, as does an engine that doesn't begin; a wrong command or place gives 2.
  return Log::errors() > 0;
}
