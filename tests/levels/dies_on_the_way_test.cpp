// A walkthrough in which he dies by mistake goes on in his next life, or says what went wrong.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <functional>

#include "engine/engine.h"
#include "engine/log.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/words/letter_links.h"
#include "game/world/world_triggers.h"

namespace {

// Writes the sentences to a temporary file named after the process, begins the engine headless at
// the given segment and plays the file with keys. What the walkthrough returns is handed on: an
// empty string when it got through, otherwise the sentence at which it stuck and why. The look
// callback runs before Engine::End, so it can still examine the living world.
std::string Play(
    const char* chapter, const char* segment, const char* sentences,
    const std::function<void()>& look = [] {}) {
  const std::string file = std::filesystem::temp_directory_path() /
                           Log::Join("vellix_way_", static_cast<int>(getpid()), ".txt");
  std::ofstream(file) << sentences;
  World::startSegment = segment;
  Engine::Begin({.scene = chapter, .headless = true});
  std::string stuck = Walkthrough(Walkthrough::Keys).Play(file);
  look();
  Engine::End();
  std::filesystem::remove(file);
  return stuck;
}

TEST(DiesOnTheWayTest, AndGoesOn) {
  EXPECT_EQ(Play("chapter3", "feed", "deal RIM\nwait 3\npull the r to 31\nwait 2\ndeal KIND"), "");
}

TEST(DiesOnTheWayTest, AndWhatHeHadIsGone) {
  std::string stuck = Play("chapter2", "ladder", "push LAD to 76");
  EXPECT_NE(stuck.find("push LAD to 76: "), stuck.npos) << stuck;
  EXPECT_NE(stuck.find("He died at "), stuck.npos) << stuck;
}

TEST(DiesOnTheWayTest, AndWhatHeHeldLiesWhereHeTookItUp) {
  auto look = [] {
    const Ref<LetterChilds> j = World::segment->things.at(1).object->Get<LetterChilds>();
    // Measured in the segment's own coordinates: the letter has to lie within 0.6 of the 10 where
    // he lifted it, not near the 14 where he died.
    EXPECT_NEAR(World::segment->transform().ToLocal(j->masterLetter->position()).x, 10, 0.6f);
  };
  EXPECT_EQ(Play("chapter3", "mark", "push the j to 10\nlift the j\ngo to 14\ndie\nwait 1", look),
            "");
}

}  // namespace
