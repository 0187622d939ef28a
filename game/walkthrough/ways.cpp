/*
 * Each call reads the walkthrough folder afresh, nothing is kept between calls: Find searches what
 * All lists, and deaths opens the file of its own Way.
 */
#include "game/walkthrough/ways.h"

#include <algorithm>
#include <filesystem>

#include "engine/resources/resources.h"
#include "game/foundation/text_tools.h"

namespace fs = std::filesystem;

std::vector<Way> Way::All() {
  std::vector<Way> all;
  std::error_code none;
  // If the folder can't be opened, the error code takes the failure and the list stays empty.
  fs::recursive_directory_iterator files(Resources::root() + "/walkthroughs", none);
  for (const fs::directory_entry& entry : files) {
    if (entry.path().extension() != ".txt") continue;
    // Only the last extension goes: "ridge.by_mistake.txt" gives the name "ridge.by_mistake" and
    // the segment "ridge".
    std::string name = entry.path().stem(), chapter = entry.path().parent_path().filename();
    all.push_back({chapter, name.substr(0, name.find('.')), name, entry.path()});
  }
  std::sort(all.begin(), all.end(), [](const Way& a, const Way& b) { return a.file < b.file; });
  return all;
}

Way Way::Find(const std::string& name) {
  // If two chapters share a name, the first by path wins.
  for (const Way& way : All())
    if (way.name == name) return way;
  return {.segment = name.substr(0, name.find('.')), .name = name};
}

int Way::deaths() const {
  std::string text;
  Resources::ReadFile(file, text);
  auto lines = Split(text, "\n");
  return static_cast<int>(
      std::ranges::count_if(lines, [](auto line) { return line.starts_with("die"); }));
}
