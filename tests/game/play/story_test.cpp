/*
 * Checks how places in the story are turned into numbers for saves and back, and what becomes of
 * old saves when segments move, vanish or get bad numbers. A place is a chapter and a position in
 * it; a stored place counts by the fixed numbers in segment_numbers.json instead, so the two
 * differ once scenes change. FirstStoryTest gets a small story from StoryStage, which a test then
 * alters with Give or Tell before it asks.
 */
#include "game/play/story.h"

#include "tests/game/play/story_stage.h"

namespace {

using story::Place;

// An unknown name gives {-1, -1}, which fails a comparison with a real place instead of throwing.
Place At(const char* segment) { return story::Find(segment).value_or(Place{-1, -1}); }

// Players have these in their saves, and the publisher in his reports.
TEST(StoryTest, KeepsTheNumbersThatWereEverStored) {
  // By stored numbers the chapters begin at 0, 9, 19 and 35. "fire" is {2, 15}, so its reach is 19
  // + 15 = 34, and its stage is "216" because stages count from 1.
  struct {
    const char* segment;
    Place stored;
    int reach;
    const char* stage;
  } cases[] = {
      {"go", {0, 0}, 0, "001"},       {"feet", {0, 1}, 1, "001"},   {"catwalk", {0, 5}, 5, "005"},
      {"leap", {0, 8}, 8, "008"},     {"lamp", {1, 0}, 9, "101"},   {"hate", {1, 9}, 18, "110"},
      {"hope", {2, 0}, 19, "201"},    {"close", {2, 8}, 27, "209"}, {"fire", {2, 15}, 34, "216"},
      {"passage", {3, 0}, 35, "301"}, {"maw", {3, 12}, 47, "313"},
  };
  for (const auto& [segment, stored, reach, stage] : cases) {
    SCOPED_TRACE(segment);
    EXPECT_EQ(story::Stored(At(segment)), stored);
    EXPECT_EQ(story::FromStored(stored), At(segment));
    EXPECT_EQ(story::StoredReach(story::NumberOf(At(segment))), reach);
    EXPECT_EQ(story::FromStoredReach(reach), story::NumberOf(At(segment)));
    EXPECT_EQ(story::Stage(At(segment)), stage);
  }
  // One more than the 47 of "maw", the last segment with a stored number here.
  EXPECT_EQ(story::StoredReach(story::Count()), 48) << "he may go anywhere";
  EXPECT_EQ(story::FromStoredReach(48), story::Count());
  EXPECT_EQ(story::WholeTrail(), 312);
}

using FirstStoryTest = StoryStage;

// "down" is refused and not "go", because "go" comes first in the file. The faults are expected in
// the order of the file too; sorted keys would put "catwalk" first.
TEST_F(FirstStoryTest, ANumberThatSavesCannotTellApartIsRefused) {
  Give("segment_numbers.json",
       R"({"go": 0, "feet": "1", "up": -1, "down": 0, "ongine": 48, "catwalk": 100})");
  EXPECT_GT(story::Count(), 0);
  const std::string file = "segment_numbers.json: ";
  EXPECT_EQ(faults, (std::vector<std::string>{
                        file + "feet: expected a whole number from 0 to 99, found \"1\"",
                        file + "up: expected a whole number from 0 to 99, found -1",
                        file + "down: expected another than go has, found 0",
                        file + "ongine: expected another than whoever has seen all has, found 48",
                        file + "catwalk: expected a whole number from 0 to 99, found 100"}));
}

TEST_F(FirstStoryTest, ABrokenSceneHasNoSegmentsAndTheOthersHave) {
  // The brackets match, but a reader that calls itself for each level would risk running out of
  // stack.
  const size_t kDeep = 1'000'000;
  Give("scenes/chapter1.json",
       "{\"objects\": [" + std::string(kDeep, '[') + std::string(kDeep, ']') + "]}");
  EXPECT_EQ(story::Segments(1).size(), 0);
  // Numbers 19 to 34, untouched by the fault in the chapter before.
  EXPECT_EQ(story::Segments(2).size(), 16);
}

// Whoever renames a segment would lose all saves in it if he gave it a new number.
TEST_F(FirstStoryTest, ASegmentWithoutANumberMayHaveHadAnotherName) {
  Give("segment_numbers.json", R"({"go": 0, "moss": 6})");
  EXPECT_EQ(story::MissingNumber("go"), "");
  // A new number is 49, beyond the 48 that means he has seen all, and not 7, the next after the
  // highest in the file.
  EXPECT_EQ(story::MissingNumber("feet"), R"("feet": 49, or 6 if that was "moss" before)");
}

// "drain" had place {1, 3}, which is number 9 + 3 = 12. It now stands first in its chapter, so the
// old {1, 3} has to lead to {1, 0}, and storing {1, 0} has to give {1, 3} again.
TEST_F(FirstStoryTest, ASegmentTakesItsNumberAlong) {
  Tell("chapter1", {"drain", "mend", "tide"});
  Tell("chapter2", {"lamp", "hope"});
  for (auto [stored, segment, now] : {std::tuple(Place{1, 3}, "drain", Place{1, 0}),
                                      {Place{1, 0}, "lamp", Place{2, 0}},
                                      {Place{2, 0}, "hope", Place{2, 1}}}) {
    EXPECT_EQ(story::FromStored(stored), now) << segment;
    EXPECT_EQ(story::Stored(now), stored) << segment;
    EXPECT_EQ(story::Name(now), segment);
  }
}

// A stored place stays in its chapter, while a reach may go on to the next. {1, 9} is number 9 + 9
// = 18: as a place it falls back to "boat", the last of chapter 1, but as a reach it leads to
// "hope" in chapter 2.
TEST_F(FirstStoryTest, WhoeverWasInASegmentThatIsGoneGoesOnBehindIt) {
  Tell("prologue", {"moss", "fern", "reed", "go"});
  Tell("chapter1", {"ivy", "tide", "drop", "boat"});
  for (auto [stored, segment, reach, reached] : {std::tuple(Place{0, 3}, "go", 3, "tide"),
                                                 {Place{1, 1}, "tide", 10, "tide"},
                                                 {Place{1, 4}, "drop", 13, "drop"},
                                                 {Place{1, 9}, "boat", 18, "hope"}}) {
    EXPECT_EQ(story::Name(story::FromStored(stored)), segment);
    EXPECT_EQ(story::Name(story::At(story::FromStoredReach(reach))), reached);
  }
}

TEST(StoryTest, WhatWasStoredLeadsSomewhere) {
  EXPECT_EQ(story::FromStored({2, 99}), At("fire"));
  EXPECT_EQ(story::FromStored({-7, -1}), At("go"));
  // A chapter this large times 100 doesn't fit an int, so it has to be limited before such a sum.
  // It ends at the epilogue.
  EXPECT_EQ(story::FromStored({1 << 30, 5}), (Place{story::kEpilogue, 0}));
  EXPECT_EQ(story::FromStoredReach(-5), 0);
}

// A trail is the chapter times 100 plus the segment, so "lamp" at {1, 0} is 100 and follows 8, the
// last of the prologue. From 5 it is no next step and gives nothing. With nothing stored there is
// no step to compare, and "maw" gives 312 at once.
TEST(StoryTest, OnlyTheNextSegmentMakesTheTrailLonger) {
  struct {
    std::optional<int> stored;
    const char* entered;
    std::optional<int> now;
  } cases[] = {
      {0, "feet", 1},   {{}, "feet", 1},   {{}, "go", {}},   {3, "catwalk", {}},
      {3, "up", {}},    {8, "lamp", 100},  {5, "lamp", {}},  {109, "hope", 200},
      {{}, "maw", 312}, {311, "maw", 312}, {312, "maw", {}},
  };
  for (const auto& [stored, entered, now] : cases)
    EXPECT_EQ(story::Trail(stored, At(entered)), now) << stored.value_or(-1) << ": " << entered;
}

// Steps count across chapters: {2, 1} is 19 + 1 = 20, and 14 back is 6, or {0, 6}. {0, 1} is
// passed over in both directions. From the epilogue with 47 reached, one step back ends at {3,
// 11}, as if he had started from {3, 12}.
TEST_F(FirstStoryTest, TheCarouselEndsWhereHeHasBeen) {
  struct {
    Place from;
    int steps, reached;
    Place end;
  } cases[] = {
      {{0, 0}, 1, 5, {0, 2}},    {{0, 2}, -1, 5, {0, 0}},   {{0, 0}, -3, 5, {0, 0}},
      {{0, 0}, 9, 5, {0, 5}},    {{0, 5}, 1, 5, {0, 5}},    {{0, 8}, 1, 20, {1, 0}},
      {{1, 0}, -1, 20, {0, 8}},  {{0, 0}, 1, 0, {0, 0}},    {{0, 0}, 1, 1, {0, 0}},
      {{3, 12}, 4, 48, {3, 12}}, {{2, 1}, -14, 40, {0, 6}}, {{4, 0}, 0, 47, {4, 0}},
      {{4, 0}, -1, 47, {3, 11}}, {{4, 0}, 1, 47, {4, 0}},
  };
  for (const auto& [from, steps, reached, end] : cases)
    EXPECT_EQ(story::Browse(from, steps, reached), end)
        << from.chapter << ", " << from.segment << " by " << steps;
}

}  // namespace
