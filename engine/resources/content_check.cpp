/*
 * Loads all animations and templates, then lets the engine build one scene after another, reads
 * it, starts what is pending in it and ends it again. Faults found in a scene that was built are
 * held back and logged only if nothing else went wrong. CheckFile picks the check for a single
 * file by its first folder, and hands a scene to Scenes::Check instead.
 */
#include "engine/resources/content_check.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/animation/controller.h"
#include "engine/engine.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/object/play.h"
#include "engine/resources/project.h"
#include "engine/resources/proof.h"
#include "engine/resources/scenes.h"
#include "engine/resources/template.h"

namespace {

// Paths of all JSON files below a folder of the content, without their ending.
std::vector<std::string> FilesIn(const std::string& folder) {
  namespace fs = std::filesystem;
  std::vector<std::string> files;
  fs::path root = fs::path(Resources::root()) / folder;
  if (!fs::exists(root)) return files;
  for (const auto& entry : fs::recursive_directory_iterator(root))
    if (entry.path().extension() == ".json")
      files.push_back(fs::relative(entry.path(), root).replace_extension().generic_string());
  // The file system lists entries in no fixed order; sorting makes two runs over the same content
  // log their faults alike.
  std::sort(files.begin(), files.end());
  return files;
}

void CheckTemplates(const std::string& file) {
  if (Telling::Knows(typeid(Template), file)) return;
  DataSource source("templates/" + file + ".json");
  std::string text;
  Resources::ReadFile(Resources::FilePath("templates", file, ".json"), text);
  Json parsed = ParseJson(text, source);
  // A file with faults is remembered, so that another call stops at the first line instead of
  // reporting them again.
  if (!source.sound()) return Telling::Remember(typeid(Template), file);
  if (!parsed.contains("rows")) {
    Resources::Load<Template>(file, true);
    return;
  }
  // Each row is a template of its own: row "red" of the file "door" is loaded as "door/red".
  for (const auto& [row, values] : parsed["rows"].items())
    Resources::Load<Template>(file + "/" + row, true);
}

}  // namespace

void CheckFile(const std::string& file) {
  size_t slash = file.find('/');
  if (!file.ends_with(".json") || slash == file.npos) return;
  // The 6 is the slash and the five characters of ".json". In "templates/prologue/up.json" the
  // slash is at 9 and the size is 26, so 11 characters remain: "prologue/up".
  std::string folder = file.substr(0, slash),
              path = file.substr(slash + 1, file.size() - slash - 6);
  if (folder == "templates") CheckTemplates(path);
  else if (folder == "animations") Resources::Load<Controller>(path, true);
  else if (folder == "scenes") Scenes::Check(path);
}

int CheckContent(const Options& options) {
  Resources::SetRoot(options.content);
  if (!Project::Open()) return 1;  // all others name its layers
  Screen::Open(options.width, options.height, true);
  Input::Open("", true);
  Telling telling;
  for (const std::string& file : FilesIn("animations")) Resources::Load<Controller>(file, true);
  for (const std::string& file : FilesIn("templates")) CheckTemplates(file);
  std::vector<std::string> scenes = FilesIn("scenes");
  Screen::Close();
  Log::SwitchGameLog(false);
  Proof proof;
  std::vector<std::string> senseless;
  for (const std::string& scene : scenes) {
    Options stage{.scene = scene, .content = options.content, .headless = true};
    const bool built = Engine::Begin(stage);
    // Made only after Begin, so faults in building the scene go straight to the log, and only
    // those of the next line are set aside.
    Log::Aside aside;
    if (built) proof.Read(scene), Play::StartPending();  // whoever can't begin says so
    senseless.insert(senseless.end(), aside.errors.begin(), aside.errors.end());
    Engine::End();
  }
  // As long as a file can't be read, others only seem to make no sense.
  if (Log::errors() == 0)
    for (const std::string& fault : senseless) Log::Error(fault);
  std::printf("%d scenes checked, %d faults\n", static_cast<int>(scenes.size()), Log::errors());
  // The count itself would be a poor exit code: many systems keep only its low 8 bits, and 256
  // faults would pass for success.
  return Log::errors() > 0;
}
