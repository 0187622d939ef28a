/*
 * Gathers pictures again only if the hero, the number of letters or a listed picture has changed,
 * and tells its caller so.
 */
#include "game/environment/cast.h"

#include <algorithm>

#include "game/play/world.h"
#include "game/words/word_craft.h"

bool Cast::LookFor(std::initializer_list<const char*> tags) {
  size_t letters = WordCraft::segmentLetters.size();
  // An empty list never counts as the same, so it is searched for again at each call.
  bool same = he_ == World::hero && letters == letters_ && !pictures.empty() &&
              std::ranges::count(pictures, nullptr) == 0;
  if (same) return false;
  he_ = World::hero;
  letters_ = letters;
  pictures.clear();
  if (he_) Take(*he_);
  for (const char* tag : tags)
    for (const Ref<Object>& thing : FindAllTagged(tag)) Take(*thing);
  return true;
}

void Cast::Take(const Object& thing) {
  for (const Ref<SpriteRenderer>& picture : thing.GetAllBelow<SpriteRenderer>(Include::Everything))
    if (picture->sortingLayer == SortingLayer("Assets")) pictures.push_back(picture);
}
