// The story: a prologue and three chapters, whose scenes list their segments in the order in which
// he comes to them. Plain functions, so that nobody needs a menu to ask them.
//
// A place is where a segment stands in those lists today, and moves on when a new one comes before
// it. So whoever writes something down says its name: story::Find("ridge"). What is stored, or told
// to the publisher, has the numbers of content/segment_numbers.json, which stay.
#pragma once
#include <compare>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace story {

struct Place {
  int chapter = 0;  // 0 is the prologue, 4 the epilogue, which has no segments
  int segment = 0;
  friend auto operator<=>(const Place&, const Place&) = default;
};

constexpr int kEpilogue = 4;

// ---- by their names
const std::vector<std::string>& Segments(int chapter);
std::optional<Place> Find(std::string_view segment);  // none: it is no part of the story
std::string Name(Place place);                        // empty when there is none

// ---- in their order
int Count();                // of all segments
int NumberOf(Place place);  // in the whole story, from 0
Place At(int number);       // the other way round
int Print(Place place);  // of the one that shows it in the menu: the last one is the way home, too

// The second segment is never returned to: it shares the progress of the first.
Place WhereToReturn(Place place);

// Where a finger that has drawn the carousel on by so many steps ends, never beyond what was
// reached.
Place Browse(Place from, int steps, int reached);

// ---- as they are stored
Place Stored(Place place);
Place FromStored(Place stored);  // the nearest one that there is: it may be anything
int StoredReach(int reached);    // how far he came, by the number in the whole story
int FromStoredReach(int stored);

// Who plays all segments in order leaves a trail, chapter * 100 + segment. Entering the next one
// makes it longer, and entering any other leaves it as it is: then there is none to store.
std::optional<int> Trail(std::optional<int> stored, Place entered);
int WholeTrail();

// As the publisher counts stages: "001" is the prologue's first, "216" the second chapter's last.
std::string Stage(Place place);

// What is missing for that, such as "ebb": 49; empty when the segment has a number of its own.
std::string MissingNumber(const std::string& segment);

// ---- the scenes that they are played in
const char* SceneOf(int chapter);
struct Scene {
  std::string name;
  std::vector<std::string> segments;
  bool hasHud = false;
};
std::vector<Scene> ScenesWithSegments();  // those of the mini games and showrooms, too

}  // namespace story
