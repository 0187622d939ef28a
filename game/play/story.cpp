#include "game/play/story.h"

#include <algorithm>

namespace story {

int Count() { return Before(std::ssize(kLastSegment) - 1) + kLastSegment.back() + 1; }

int Before(int chapter) {
  if (chapter < 0 || chapter >= std::ssize(kLastSegment)) return 0;
  int count = 0;
  for (int i = 0; i < chapter; ++i) count += kLastSegment[i] + 1;
  return count;
}

int NumberOf(Place place) { return Before(place.chapter) + place.segment; }

Place At(int number) {
  Place place{0, std::clamp(number, 0, Count() - 1)};
  while (place.segment > kLastSegment[place.chapter])
    place.segment -= kLastSegment[place.chapter++] + 1;
  return place;
}

int Print(Place place) { return place.chapter == kEpilogue ? Count() - 1 : NumberOf(place); }

Place InStory(Place place) {
  int chapter = std::clamp(place.chapter, 0, kEpilogue);
  int last = chapter == kEpilogue ? 0 : kLastSegment[chapter];
  return {chapter, std::clamp(place.segment, 0, last)};
}

Place WhereToReturn(Place place) { return place == Place{0, 1} ? Place{0, 0} : place; }

std::optional<int> Trail(std::optional<int> stored, Place entered) {
  if (!stored && entered == Place{3, 12}) return kWholeStory;
  Place last = InStory({stored.value_or(0) / 100, stored.value_or(0) % 100});
  bool ends_chapter =
      last.chapter < std::ssize(kLastSegment) && last.segment == kLastSegment[last.chapter];
  Place next = ends_chapter ? Place{last.chapter + 1, 0} : Place{last.chapter, last.segment + 1};
  if (entered != next) return {};
  return entered.chapter * 100 + entered.segment;
}

Place Browse(Place from, int steps, int reached) {
  if (steps == 0) return WhereToReturn(from);
  int begin = Print(from);
  if (steps > 0 && begin >= reached) return from;
  Place place = At(steps > 0 ? std::min(begin + steps, reached) : begin + steps);
  if (place != Place{0, 1}) return place;
  return steps < 0 || reached < 2 ? Place{0, 0} : Place{0, 2};
}

std::string Stage(Place place) {
  bool joined = place.chapter == 0 && place.segment > 0;  // its first two count as one
  std::string number = std::to_string(joined ? place.segment : place.segment + 1);
  return std::to_string(place.chapter) + (place.segment + 1 < 10 ? "0" : "") + number;
}

const char* SceneOf(int chapter) {
  static constexpr std::array kScenes{"prologue", "chapter1", "chapter2", "chapter3", "epilogue"};
  return kScenes[std::clamp(chapter, 0, kEpilogue)];
}

}  // namespace story
