// The story as a line of places: a prologue and three chapters, each of numbered segments, 48 in
// all. Functions on plain numbers, so that nobody needs a menu to ask them.
#pragma once
#include <array>
#include <compare>
#include <optional>
#include <string>

namespace story {

struct Place {
  int chapter = 0;  // 0 is the prologue, 4 the epilogue, which has no segments
  int segment = 0;
  friend auto operator<=>(const Place&, const Place&) = default;
};

constexpr std::array<int, 4> kLastSegment{8, 9, 15, 12};  // by chapter
constexpr int kEpilogue = 4;

int Count();                // of all segments
int Before(int chapter);    // those of the chapters before it
int NumberOf(Place place);  // in the whole story, from 0
Place At(int number);       // the other way round
int Print(Place place);  // of the one that shows it in the menu: the last one is the way home, too
Place InStory(Place place);  // the nearest one that there is: stored numbers may be anything

// The prologue's second segment is never returned to: it shares the progress of the first.
Place WhereToReturn(Place place);

// Who plays all segments in order leaves a trail, chapter * 100 + segment. Entering the next one
// makes it longer, and entering any other leaves it as it is: then there is none to store.
constexpr int kWholeStory = 312;
std::optional<int> Trail(std::optional<int> stored, Place entered);

// Where a finger that has drawn the carousel on by so many steps ends, never beyond what was
// reached.
Place Browse(Place from, int steps, int reached);

// As the publisher counts stages: "001" is the prologue's first, "216" the second chapter's last.
std::string Stage(Place place);

const char* SceneOf(int chapter);  // that it is played in

}  // namespace story
