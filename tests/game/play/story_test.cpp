#include "game/play/story.h"

#include <gtest/gtest.h>

namespace {

using story::Place;

TEST(StoryTest, CountsItsSegments) {
  EXPECT_EQ(story::Count(), 48);
  struct {
    Place place;
    int number;
    const char* stage;
  } cases[] = {
      {{0, 0}, 0, "001"},   {{0, 1}, 1, "001"},  {{0, 8}, 8, "008"},
      {{1, 0}, 9, "101"},   {{1, 9}, 18, "110"}, {{2, 0}, 19, "201"},
      {{2, 15}, 34, "216"}, {{3, 0}, 35, "301"}, {{3, 12}, 47, "313"},
  };
  for (const auto& [place, number, stage] : cases) {
    EXPECT_EQ(story::NumberOf(place), number);
    EXPECT_EQ(story::At(number), place) << number;
    EXPECT_EQ(story::Stage(place), stage);
  }
  EXPECT_EQ(story::NumberOf({story::kEpilogue, 0}), 0);
}

TEST(StoryTest, WhatWasStoredLeadsSomewhere) {
  EXPECT_EQ(story::InStory({2, 99}), (Place{2, 15}));
  EXPECT_EQ(story::InStory({-7, -1}), (Place{0, 0}));
  EXPECT_EQ(story::InStory({1 << 30, 5}), (Place{story::kEpilogue, 0}));
}

TEST(StoryTest, OnlyTheNextSegmentMakesTheTrailLonger) {
  struct {
    std::optional<int> stored;
    Place entered;
    std::optional<int> now;
  } cases[] = {
      {0, {0, 1}, 1},      {{}, {0, 1}, 1},    {{}, {0, 0}, {}},
      {3, {0, 5}, {}},     {3, {0, 2}, {}},    {8, {1, 0}, 100},
      {5, {1, 0}, {}},     {109, {2, 0}, 200}, {{}, {3, 12}, story::kWholeStory},
      {311, {3, 12}, 312}, {312, {3, 12}, {}},
  };
  for (const auto& [stored, entered, now] : cases)
    EXPECT_EQ(story::Trail(stored, entered), now)
        << stored.value_or(-1) << ": " << entered.chapter << ", " << entered.segment;
}

TEST(StoryTest, TheCarouselEndsWhereHeHasBeen) {
  struct {
    Place from;
    int steps, reached;
    Place end;
  } cases[] = {
      {{0, 0}, 1, 5, {0, 2}},    {{0, 2}, -1, 5, {0, 0}}, {{0, 0}, -3, 5, {0, 0}},
      {{0, 0}, 9, 5, {0, 5}},    {{0, 5}, 1, 5, {0, 5}},  {{0, 8}, 1, 20, {1, 0}},
      {{1, 0}, -1, 20, {0, 8}},  {{0, 0}, 1, 0, {0, 0}},  {{3, 12}, 4, 48, {3, 12}},
      {{2, 1}, -14, 40, {0, 6}}, {{4, 0}, 0, 47, {4, 0}}, {{4, 0}, -1, 47, {3, 11}},
      {{4, 0}, 1, 47, {4, 0}},
  };
  for (const auto& [from, steps, reached, end] : cases)
    EXPECT_EQ(story::Browse(from, steps, reached), end)
        << from.chapter << ", " << from.segment << " by " << steps;
}

}  // namespace
