/*
 * Plays scripted touches into small scenes and compares the log of what happened with the expected
 * text. The scenes' components log through Happens(); a test gives a scene, opens it, hands
 * Input::Play() a script, lets frames pass and collects the log with Take(), which yields just
 * what came since the last call. The middle of the screen is (640, 360), and y grows upwards in
 * scripts as in positions.
 */
#include "engine/input/input.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/ui.h"
#include "tests/playground.h"

namespace {

// Tells what is done to it.
struct Listener : Component {
  void PointerDown() override { Happens(object().name(), " down ", Ui::finger()); }
  void PointerUp() override { Happens(object().name(), " up"); }
  BOOST_DESCRIBE_CLASS(Listener, (Component), (), (), ())
};
// Buttons call these methods by name, with "value" as the argument. The number that Grab() logs
// isn't the script's touch: touch 1 below logs "grab 0" as well.
struct Sheet : Component {
  void Say(std::string word) { Happens(word); }
  void Grab(int finger) { Happens("grab ", finger); }
  void Release() { Happens("release"); }
  BOOST_DESCRIBE_CLASS(Sheet, (Component), (Say, Grab, Release), (), ())
};
COMPONENTS(Listener, Sheet);

using PointersTest = Playground;

// Across the screen the panel covers 440 to 840 and the button 540 to 740, while "haze", the last
// child and so the topmost, covers it all. Taps pass through the haze as long as its touchTarget
// is off.
TEST_F(PointersTest, ATapReachesTheTopmostElementThatTakesTouches) {
  Give("scenes/hud.json", R"({"objects": [{"name": "sheet", "Sheet": {}, "Canvas": {}, "children": [
    {"name": "panel", "RectTransform": {"size": [400, 400]}, "Image": {"touchTarget": true}},
    {"name": "jump", "RectTransform": {"size": [200, 200]}, "Image": {"touchTarget": true},
     "Button": {"click": [{"target": "sheet", "method": "Say", "value": "jump"}],
                "down": [{"target": "sheet", "method": "Grab"}],
                "up": [{"target": "sheet", "method": "Release"}]},
     "children": [{"name": "label", "Text": {"text": "Jump", "touchTarget": true}}]},
    {"name": "haze", "RectTransform": {"size": [1280, 720]}, "Image": {}}]}]})");
  ASSERT_TRUE(Open("hud"));
  Image& haze = *FindNamed("haze")->Get<Image>();
  auto tap = [this](const char* place) {
    Input::Play(Log::Join("0 touch 0 tap ", place));
    Frames(3);
    return Take();
  };
  // The order counts: the "down" list runs first, then "up", and "click" last.
  const std::string jumped = "grab 0\nrelease\njump\n";
  EXPECT_EQ(tap("560 280"), jumped);
  EXPECT_EQ(tap("640 360"), jumped) << "what lies on a button belongs to it";
  EXPECT_EQ(tap("480 360"), "") << "the panel swallows it";
  haze.touchTarget = true;
  EXPECT_EQ(tap("640 360"), "");
  // A disabled image takes no touches, even with touchTarget set.
  haze.SetEnabled(false);
  EXPECT_EQ(tap("640 360"), jumped);

  // Pressed in the button's middle, the finger leaves across its left edge at 540 before it lets
  // go.
  Input::Play("0 touch 1 down 640 360\n 0.1 touch 1 move 480 360\n 0.2 touch 1 up");
  Frames(15);
  EXPECT_EQ(Take(), "grab 0\nrelease\n") << "let go beside it, it isn't clicked";
  Ui::PointerUp(FindNamed("jump"));
  EXPECT_EQ(Take(), "release\n");
}

// One misspelt method makes opening the scene fail, and the fault names the way to it: file,
// object, component, list and index.
TEST_F(PointersTest, ABindingToNothingIsRefused) {
  Give("scenes/hud.json", R"({"objects": [{"name": "sheet", "Sheet": {}},
    {"name": "jump", "Button": {"click": [{"target": "sheet", "method": "Jmup"}]}}]})");
  EXPECT_FALSE(Open("hud"));
  EXPECT_EQ(faults.front(),
            "scenes/hud.json: jump: Button.click: [0]: nothing on \"sheet\" has a method Jmup");
}

// The window shows y from 260 to 460. The page hangs from its top and is 300 higher, so its
// position can run from 0 to 300.
TEST_F(PointersTest, AFingerDragsWhatAScrollAreaShows) {
  Give("scenes/journal.json",
       R"({"objects": [{"name": "sheet", "Sheet": {}, "Canvas": {}, "children": [
    {"name": "window", "RectTransform": {"size": [400, 200]}, "ScrollArea": {"content": "page"},
     "children": [{"name": "page", "RectTransform": {"anchor": [0.5, 1], "pivot": [0.5, 1],
                                                     "size": [400, 500]},
       "Image": {"touchTarget": true},
       "Button": {"click": [{"target": "sheet", "method": "Say", "value": "click"}]}}]}]}]})");
  ASSERT_TRUE(Open("journal"));
  const vec2& page = FindNamed("page")->Get<RectTransform>()->position;
  auto drag = [this](int from, int to) {
    Input::Play(Log::Join("0 touch 0 down 640 ", from, "\n0.04 touch 0 move 700 ", to,
                          "\n0.08 touch 0 up"));
    Frames(7);
    return Take();
  };
  EXPECT_EQ(drag(300, 420), "");
  EXPECT_EQ(page, vec2(0, 120));
  // 120 + 400 would be 520 and is held at 300. The next drag, 320 downwards, would give -20 and is
  // held at 0.
  drag(300, 700);
  EXPECT_EQ(page, vec2(0, 300)) << "no further than its end";
  drag(420, 100);
  EXPECT_EQ(page, vec2(0, 0));
  EXPECT_EQ(drag(300, 300), "") << "60 pixels aside are a drag as well";
  // The page reaches down to y = -40, but the window cuts it off below 260, so a press at 100
  // misses it.
  EXPECT_EQ(drag(100, 420), "") << "what is cut off can't be touched";
  EXPECT_EQ(page, vec2(0, 0));
}

// The group has neither a rectangle nor content, and a drag on the page inside it must still pass
// without an exception.
TEST_F(PointersTest, AScrollAreaWithoutARectangleScrollsNothing) {
  Give("scenes/journal.json", R"({"objects": [{"name": "sheet", "Canvas": {}, "children": [
    {"name": "group", "ScrollArea": {}, "children": [
      {"name": "page", "Image": {"touchTarget": true}}]}]}]})");
  ASSERT_TRUE(Open("journal"));
  Input::Play("0 touch 0 down 640 360\n0.04 touch 0 move 660 360\n0.08 touch 0 up");
  EXPECT_NO_THROW(Frames(7));
}

// A press in the world goes once to each object that has a collider there: the zone has two
// circles at that place but logs one line, and the crate, whose child has the collider, logs none.
TEST_F(PointersTest, APressReachesAllCollidersThereAndTheReleaseFollowsThem) {
  Give("scenes/room.json", R"({"objects": [
    {"name": "camera", "Camera": {"main": true, "size": 5}},
    {"name": "crate", "Listener": {}, "children": [
      {"name": "lid", "BoxCollider": {"size": [2, 2], "trigger": true}, "Listener": {}}]},
    {"name": "zone", "Listener": {}, "CircleCollider": [{"radius": 1}, {"radius": 2}]},
    {"name": "aside", "position": [4, 0], "Listener": {}, "BoxCollider": {}},
    {"name": "sheet", "Canvas": {}, "children": [
      {"name": "button", "RectTransform": {"position": [0, 50], "size": [50, 20]},
       "Image": {"touchTarget": true}, "Listener": {}}]}]})");
  ASSERT_TRUE(Open("room"));
  Frames(1);
  Input::Play("0 touch 0 down 640 360\n 0.06 touch 0 move 0 0\n 0.1 touch 0 up");
  Frames(2);
  std::string down = Take();
  EXPECT_TRUE(down == "lid down 0\nzone down 0\n" || down == "zone down 0\nlid down 0\n") << down;
  // The lid moves away with its parent and still gets its release, while the destroyed zone gets
  // none.
  FindNamed("crate")->transform().SetPosition(vec2(-50, 3));
  Destroy(FindNamed("zone"));
  Frames(6);
  EXPECT_EQ(Take(), "lid up\n");

  Input::Play("0 touch 0 tap 640 410");
  Frames(3);
  EXPECT_EQ(Take(), "button down 0\nbutton up\n") << "elements come before the world";
}

}  // namespace
