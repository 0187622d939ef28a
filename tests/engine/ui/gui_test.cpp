/*
 * Checks the GUI that components draw by code. Each test puts pages into the scene whose DrawGui()
 * calls a function of the test, and compares the middle of the screen, as letters for colours with
 * "/" between rows, with what it expects. Seen(n) shows 2n by 2n pixels around (8, 8), from the
 * top down.
 */
#include "engine/ui/gui.h"

#include "tests/drawing.h"

namespace {

struct Page : Component {
  std::function<void()> draw;
  void DrawGui() override { draw(); }
  BOOST_DESCRIBE_CLASS(Page, (Component), (), (), ())
};
COMPONENTS(Page);

class GuiTest : public DrawingTest {
 protected:
  GuiTest() {
    GivePicture("w", {"ww", "ww"});
    white = Load<Sprite>("w");
  }
  void Put(std::function<void()> draw) { MakeObject("page")->Add<Page>().draw = std::move(draw); }
  void Fill(Color color, const Rect& rect) {
    Gui::SetColor(color);
    Gui::Picture(rect, white);
  }
  Loaded<Sprite> white;
};
constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};

TEST_F(GuiTest, EveryFrameHasTwoPassesAndOnlyTheSecondDraws) {
  Put([] { Happens(Gui::painting() ? "paint" : "layout"); });
  Frames(1);
  Time::SetScale(0);
  Frames(1);
  EXPECT_EQ(Take(), "layout\npaint\nlayout\npaint\n");
  Put([this] {
    if (!Gui::painting()) Fill(kRed, {0, 0, 16, 16});
  });
  EXPECT_EQ(Seen(1), "  /  ");
}

TEST_F(GuiTest, GroupsShiftCutAndCanBeOpenedAgain) {
  Put([this] {
    // The inner group begins at 4 + 6 = 10 and asks for 8 pixels, but the outer one ends at 12, so
    // only 2 by 2 green pixels are left.
    Gui::BeginGroup({4, 4, 8, 8});
    Fill(kRed, {-1, -1, 3, 3});
    Gui::BeginGroup({6, 6, 8, 8});
    Fill(kGreen, {0, 0, 8, 8});
    Gui::EndGroup();
    Gui::EndGroup();
    Fill(kBlue, {4, 11, 1, 5});
    Gui::BeginGroup({4, 4, 8, 8});
    Gui::SetColor({});
    Gui::Picture({7, 0, 1, 1}, white);
    Gui::EndGroup();
  });
  EXPECT_EQ(Seen(5),
            "          /"
            " rr     w /"
            " rr       /"
            "          /"
            "          /"
            "          /"
            "          /"
            "       gg /"
            " b     gg /"
            " b        ");
}

TEST_F(GuiTest, TheLowestDepthLiesOnTopAndNothingLeaksToTheNext) {
  // For the other page's picture to come out white and whole, neither the red nor the open group
  // of one pixel may outlive this call.
  Put([this] {
    Gui::SetDepth(-1);
    Fill(kRed, {7, 7, 1, 2});
    Gui::BeginGroup({0, 0, 1, 1});
  });
  Put([this] { Gui::Picture({7, 7, 2, 1}, white); });
  EXPECT_EQ(Seen(1), "rw/r ");
  EXPECT_EQ(faults.front(), "page: Page.DrawGui ended: a group was left open");
}

TEST_F(GuiTest, AScrollViewShowsAPartAndStopsAtTheEnd) {
  vec2 position(0);
  Put([this, &position] {
    position = Gui::BeginScroll({6, 6, 4, 4}, {0, 0, 4, 10}, position);
    // Strip i is i pixels wide, so its width tells which part is shown. The content is 10 high and
    // the view 4, so 100 is brought back to 6; across there is nothing to scroll, and 5 becomes 0.
    for (int i = 0; i < 10; ++i) Fill(i % 2 ? kRed : kGreen, {0, float(i), float(i), 1});
    Gui::EndScroll();
  });
  EXPECT_EQ(Seen(2), "    /r   /gg  /rrr ");
  position.y = 2;
  EXPECT_EQ(Seen(2), "gg  /rrr /gggg/rrrr");
  position = {5, 100};
  EXPECT_EQ(Seen(2), "gggg/rrrr/gggg/rrrr");
  EXPECT_EQ(position, vec2(0, 6));
}

}  // namespace
