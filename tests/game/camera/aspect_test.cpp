/*
 * Checks how the camera and the canvases keep to a shape when the screen changes. Adding
 * AspectUtility to a camera takes the screen's shape as the first one, so tests set the size
 * before MakeCamera(). Later sizes are measured against that shape, until WindowShape lets a new
 * one take its place. The screen's size is static, so the fixture puts it back at the end.
 */
#include "game/camera/aspect.h"

#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "game/camera/aspect_scaler.h"
#include "tests/playground.h"

namespace {

class AspectTest : public Playground {
 protected:
  ~AspectTest() override { Screen::SetSize(1280, 720); }
  Camera& MakeCamera() {
    Ref<Object> object = MakeObject("camera");
    auto& camera = object->Add<Camera>();
    camera.main = true;
    object->Add<AspectUtility>();
    return camera;
  }
};

// The printed shape becomes part of the test's name, where GoogleTest allows no colon, so the
// class is left out. An empty name means that no class fits.
struct Shape {
  int width, height;
  const char* name;
  friend std::ostream& operator<<(std::ostream& out, const Shape& shape) {
    return out << shape.width << "x" << shape.height;
  }
};
class ShapeTest : public AspectTest, public testing::WithParamInterface<Shape> {};

TEST_P(ShapeTest, AScreenIsOfOneClassAtMost) {
  Screen::SetSize(GetParam().width, GetParam().height);
  Camera& camera = MakeCamera();
  // The names are strung together, so a screen that counts as two classes fails as well.
  std::string name;
  if (AspectUtility::IsTabletAspect()) name += "tablet";
  if (AspectUtility::IsAspect_16_10()) name += "16:10";
  if (AspectUtility::IsAspect_16_9()) name += "16:9";
  if (AspectUtility::Is2to1Aspect()) name += "2:1";
  EXPECT_EQ(name, GetParam().name);
  EXPECT_EQ(camera.viewport, (Rect{0, 0, 1, 1}));
  EXPECT_FALSE(FindNamed("BackgroundCam"));
}
INSTANTIATE_TEST_SUITE_P(Screens, ShapeTest,
                         testing::Values(Shape{1280, 720, "16:9"}, Shape{1440, 720, "2:1"},
                                         Shape{960, 720, "tablet"}, Shape{1500, 1000, "tablet"},
                                         Shape{1300, 1000, ""}, Shape{1650, 1000, "16:10"},
                                         Shape{1550, 1000, ""}, Shape{1880, 1000, "16:9"},
                                         Shape{1680, 1000, ""}, Shape{2250, 1000, "2:1"},
                                         Shape{1900, 1000, ""}, Shape{720, 1280, ""}),
                         testing::PrintToStringParamName());

// Each row is measured against 1.78, not against the row before. At 2000 the picture takes 1780 /
// 2000 = 0.89 of the width and leaves 110 pixels on either side; at 1500 it takes 1.5 / 1.78 =
// 0.8427 of the height. At 1700 the missing 0.0449 is too little for bars: the viewport grows by
// that much instead and reaches beyond the screen.
TEST_F(AspectTest, ThePictureKeepsTheShapeThatTheScreenHadFirst) {
  Screen::SetSize(1780, 1000);
  Camera& camera = MakeCamera();
  struct {
    int width;
    Rect viewport;
    int seen_width, seen_height, world_height;
    vec2 pointer, gui_pointer;  // that is in the screen's lower left corner
    const char* what;
  } changes[] = {
      {2000, {0.055f, 0, 0.89f, 1}, 1780, 1000, 1000, {-110, 0}, {110, 1000}, "bars at the sides"},
      {1500, {0, 0.0787f, 1, 0.8427f}, 1500, 842, 842, {0, -78}, {0, 921}, "bars above and below"},
      {1700, {0, -0.0225f, 1, 1.0449f}, 1700, 1000, 1044, {0, 0}, {0, 1000}, "cut off a little"},
  };
  Input::Play("0 mouse 0 0");
  for (const auto& change : changes) {
    Screen::SetSize(change.width, 1000);
    Frames(2);
    EXPECT_NEAR(camera.viewport.x, change.viewport.x, 1e-3f) << change.what;
    EXPECT_NEAR(camera.viewport.y, change.viewport.y, 1e-3f) << change.what;
    EXPECT_NEAR(camera.viewport.width, change.viewport.width, 1e-3f) << change.what;
    EXPECT_NEAR(camera.viewport.height, change.viewport.height, 1e-3f) << change.what;
    EXPECT_EQ(AspectUtility::screenWidth(), change.seen_width) << change.what;
    EXPECT_EQ(AspectUtility::screenHeight(), change.seen_height) << change.what;
    EXPECT_EQ(AspectUtility::WorldHeight(), change.world_height) << change.what;
    EXPECT_EQ(AspectUtility::WorldWidth(), change.seen_width) << change.what;
    EXPECT_NEAR(glm::distance(AspectUtility::mousePosition(), change.pointer), 0, 1) << change.what;
    EXPECT_NEAR(glm::distance(AspectUtility::guiMousePosition(), change.gui_pointer), 0, 1)
        << change.what;
    EXPECT_TRUE(FindNamed("BackgroundCam")) << change.what;
  }
  Screen::SetSize(1784, 1000);
  Frames(2);
  EXPECT_EQ(camera.viewport, (Rect{0, 0, 1, 1})) << "as good as the first shape";
  EXPECT_FALSE(FindNamed("BackgroundCam"));
  EXPECT_TRUE(AspectUtility::IsCutoff()) << "canvases stay as wide as they were laid out";
  // This is 1.784 divided by 16 / 9. Divided by the first shape it would be 1.0022.
  EXPECT_NEAR(AspectUtility::GetRatio(), 1.0035f, 1e-3f);
  EXPECT_EQ(AspectUtility::screenWidth(), 1784) << "not as wide as between the bars before";
}

// The scaler from the scene saw 960 x 720, a shape of 1.333, and stays the instance. The object
// with the second one is gone a frame later.
TEST_F(AspectTest, OneRemembersTheFirstShape) {
  Give("scenes/first.json", R"({"objects": [{"name": "shape", "AspectScaler": {}}]})");
  Screen::SetSize(960, 720);
  ASSERT_TRUE(Open("first"));
  Frames(1);
  Screen::SetSize(1280, 720);
  MakeObject("another shape")->Add<AspectScaler>();
  Frames(1);
  EXPECT_FALSE(FindNamed("another shape"));
  EXPECT_TRUE(AspectScaler::Instance()->isTabletAspect());
  EXPECT_NEAR(AspectScaler::Instance()->aspectRatio(), 1.333f, 1e-3f);
}

TEST_F(AspectTest, AWindowThatWasDrawnToAnotherShapeIsFilledAgain) {
  Camera& camera = MakeCamera();
  camera.object().Add<WindowShape>();
  Ref<Object> sheet = MakeObject("sheet");
  sheet->Add<Canvas>().SetReferenceSize({1280, 720});
  sheet->Add<AspectCanvas>();
  for (int width : {1680, 1440, 960}) {
    Screen::SetSize(width, 720);
    // Two frames after a change the viewport still keeps the old shape. After 30 more at the same
    // size the new shape fills the screen.
    Frames(2);
    EXPECT_NE(camera.viewport, (Rect{0, 0, 1, 1})) << width << ": it is still being drawn";
    Frames(30);
    EXPECT_EQ(camera.viewport, (Rect{0, 0, 1, 1})) << width;
    EXPECT_FALSE(FindNamed("BackgroundCam")) << width;
    EXPECT_NEAR(sheet->Get<RectTransform>()->rect().width, 1280, 1) << width;
  }
  Destroy(camera.object());
  Screen::SetSize(1680, 720);
  Frames(30);
  // No frame passes before the check, so the canvas must have the right width as soon as the
  // camera is there.
  MakeCamera().object().Add<WindowShape>();
  EXPECT_NEAR(sheet->Get<RectTransform>()->rect().width, 1280, 1)
      << "it was kept for another scene";
}

}  // namespace
