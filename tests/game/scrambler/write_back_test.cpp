#include "game/scrambler/write_back.h"

#include <gtest/gtest.h>

namespace {

constexpr BoardLetter kLetter{.half_size = {1, 0.3f}, .spacing = 2};

WriteBack Board(size_t word, size_t remaining) {
  return {.word = std::vector<BoardLetter>(word, kLetter),
          .remaining = std::vector<BoardLetter>(remaining, kLetter),
          .letterDistance = 0.475f};
}
// Between two walls.
WriteBack::Wall Room(float left, float right) {
  return [=](float from, int direction) { return direction > 0 ? right - from : from - left; };
}

TEST(WriteBackTest, AWordStaysOnItsSideIfItFits) {
  WriteBack board = Board(3, 0);
  ASSERT_NEAR(board.GetScrambledWidth(), 7.1f, 0.001f);
  struct Case {
    const char* what;
    float left, right;
    bool hero_is_on_right;
    WordPlace place;
  };
  const Case kCases[] = {
      {"room on both sides, he is on the right", -9, 9, true, {0, -1}},
      {"room on both sides, he is on the left", -9, 9, false, {0, 1}},
      {"only the other side has room", -5, 9, true, {0, 1}},
      {"and the other way round", -9, 5, false, {0, -1}},
      {"he makes room", -5, 5, true, {3.1f, -1, false, 3.6f}},
      {"on the left, too", -5, 5, false, {-3.1f, 1, false, -3.6f}},
      {"as far as the wall behind him", -2, 2, true, {1, -1, true, 1.5f}},
  };
  for (const Case& c : kCases) {
    WordPlace place = board.ChoosePlace(0, c.hero_is_on_right, Room(c.left, c.right));
    EXPECT_NEAR(place.anchor, c.place.anchor, 0.001f) << c.what;
    EXPECT_EQ(place.direction, c.place.direction) << c.what;
    EXPECT_EQ(place.stack, c.place.stack) << c.what;
    ASSERT_EQ(place.hero_goes.has_value(), c.place.hero_goes.has_value()) << c.what;
    if (place.hero_goes) EXPECT_NEAR(*place.hero_goes, *c.place.hero_goes, 0.001f) << c.what;
  }
}

TEST(WriteBackTest, LettersStandInTheOrderOfTheBoard) {
  WriteBack board = Board(3, 2);
  for (int way : {1, -1}) {
    std::vector<vec2> word = board.RepositionWcLetters({0, 5}, way);
    EXPECT_TRUE(word[0].x < word[1].x && word[1].x < word[2].x);
    EXPECT_EQ(way > 0 ? word[0].x : word[2].x, way) << "right beside him";

    auto line = board.RepositionRemainingWcLetters(word, way, false, 2);
    EXPECT_LT(line[0].place.x, line[1].place.x);
    EXPECT_EQ(way > 0 ? line[0].place.x - word[2].x : word[0].x - line[1].place.x, 4);

    auto tower = board.RepositionRemainingWcLetters(word, way, true, 2);
    EXPECT_EQ(tower[0].place, tower[1].place);
    EXPECT_FLOAT_EQ(tower[way > 0 ? 0 : 1].raised, 0);
    EXPECT_FLOAT_EQ(tower[way > 0 ? 1 : 0].raised, 0.6f);
  }
}

}  // namespace
