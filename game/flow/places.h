// Where play begins, as whoever starts the game says it: "ridge" is a segment of whichever chapter,
// "ridge@56" a place in the middle of it, "ridge.by_mistake" the segment of that walkthrough, and
// "gallery" a scene.
#pragma once
#include <string>

// The scene to begin with; empty when there is no such place.
std::string BeginAt(const std::string& place);
