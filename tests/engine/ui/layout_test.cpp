/*
 * Checks where elements come to lie when the screen, their parents, a clip or a camera changes.
 * Scenes are given as JSON and opened, and then two views of an element are compared as rounded
 * text: its rectangle in canvas units, and the position of its pivot in pixels or, before a
 * camera, in the world. Setters of an element act at once, while changes to the screen or camera
 * are followed by a frame.
 */
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "tests/playground.h"

namespace {

using LayoutTest = Playground;

RectTransform& Element(const char* name) { return *FindNamed(name)->Get<RectTransform>(); }
std::string Show(std::initializer_list<float> numbers) {
  std::string line;
  for (float number : numbers) line += Log::Join(line.empty() ? "" : " ", std::round(number));
  return line;
}
std::string Place(const char* name) {
  Rect rect = Element(name).on_canvas();
  return Show({rect.x, rect.y, rect.width, rect.height});
}
std::string Pixel(const char* name) {
  vec2 at = Element(name).transform().position();
  return Show({at.x, at.y});
}

// On a canvas of 1280 by 720, "jump" has its middle at 1280 - 90 = 1190 and so its left edge at
// 1140. "top" is stretched to 1280 - 40 = 1240. "only gathers" has no rectangle, so "clock" is
// placed by "top".
constexpr const char* kHud = R"({"objects": [{"name": "hud", "Canvas": {}, "children": [
  {"name": "jump", "RectTransform": {"anchor": [1, 0], "position": [-90, 80], "size": [100, 60]}},
  {"name": "top", "RectTransform": {"anchor": [0, 1], "stretch": [1, 0], "pivot": [0, 1],
                                    "size": [-40, 50], "position": [20, -10]},
   "children": [{"name": "only gathers", "children": [
     {"name": "clock", "RectTransform": {"anchor": [1, 0.5], "pivot": [1, 0.5],
                                         "size": [80, 20]}}]}]}]}]})";

TEST_F(LayoutTest, ElementsHoldOnToTheirPlacesOnEveryScreen) {
  Give("scenes/hud.json", kHud);
  ASSERT_TRUE(Open("hud"));
  struct {
    int width, height;
    const char *jump, *top, *clock, *clock_pixel;
  } cases[] = {
      {1280, 720, "1140 50 100 60", "20 660 1240 50", "1180 675 80 20", "1260 685"},
      {2560, 1440, "1140 50 100 60", "20 660 1240 50", "1180 675 80 20", "2520 1370"},
      {1280, 1280, "820 50 100 60", "20 900 920 50", "860 915 80 20", "1253 1233"},
      {2560, 360, "2420 50 100 60", "20 300 2520 50", "2460 315 80 20", "2540 325"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(Log::Join(c.width, " x ", c.height));
    Screen::SetSize(c.width, c.height);
    Frames(2);
    EXPECT_EQ(Place("jump"), c.jump);
    EXPECT_EQ(Place("top"), c.top);
    EXPECT_EQ(Place("clock"), c.clock);
    EXPECT_EQ(Pixel("clock"), c.clock_pixel);
  }
}

TEST_F(LayoutTest, AMoveActsAtOnceWhoeverMakesIt) {
  Give("scenes/hud.json", kHud);
  ASSERT_TRUE(Open("hud"));
  Element("top").SetPosition({20, -110});
  EXPECT_EQ(Pixel("clock"), "1260 585") << "what hangs below is moved in the same call";
  // This is the whole width, not what is added to the stretch as in the scene: the right edge
  // comes to 20 + 600 = 620, and the clock begins at 540.
  Element("top").SetSize({600, 50});
  EXPECT_EQ(Place("clock"), "540 575 80 20");

  Ref<Object> badge = MakeObject("badge");
  badge->Add<RectTransform>().SetPosition({10, 0});
  badge->SetParent(FindNamed("hud"), Keep::LocalPose);
  EXPECT_EQ(Pixel("badge"), "650 360");

  Transform& moved = Element("jump").transform();
  moved.SetPosition(vec2(640, 360));
  moved.Translate({10, 0});
  // The anchor is the lower right corner, so 650 across becomes 650 - 1280 = -630.
  EXPECT_EQ(Element("jump").position, vec2(-630, 360)) << "counted from its anchor";
  FindNamed("jump")->SetParent(FindNamed("top"));
  EXPECT_EQ(Pixel("jump"), "650 360");
  Screen::SetSize(2560, 1440);
  Frames(2);
  EXPECT_EQ(Pixel("jump"), "1300 720");
}

TEST_F(LayoutTest, ClipsMoveElementsWhileTheGameIsPaused) {
  Give("animations/panel.json", R"({"states": {"slides in": {"curves": {
    "panel/RectTransform.position": {"0": [0, -200], "0.1": [0, 0]},
    "panel/RectTransform.size": {"0": [100, 100], "0.1": [300, 100]}}}}})");
  Give("scenes/hud.json", R"({"objects": [{"name": "hud", "Canvas": {},
    "Animator": {"controller": "panel", "realTime": true}, "children": [
      {"name": "panel", "RectTransform": {}, "children": [{"name": "close", "RectTransform": {"anchor": [1, 0]}}]}]}]})");
  ASSERT_TRUE(Open("hud"));
  Time::SetScale(0);
  Frames(1);
  EXPECT_LT(Element("panel").transform().position().y, 250);
  Frames(7);
  // The clip has ended: 300 wide around 640 begins at 490, and "close" follows the right edge to
  // 790.
  EXPECT_EQ(Place("panel"), "490 310 300 100");
  EXPECT_EQ(Pixel("close"), "790 310");
}

TEST_F(LayoutTest, NumbersThatAreNoneAreRefused) {
  Give("scenes/hud.json", kHud);
  ASSERT_TRUE(Open("hud"));
  // One is wrong across and one upwards, so both halves have to be looked at.
  for (vec2 none : {vec2(NAN, 1), vec2(1, INFINITY)}) {
    faults.clear();
    FindNamed("hud")->Get<Canvas>()->SetReferenceSize(none);
    Element("jump").SetSize(none);
    Element("jump").SetPosition(none);
    Element("jump").SetAnchor(none);
    Element("jump").SetPivot(none);
    Frames(1);
    EXPECT_EQ(faults.size(), 5);
    EXPECT_EQ(Place("jump"), "1140 50 100 60");
  }
}

TEST_F(LayoutTest, BeforeACameraElementsStandInTheWorld) {
  Give("scenes/board.json", R"({"objects": [
    {"name": "board camera", "position": [100, 50], "Camera": {"size": 9}},
    {"name": "board", "Canvas": {"camera": "board camera"}, "children": [
      {"name": "row", "RectTransform": {"anchor": [0.5, 0], "position": [40, 120]}}]}]})");
  ASSERT_TRUE(Open("board"));
  // A camera of size 9 sees 18 units of the world, and 720 / 18 = 40. The row is at 100 + 40 / 40
  // = 101 and, from the lower edge at 41, at 41 + 120 / 40 = 44.
  EXPECT_EQ(Pixel("row"), "101 44") << "40 units are one of the world's";
  Element("row").SetPosition({80, 0});
  EXPECT_EQ(Pixel("row"), "102 41");
  vec2 at = Element("row").FromScreen({720, 40});
  EXPECT_EQ(Show({at.x, at.y}), "0 40");
  // Twice the size makes it 20 canvas units to one of the world: 80 / 20 = 4, and the lower edge
  // is at -18.
  FindNamed("board camera")->Get<Camera>()->size = 18;
  FindNamed("board camera")->transform().SetPosition(vec2(0, 0));
  Frames(1);
  EXPECT_EQ(Pixel("row"), "4 -18");
}

}  // namespace
