/*
 * Checks components that follow other objects each frame: an ink line's mask, a thread between two
 * ends, a constrained shade, and a flip book. Each test opens a scene from JSON, moves what is
 * followed, steps frames and reads the result.
 */
#include "engine/graphics/line_renderer.h"
#include "engine/time/time.h"
#include "tests/playground.h"

namespace {

using DrawnLinesTest = Playground;

TEST_F(DrawnLinesTest, AMaskUncoversItsLineAndNeverCoversItAgain) {
  Give("scenes/ink.json", R"({"objects": [{"name": "line",
    "InkLine": {"maskLine": "mask", "spriteLength": 8}, "children": [{"name": "mask"}]}]})");
  ASSERT_TRUE(Open("ink"));
  Transform& mask = FindNamed("mask")->transform();
  // Uncovered is x / 8, so at 2 the mask keeps 0.75. A step to the left leaves the scale as it
  // was, 0.5 at 1, while a step to the right is measured afresh, 0.625 at 3. Past the end it stops
  // at 0 instead of turning negative. The steps build on each other, so their order matters.
  struct {
    float x, covers;
  } way[] = {{2, 0.75f}, {4, 0.5f}, {1, 0.5f}, {3, 0.625f}, {20, 0}};
  for (const auto& step : way) {
    mask.SetLocalPosition(vec2(step.x, 0));
    Frames(1);
    EXPECT_FLOAT_EQ(mask.local_scale().x, step.covers) << step.x;
  }
}

TEST_F(DrawnLinesTest, ThreadsAndShadesGoAlong) {
  Give("scenes/thread.json", R"({"objects": [
    {"name": "thread", "LineRenderer": {}, "SimpleLineTransforms": {"lineRenderer": ".", "lineStart": "hand", "lineEnd": "kite"}},
    {"name": "hand"}, {"name": "kite"},
    {"name": "shade", "position": [9, 1], "Constrain": {"masterTransform": "kite", "offset": [1, 5], "doNotConstrainY": true}}]})");
  ASSERT_TRUE(Open("thread"));
  FindNamed("hand")->transform().SetPosition(vec2(1, 2));
  FindNamed("kite")->transform().SetPosition(vec2(3, 8));
  Frames(1);
  const LineRenderer& thread = *FindNamed("thread")->Get<LineRenderer>();
  EXPECT_EQ(thread.points, (std::vector<vec3>{{1, 2, 0}, {3, 8, 0}}));
  // The kite at (3, 8) plus the offset would give (4, 13), but y is left alone and stays 1.
  EXPECT_EQ(vec2(FindNamed("shade")->transform().position()), vec2(4, 1));
}

TEST_F(DrawnLinesTest, AFlipBookGoesOnInAPause) {
  Give("scenes/book.json", R"({"objects": [{"name": "book", "CanvasClipArt": {"mToogleTime": 0.1},
    "children": [{"name": "0"}, {"name": "1"}, {"name": "2"}]}]})");
  ASSERT_TRUE(Open("book"));
  Time::SetScale(0);
  std::string seen;
  for (int i = 0; i < 40; ++i) {
    Frames(1);
    for (Object* page : FindNamed("book")->children())
      if (page->active() && (seen.empty() || seen.back() != page->name()[0])) seen += page->name();
  }
  // The time scale is global and would leave later tests standing still.
  Time::SetScale(1);
  EXPECT_EQ(seen.substr(0, 5), "01201");
}

}  // namespace
