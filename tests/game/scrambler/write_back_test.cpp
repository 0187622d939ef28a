/*
 * Builds boards of equal letters and simple halls, asks WriteBack for a plan and checks where
 * word, leftovers and hero end up. A hall answers two questions through its Room: how high the
 * floor is under a span, and whether a body fits. ChoosePlace is free to pick the side, while
 * PlaceFrom keeps to a given starting edge and direction. Some tests set way_on on the board
 * before they ask, as it changes where the leftovers may lie.
 */
#include "game/scrambler/write_back.h"

#include <gtest/gtest.h>

namespace {

// A floor at height 0 from one wall to the other, with a pit in it, and maybe a ceiling, or a roof
// over its left part that is lower than a letter.
struct Hall {
  float left, right;
  // With both edges at 0 no middle lies strictly between them, so a hall has no pit unless one is
  // given.
  float pit_left = 0, pit_right = 0;
  float ceiling = 100;
  float roof_ends = -100;

  // Both functions keep a pointer to this hall, so it must live as long as the Room is used. A
  // temporary Hall lasts until the end of the full expression, which covers the call that gets its
  // Room.
  Room room() const {
    return {
        [this](float from, float to, float) -> std::optional<float> {
          // The pit is tested against the middle of the span alone: with a pit from -5 to -2, a
          // span from -3 to 1 still finds the floor.
          bool falls = (from + to) / 2 > pit_left && (from + to) / 2 < pit_right;
          if (from < left || to > right || falls) return std::nullopt;
          return 0.0f;
        },
        [this](const Bounds& body) { return body.max.y <= ceiling && body.min.x >= roof_ends; }};
  }
};

constexpr vec2 kLetter{2, 1.6f};
WriteBack Board(size_t word, size_t remaining) {
  return {std::vector<vec2>(word, kLetter), std::vector<vec2>(remaining, kLetter)};
}
constexpr float kHalf = 0.35f;

// Three letters are 6.25 long, and lie 0.7 beside him.
TEST(WriteBackTest, AWordStaysOnItsSideIfItFits) {
  struct Case {
    const char* what;
    Hall hall;
    bool hero_is_on_right;
    int direction;
    float hero;
    size_t laid = 3;
  };
  // The word reaches 0.7 + 6.25 = 6.95 from his middle. With a wall at -6 he steps to 1, as 1 -
  // 6.95 = -5.95; with it at -5 he would need 1.95, and the word changes sides instead. A single
  // letter reaches 2.7, so between -2.6 and 2.6 even that takes a step.
  const Case kCases[] = {
      {"room on both sides, he is on the right", {-9, 9}, true, -1, 0},
      {"room on both sides, he is on the left", {-9, 9}, false, 1, 0},
      {"it nearly fits, and he steps aside", {-6, 9}, true, -1, 1},
      {"only the other side has room", {-5, 9}, true, 1, 0},
      {"and the other way round", {-9, 5}, false, -1, 0},
      {"a pit ends the room as well", {-9, 9, -5, -2}, true, 1, 0},
      {"he makes room", {-5, 5}, true, -1, 2},
      {"on the left, too", {-5, 5}, false, 1, -2},
      {"he comes out from below a roof", {-9, 9, 0, 0, 100, 0.9f}, true, 1, 1.5f},
      {"there is room for one only", {-2.6f, 2.6f}, true, -1, 0.5f, 1},
  };
  for (const Case& c : kCases) {
    WriteBack::Plan plan =
        Board(3, 0).ChoosePlace({0, kHalf, 0, c.hero_is_on_right}, c.hall.room());
    EXPECT_EQ(plan.direction, c.direction) << c.what;
    EXPECT_NEAR(plan.hero.x, c.hero, 0.01f) << c.what;
    EXPECT_EQ(plan.laid, c.laid) << c.what;
    for (vec2 place : plan.word) {
      EXPECT_GE(place.x - 1, c.hall.left) << c.what;
      EXPECT_LE(place.x + 1, c.hall.right) << c.what;
    }
  }
}

TEST(WriteBackTest, LettersStandInTheOrderOfTheBoard) {
  for (bool on_right : {false, true}) {
    // The narrow hall has 1 behind him, too little for a letter 2 wide, but its ceiling of 3.3
    // admits a second layer, which ends at 3.2.
    Hall wide{-30, 30}, narrow{on_right ? -7.2f : -1, on_right ? 1 : 7.2f, 0, 0, 3.3f};
    WriteBack board = Board(3, 2);
    WriteBack::Plan plan = board.ChoosePlace({0, kHalf, 0, on_right}, wide.room());
    EXPECT_TRUE(plan.word[0].x < plan.word[1].x && plan.word[1].x < plan.word[2].x);
    EXPECT_NEAR(std::abs(plan.word[on_right ? 2 : 0].x), 1 + 0.7f, 0.01f) << "right beside him";
    EXPECT_LT(plan.remaining[0].x, plan.remaining[1].x);
    float behind = on_right ? plan.remaining[0].x : -plan.remaining[1].x;
    EXPECT_NEAR(behind, 1 + 0.7f + WriteBack::kMiddle, 0.01f) << "out of the word's way";

    plan = board.ChoosePlace({0, kHalf, 0, on_right}, narrow.room());
    EXPECT_EQ(plan.laid, 3u);
    EXPECT_NE(plan.remaining[0].x, plan.remaining[1].x);
    for (vec2 place : plan.remaining)
      EXPECT_NEAR(place.y, kLetter.y, 0.1f) << "what has no room stands on the word";
  }
}

TEST(WriteBackTest, WhatIsLeftOverIsNotInTheWayOn) {
  WriteBack board = Board(3, 1);
  board.way_on = 1;
  for (bool on_right : {false, true}) {
    WriteBack::Plan plan = board.ChoosePlace({0, kHalf, 0, on_right}, Hall{-30, 30}.room());
    // Neighbours in a word stand 2.125 apart, so 2.9 leaves a visible gap.
    EXPECT_LT(plan.remaining[0].x, plan.word[0].x - 2.9f) << "and no part of the word";
    EXPECT_EQ(plan.direction, on_right ? -1 : 1);
  }
  // Beyond the word there is only room for that.
  WriteBack::Plan plan = board.ChoosePlace({0, kHalf, 0, true}, Hall{-7, 30}.room());
  EXPECT_EQ(plan.direction, 1) << "he turns it round";
  EXPECT_LT(plan.remaining[0].x, plan.hero.x);
}

// Three letters from 0 to 6.25.
TEST(WriteBackTest, ARowThatBeginsElsewhereLeavesHimWhereHeIs) {
  // He is moved to 0.7 left of the row's edge at 0, or raised by the height of a letter. A ceiling
  // of 4 leaves 2.4 above the letters, which is not enough for him, so he goes from 3 to -0.7.
  const struct {
    const char* what;
    float hero, foot, ceiling, then_x, then_foot;
  } kCases[] = {
      {"beside it", -3, 0, 100, -3, 0},
      {"at its end he steps aside", 0.5f, 0, 100, -0.7f, 0},
      {"in its middle they lift him", 3, 0, 100, 3, kLetter.y},
      {"if there is room for him", 3, 0, 4, -0.7f, 0},
      {"on top of it", 0.5f, kLetter.y + 0.1f, 100, 0.5f, kLetter.y + 0.1f},
  };
  for (const auto& c : kCases) {
    WriteBack::Plan plan = Board(3, 0).PlaceFrom({0, 0}, 1, {c.hero, kHalf, c.foot},
                                                 Hall{-9, 9, 0, 0, c.ceiling}.room());
    EXPECT_NEAR(plan.word[0].x, 1, 0.01f) << c.what;
    EXPECT_NEAR(plan.hero.x, c.then_x, 0.01f) << c.what;
    EXPECT_NEAR(plan.hero.foot, c.then_foot, 0.03f) << c.what;
  }
}

TEST(WriteBackTest, ARowWhereItLayMayHaveNoRoomForWhatIsLeftOverButInItsWay) {
  WriteBack board = Board(3, 1);
  board.way_on = -1;
  for (bool is_narrow : {false, true}) {
    // The row ends at 6.25, so a wall at 7 leaves 0.75 beyond it and the leftover has to lie on
    // the side of the way on. ChoosePlace is not bound to that start and avoids this.
    Hall hall{-30, is_narrow ? 7.0f : 30.0f};
    EXPECT_EQ(board.IsInTheWay(board.PlaceFrom({0, 0}, 1, {-3, kHalf}, hall.room())), is_narrow);
    EXPECT_FALSE(board.IsInTheWay(board.ChoosePlace({-3, kHalf}, hall.room())));
  }
}

TEST(WriteBackTest, HeStepsOnWithAnAwaitedWordUntilAllHasRoom) {
  for (bool on_right : {false, true}) {
    float side = on_right ? -1.0f : 1.0f;
    // He has 3 behind him, while two letters side by side need more than 4. Multiplying by side
    // mirrors one case onto the other, so that the word lies at the larger value in both.
    Hall deck{on_right ? -9.0f : -3.0f, on_right ? 3.0f : 9.0f};
    WriteBack board = Board(1, 2);
    board.way_on = on_right ? -1 : 1;
    WriteBack::Plan plan = board.ChoosePlace({0, kHalf, 0, on_right}, deck.room());
    EXPECT_GT(plan.word[0].x * side, plan.hero.x * side);
    for (vec2 place : plan.remaining) {
      EXPECT_EQ(place.y, 0) << "nothing stands on the word";
      EXPECT_LT(place.x * side, plan.hero.x * side) << "or in its way";
    }
  }
}

TEST(WriteBackTest, HeGoesRoundAWordThatIsAwaitedOnItsSide) {
  for (bool awaited : {false, true}) {
    WriteBack board = Board(3, 0);
    board.way_on = awaited ? 1 : 0;
    // On the right the word needs 6.95 and finds 5, so it goes left. If it is awaited on the right
    // it stays there, and he makes the room.
    EXPECT_EQ(board.ChoosePlace({0, kHalf}, Hall{-9, 5}.room()).direction, awaited ? 1 : -1);
  }
}

}  // namespace
