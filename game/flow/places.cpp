/*
 * Turns the text for a starting place into the name of a scene. A scene that has a file is
 * returned as it is; other text is taken as a segment, noted in World, and looked up among the
 * scenes with segments.
 */
#include "game/flow/places.h"

#include <algorithm>

#include "engine/number.h"
#include "engine/resources/resources.h"
#include "game/play/story.h"
#include "game/play/world.h"

std::string BeginAt(const std::string& place) {
  if (!Resources::FilePath("scenes", place, ".json").empty()) return place;
  size_t at = place.find('@');
  float x = 0;
  // "ridge@56" gives the segment "ridge" and x = 56. An unreadable number ends it here, before
  // World is changed.
  if (at != place.npos && !ReadNumber(place.substr(at + 1), x)) return "";
  World::startSegment = place.substr(0, place.find_first_of(".@"));
  if (at != place.npos) World::startPlace = x;
  for (const story::Scene& scene : story::ScenesWithSegments())
    if (std::ranges::find(scene.segments, World::startSegment) != scene.segments.end())
      return scene.name;
  return "";
}
