// What no file can tell by itself: whether a segment can be solved at all, as it is written down.
#include <gtest/gtest.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/engine.h"
#include "game/words/word_list.h"
#include "game/world/world.h"
#include "game/world/world_triggers.h"

namespace {

// The letters below an object, as its template describes them.
void Collect(const Json& description, std::string& letters) {
  if (description.is_object() && description.contains("Letter"))
    letters += description["Letter"].value("thisLetter", "");
  if (description.is_structured())
    for (const Json& part : description) Collect(part, letters);
}

bool CanSpell(std::string_view word, std::string letters) {
  return std::all_of(word.begin(), word.end(), [&letters](char letter) {
    size_t at = letters.find(letter);
    if (at == letters.npos) return false;
    letters.erase(at, 1);
    return true;
  });
}

TEST(SegmentsTest, HaveTheLettersOfTheirWords) {
  Engine::Begin({.scene = "prologue", .headless = true});
  Engine::Frame(0);
  ASSERT_EQ(World::Instance()->worldTriggers.size(), 9u);
  for (const Ref<WorldTriggers>& segment : World::Instance()->worldTriggers) {
    const std::string& name = segment->object().name();
    std::string letters;
    for (const SegmentThing& thing : segment->things) Collect(thing.prefab->description(), letters);
    for (const SegmentThing& thing : segment->things)
      for (std::string_view word : Split(thing.words, "-"))
        EXPECT_TRUE(CanSpell(word, letters))
            << name << ": \"" << word << "\" can't be spelled with " << letters;
  }
  Engine::End();
}

}  // namespace
