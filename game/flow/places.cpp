#include "game/flow/places.h"

#include <filesystem>

#include "engine/log.h"
#include "engine/number.h"
#include "engine/resources/resources.h"
#include "game/play/world.h"

// By which one knows a chapter: a showroom may have an animation of the same name.
static constexpr const char* kChapter = R"("template": "chapter")";

// The scene of the chapter that has a segment of this name; empty when none has.
static std::string ChapterWith(const std::string& segment) {
  std::string text;
  std::error_code none;
  for (const auto& file :
       std::filesystem::directory_iterator(Resources::root() + "/scenes", none)) {
    std::string chapter = file.path().stem(), mark = Log::Join("\"", chapter, "/", segment, "\"");
    bool read = Resources::ReadFile(file.path(), text);
    if (read && text.find(kChapter) != text.npos && text.find(mark) != text.npos) return chapter;
  }
  return "";
}

std::string BeginAt(const std::string& place) {
  if (!Resources::FilePath("scenes", place, ".json").empty()) return place;
  size_t at = place.find('@');
  float x = 0;
  if (at != place.npos && !ReadNumber(place.substr(at + 1), x)) return "";
  World::startSegment = place.substr(0, place.find_first_of(".@"));
  if (at != place.npos) World::startPlace = x;
  return ChapterWith(World::startSegment);
}
