/*
 * Draws small scenes whose pictures are made of letters, one for each pixel, and compares what
 * comes out with strings of the same letters. Seen(n) draws and gives the 2n by 2n pixels around
 * the middle of a screen of 16 by 16, row by row from the top with a slash between rows; a blank
 * stands for black. World units and pixels are of the same size as long as camera and screen stay
 * as they are, so expected strings can be reckoned from positions. Many tests go on changing one
 * scene and draw after each change, so the order of their steps matters. Sign and Juggler are
 * components that run a test's own code in the middle of drawing.
 */
#include "tests/drawing.h"

#include "engine/graphics/effects.h"
#include "engine/graphics/light.h"
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/mesh_renderer.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/text_mesh.h"
#include "engine/graphics/trail_renderer.h"
#include "engine/object/object.h"

namespace {

TEST_F(DrawingTest, ScaleFlipsAndAnglesTurnCounterclockwise) {
  GivePicture("four", {"rg", "by"});
  Transform& transform = Put("four").transform();
  // The scale works before the angle. With {-1, 1} and 90, "rg/by" is first flipped to "gr/yb",
  // and a quarter turn brings its right column to the top: "rb/gy". The other order would give
  // "yg/br".
  struct {
    vec2 scale;
    float angle;
    const char* seen;
  } cases[] = {{{1, 1}, 0, "rg/by"},  {{-1, 1}, 0, "gr/yb"},  {{1, -1}, 0, "by/rg"},
               {{1, 1}, 90, "gy/rb"}, {{-1, 1}, 90, "rb/gy"}, {{-1, -1}, 0, "yb/gr"}};
  for (const auto& c : cases) {
    transform.SetLocalScale(c.scale);
    transform.SetAngle(c.angle);
    EXPECT_EQ(Seen(1), c.seen) << c.scale.x << " " << c.scale.y << " " << c.angle;
  }
}

TEST_F(DrawingTest, LayerOrderDepthAndTreeDecideWhatIsInFront) {
  for (const char* color : {"r", "g"})
    GivePicture(color, {std::string(2, *color), std::string(2, *color)});
  SpriteRenderer &red = Put("r"), &green = Put("g");
  EXPECT_EQ(Seen(1), "gg/gg") << "the later one in the tree";
  // A greater z is farther from the camera, so green moves behind red although it comes later in
  // the tree.
  green.transform().SetPosition(vec3(0, 0, 1));
  EXPECT_EQ(Seen(1), "rr/rr") << "a smaller z comes before the tree";
  green.order = 1;
  EXPECT_EQ(Seen(1), "gg/gg") << "an order comes before depth";
  green.sortingLayer = "Back";
  EXPECT_EQ(Seen(1), "rr/rr") << "a layer comes before all";
  red.SetEnabled(false);
  EXPECT_EQ(Seen(1), "gg/gg");
  red.SetEnabled(true);
  // Layer, order and depth are made equal again, so that only the tree is left to decide between
  // parent and child.
  green.sortingLayer = "Default";
  green.order = 0;
  green.transform().SetPosition(vec3(0));
  red.object().SetParent(green.object());
  EXPECT_EQ(Seen(1), "rr/rr") << "children stand before their parents";
}

// Who goes out together with others of his page must neither come before nor behind his time.
TEST_F(DrawingTest, WhatIsDrawnTogetherStaysInOrder) {
  const std::string colors = "rgby";  // on a page each
  for (char c : colors) GivePicture("tiles/" + std::string(1, c), {{c, c}, {c, c}});
  std::vector<std::string> expected(kSize, std::string(kSize, ' '));
  constexpr int kSprites = 60;
  for (int i = 0; i < kSprites; ++i) {
    // Both stay within 1 to 15, so a sprite of 2 by 2 around that point never leaves the screen.
    // For i = 2, x is 28 % 15 + 1 = 14 and row is 50 % 15 + 1 = 6, which is (6, 2) in the world
    // and covers columns 13 and 14 of rows 5 and 6.
    int x = i * i * 7 % 15 + 1, row = i * (i + 3) * 5 % 15 + 1;  // all over the picture
    char color = colors[i * i % 11 % 4];
    Put("tiles/" + std::string(1, color), {x - kSize / 2, kSize / 2 - row, 0});
    // Later sprites overwrite earlier ones here, just as the later one in the tree is painted in
    // front.
    for (int side : {-1, 0}) expected[row + side].replace(x - 1, 2, 2, color);
  }
  std::string whole;
  for (const std::string& row : expected) whole += (whole.empty() ? "" : "/") + row;
  ExpectScreen(whole);
  // The sprites must share calls, more than three to a call on average, or keeping the order would
  // prove nothing.
  EXPECT_LT(Screen::draw_calls(), kSprites / 3);
}

TEST_F(DrawingTest, SomethingSmallGoesOutWithWhatIsLit) {
  for (const char* color : {"r", "g"})
    GivePicture(std::string("tiles/") + color, {std::string(2, *color), std::string(2, *color)});
  // The two red ones are on one page but differ in being lit, with a green one between them in the
  // tree. None of them overlap, so two calls are enough if the unlit red one joins the lit one.
  Put("tiles/r", {-6, 0, 0}).lit = true;
  Put("tiles/g");
  Put("tiles/r", {6, 0, 0});
  EXPECT_EQ(Seen(1), "gg/gg");
  EXPECT_EQ(Screen::draw_calls(), 2);
}

TEST_F(DrawingTest, NothingIsPaintedBelowAPageThatHidesIt) {
  for (const char* color : {"r", "g"})
    GivePicture(color, {std::string(2, *color), std::string(2, *color)});
  SpriteRenderer &land = Put("r"), &page = Put("g");
  for (SpriteRenderer* sprite : {&land, &page}) sprite->transform().SetLocalScale(vec2(kSize));
  EXPECT_EQ(Seen(1), "gg/gg");
  // The opaque page covers the whole screen, so the land below it costs nothing. As soon as the
  // page lets a little through, the land has to be painted too, which adds one full layer.
  float hidden = Screen::layers();
  page.color.a = 0.9f;
  Seen(1);
  EXPECT_NEAR(Screen::layers(), hidden + 1, 0.01f);
}

// Colours of pixels that can't be seen must not shine through at the edges of those that can.
TEST_F(DrawingTest, NoPartOfAFigureShowsThroughAnotherWhileItFades) {
  GivePicture("back", {"w"});
  GivePicture("front", {"r"});
  for (const char* part : {"back", "front"}) {
    SpriteRenderer& picture = Put(part);
    picture.transform().SetLocalScale({kSize, kSize, 1});
    // Half shown means that about half of the pixels are left out, not that colours are mixed.
    // Both parts must leave out the same pixels, or white would be seen through the gaps in the
    // red.
    picture.shown = 0.5f;
  }
  std::string seen = Seen(4);
  EXPECT_EQ(seen.find_first_not_of("r /"), seen.npos) << seen;
  // Seen(4) has 64 pixels, so half of them is 32.
  EXPECT_NEAR(std::ranges::count(seen, 'r'), 32, 6) << seen;
}

TEST_F(DrawingTest, EdgesHaveNoFringe) {
  GivePicture("soft", {"    ", " ww ", " ww ", "    "});
  // White on white: if the colour of the clear pixels around the picture got into the mix at its
  // edges, they would come out darker than the background.
  camera->background = {1, 1, 1, 1};
  Transform& transform = Put("soft").transform();
  for (float scale : {3.0f, 0.4f}) {
    transform.SetLocalScale(vec2(scale));
    transform.SetAngle(20);
    EXPECT_EQ(Seen(2), "wwww/wwww/wwww/wwww") << scale;
  }
}

TEST_F(DrawingTest, NeighboursOnAPageDontMix) {
  for (const char* color : {"r", "g", "b"})
    GivePicture(color, std::vector<std::string>(16, std::string(16, *color)));
  Put("r");
  Put("b");
  // The 16 pixels shrink to 4, so each pixel on the screen stands for several of the picture, and
  // colours of a neighbour could get in at the border. Blue hides red, which is there only as
  // another neighbour.
  Put("g").transform().SetLocalScale(vec2(0.25f));
  EXPECT_EQ(Seen(3), "bbbbbb/bggggb/bggggb/bggggb/bggggb/bbbbbb");
}

TEST_F(DrawingTest, OnlyLitSpritesNeedLight) {
  GivePicture("w", {"ww", "ww"});
  SpriteRenderer& sprite = Put("w");
  EXPECT_EQ(Seen(1), "ww/ww");
  // There is no light yet, so a lit sprite is black, while an unlit one shows its own colours.
  sprite.lit = true;
  EXPECT_EQ(Seen(1), "  /  ");
  Light::ambient = {0, 1, 0, 1};
  EXPECT_EQ(Seen(1), "gg/gg");
  Light& lamp = MakeObject("lamp")->Add<Light>();
  lamp.color = {1, 0, 0, 1};
  EXPECT_EQ(Seen(1), "yy/yy");
  lamp.range = 4;
  lamp.transform().SetPosition(vec2(10, 0));
  EXPECT_EQ(Seen(1), "gg/gg") << "too far away";
  // The two colours are multiplied: {1, 1, 0} by {1, 0, 1} leaves only red. That it isn't black
  // also shows that the green ambient light no longer counts.
  sprite.color = {1, 1, 0, 1};
  sprite.materialColor = {1, 0, 1, 1};
  sprite.lit = false;
  EXPECT_EQ(Seen(1), "rr/rr");
  // The ambient light is shared by all scenes, so it must be dark again for the tests that follow.
  Light::ambient = {0, 0, 0, 1};
}

// It is painted in strips, as high as each needs to be, and a hair of light went through the sun.
TEST_F(DrawingTest, ALargePictureHasNoCracks) {
  constexpr int kPixels = 260, kStrip = 13;
  // The steps are cut from the top only, at most 95 of 260 rows deep, so the middle of the screen
  // is white at each scale and a blank there is a crack.
  std::vector<std::string> rows(kPixels, std::string(kPixels, 'w'));
  for (int x = 0; x < kPixels; ++x)  // stairs
    for (int y = 0; y < x / kStrip * 5; ++y) rows[y][x] = ' ';
  GivePicture("stairs", rows);
  Transform& stairs = Put("stairs").transform();
  // Each time with an edge where it is rounded to one or the other side of a pixel's middle.
  constexpr float kThere = 0.5f + 0.5f / 256;
  for (int i = 0; i < 50; ++i) {
    // The middle of the picture is at 10 * 13 pixels, so steps begin at multiples of 13 from it.
    // For i = 0 the edge is at 13 * -4 * 0.5 = -26, and moving the picture by kThere + 26 puts
    // that edge at kThere, just past the middle of a pixel.
    float scale = 0.5f + 0.04f * i, edge = kStrip * (i % 9 - 4) * scale;
    stairs.SetLocalScale(vec2(scale));
    stairs.SetPosition(vec2(kThere - edge, 0));
    EXPECT_EQ(Seen(1), "ww/ww") << i;
  }
}

TEST_F(DrawingTest, LinesAndMeshesTilePictures) {
  GivePicture("tiles/stripes", {"rr", "gg", "bb", "yy"});
  auto& line = MakeObject("line")->Add<LineRenderer>();
  line.sprite = Load<Sprite>("tiles/stripes");
  line.startWidth = line.endWidth = 2;
  // The picture repeats every 4 units from the start at y = 8: yellow down to 7, then blue, green
  // and red down to 4, and again. So the rows from 2 to -2 are green, red, yellow and blue. The
  // point at y = 1 must not start the picture anew.
  line.points = {vec3(0, 8, 0), vec3(0, 1, 0), vec3(0, -8, 0)};
  EXPECT_EQ(Seen(2), " gg / rr / yy / bb ") << "from the lower end of the picture on";
  line.SetEnabled(false);

  auto& mesh = MakeObject("mesh")->Add<MeshRenderer>();
  mesh.sprite = line.sprite;
  mesh.corners = {{{0, 0, 0}, {0, 0}, {}},
                  {{2, 0, 0}, {1, 0}, {}},
                  {{2, 4, 0}, {1, 1}, {}},
                  {{0, 4, 0}, {0, 1}, {}}};
  mesh.triangles = {0, 1, 2, 0, 2, 3};
  mesh.transform().SetPosition(vec2(-1, -2));
  EXPECT_EQ(Seen(2), " rr / gg / bb / yy ");
  // A quarter of the picture is one stripe. The top row then reads from 1 to 1.25, which wraps
  // around to the yellow stripe at the lower end.
  mesh.offset.y = 0.25f;
  EXPECT_EQ(Seen(2), " yy / rr / gg / bb ");
}

TEST_F(DrawingTest, TrailsFadeAndCanEndTheirObject) {
  auto& trail = MakeObject("trail")->Add<TrailRenderer>();
  trail.startWidth = trail.endWidth = 2;
  trail.endColor = {1, 1, 1, 1};
  trail.seconds = 0.1f;
  trail.removesItself = true;
  // The Ref turns false once the object is gone. The plain reference to the trail must not be used
  // after that.
  Ref<Object> object = trail.object();
  object->transform().SetPosition(vec2(-4, 0));
  Frames(1);
  object->transform().SetPosition(vec2(8, 0));
  EXPECT_EQ(Seen(2), "    /wwww/wwww/    ");
  Frames(10);
  EXPECT_FALSE(object);
}

// What has faded behind must not pull the rest of the picture along.
TEST_F(DrawingTest, ATrailsPictureStaysWhereItWasDrawn) {
  GivePicture("tiles/stripes", {"rr", "gg", "bb", "yy"});
  auto& trail = MakeObject("trail")->Add<TrailRenderer>();
  trail.sprite = Load<Sprite>("tiles/stripes");
  trail.startWidth = trail.endWidth = 2;
  trail.endColor = {1, 1, 1, 1};
  trail.seconds = 0.3f;
  auto draw_to = [this, &trail](float from, float to) {
    for (float y = from; y <= to; y += 1) {
      trail.transform().SetPosition(vec2(0, y));
      Frames(1);
    }
  };
  draw_to(-9, 3);
  std::string before = Seen(2);
  // Three more steps, all above the part that is seen. Three isn't a multiple of the 4 stripes, so
  // a picture that is fixed to either end of the trail would come out shifted.
  draw_to(4, 6);
  EXPECT_EQ(Seen(2), before);
}

TEST_F(DrawingTest, CamerasDrawOverEachOtherInTheirViewports) {
  GivePicture("w", {"ww", "ww"});
  GivePicture("r", {"rr", "rr"});
  Put("w");
  Put("r").object().SetLayer(1);
  // The mask has one bit for each layer: 1 shows layer 0 with the white sprite, 2 shows layer 1
  // with the red one.
  camera->mask.bits = 1;
  Camera& second = MakeObject("second")->Add<Camera>();
  second.size = 4;
  second.depth = 1;
  second.mask.bits = 2;
  second.clears = false;
  // On 16 pixels this is x from -8 to 8 and y from 4 to 12. With a size of 4, 8 units fill 8
  // pixels, so the scale is that of the first camera, and only the right half of the red sprite is
  // on the screen.
  second.viewport = {-0.5f, 0.25f, 1, 0.5f};  // its middle is on the left edge of the screen
  // Each row takes 17 characters with its slash, so this is row 7.
  EXPECT_EQ(Seen(8).substr(7 * 17, 16), "r      ww       ");
  EXPECT_EQ(second.ToWorld({0, 8}), vec3(0));
  EXPECT_EQ(second.ToScreen({1, 1, 0}), vec2(1, 9));
  second.clears = true;
  second.background = {0, 0, 1, 1};
  EXPECT_EQ(Seen(8).substr(7 * 17, 16), "rbbbbbbbw       ");
  // Now the first camera draws last, and its clearing wipes out what the second one has drawn.
  camera->depth = 2;
  EXPECT_EQ(Seen(8).substr(7 * 17, 16), "       ww       ");
}

TEST_F(DrawingTest, ACameraShowsItsHeightOnEveryScreen) {
  GivePicture("w", {"ww", "ww"});
  Put("w").transform().SetPosition(vec2(15, 7));
  Screen::SetSize(2 * kSize, kSize);
  Draw();
  EXPECT_EQ(picture_->w, 2 * kSize);
  // The height stays 16 units, so twice the width shows 32, and the sprite at (15, 7) just fills
  // the upper right corner. Rows of the picture count from the top, while points on the screen
  // count from the bottom, as ToWorld shows below.
  EXPECT_EQ(Name(Pixel(picture_, 2 * kSize - 1, 0)), 'w');
  Screen::SetSize(kSize / 2, kSize / 2);
  EXPECT_EQ(camera->ToWorld({0, 0}), vec3(-8, -8, 0));
}

TEST_F(DrawingTest, ANarrowScreenShowsAsMuchSidewaysAsTheCameraAsksFor) {
  camera->size = 3;
  camera->leastAspect = 2;
  for (vec2 screen : {vec2(200, 100), vec2(100, 100), vec2(400, 100)}) {
    Screen::SetSize(static_cast<int>(screen.x), static_cast<int>(screen.y));
    // A screen of 100 by 100 has shape 1, less than 2, so the view grows to 12 by 12 units. At 400
    // by 100 the height stays 6 and the width is 24.
    float shape = screen.x / screen.y;
    EXPECT_FLOAT_EQ(camera->view().size().x, 6 * std::max(shape, 2.0f)) << shape;
    EXPECT_FLOAT_EQ(camera->view().size().y, 6 * std::max(2 / shape, 1.0f)) << shape;
  }
}

TEST_F(DrawingTest, TheRunningScenesMainCameraComesFirst) {
  camera->object().KeepAcrossScenes();
  EXPECT_EQ(Camera::Main(), Ref<Camera>(camera));
  Camera& chapter = MakeObject("chapter")->Add<Camera>();
  EXPECT_EQ(Camera::Main(), Ref<Camera>(camera)) << "the other isn't marked";
  // Both are marked now, and the one that belongs to the running scene wins over the one that is
  // kept across scenes.
  chapter.main = true;
  EXPECT_EQ(Camera::Main(), Ref<Camera>(chapter));
  chapter.SetEnabled(false);
  EXPECT_EQ(Camera::Main(), Ref<Camera>(camera));
  camera->object().SetActive(false);
  EXPECT_FALSE(Camera::Main());
}

TEST_F(DrawingTest, EffectsWorkWithTheirCamera) {
  camera->background = {1, 0, 0, 1};
  auto& curves = camera->object().Add<ColorCurves>();
  // The curve for red turns 1 into 0, and a curve of a single point gives the same value
  // everywhere. Green has no curve and stays 0, so the red background becomes blue.
  curves.red = {{0, 1}, {1, 0}};
  curves.blue = {{0, 1}};
  EXPECT_EQ(Seen(1), "bb/bb");
  auto& gamma = camera->object().Add<Gamma>();
  gamma.brightness = 1;
  EXPECT_EQ(Seen(1), "ww/ww");
  camera->SetEnabled(false);
  // Without its camera the Gamma must not work either, or the empty screen would turn white.
  EXPECT_EQ(Seen(1), "  /  ");
  camera->SetEnabled(true);
  gamma.SetEnabled(false);
  curves.SetEnabled(false);
  EXPECT_EQ(Seen(1), "rr/rr");
}

TEST_F(DrawingTest, PassingColorsHideTheUsualOnes) {
  camera->background = {1, 0, 0, 1};
  MakeObject("air")->Add<ColorCurves>().green = {{0, 1}};
  EXPECT_EQ(Seen(1), "yy/yy");
  auto& past = camera->object().Add<ColorCurves>();
  past.blue = {{0, 1}};
  past.red = {{0, 0}};
  // The sets don't add up: if the green curve of the air still worked, this would be cyan.
  EXPECT_EQ(Seen(1), "bb/bb");
  past.SetEnabled(false);
  EXPECT_EQ(Seen(1), "yy/yy");
}

// Runs a test's function while the screen's own layer is drawn. DrawGui is called twice for each
// picture, first for the layout and then to paint, and the flag lets only the second call through.
// It relies on the calls coming in pairs, and paint must be set before the first picture.
struct Sign : Component {
  std::function<void()> paint;
  bool layout = true;
  void DrawGui() override {
    if (!layout) paint();
    layout = !layout;
  }
  BOOST_DESCRIBE_CLASS(Sign, (Component), (), (), ())
};

// Takes everything out of the picture that comes behind it, and brings something else.
class Juggler : public SpriteRenderer {
 public:
  std::string brings;

  void Draw(Batch&) override {
    // The others are switched off before the new ones are made, so the new ones stay enabled. A
    // hundred of them make it likely that lists grow while they are being walked through.
    for (const Ref<SpriteRenderer>& other : FindAll<SpriteRenderer>())
      if (other.get() != this) other->SetEnabled(false);
    for (int i = 0; i < 100; ++i)
      MakeObject("new")->Add<SpriteRenderer>().sprite = Load<Sprite>(brings);
  }

 private:
  BOOST_DESCRIBE_CLASS(Juggler, (SpriteRenderer), (), (), ())
};
COMPONENTS(Sign, Juggler);

TEST_F(DrawingTest, ThePainterCutsTurnsAndTints) {
  GivePicture("four", {"rg", "by"});
  Loaded<Sprite> four = Load<Sprite>("four");
  MakeObject("sign")->Add<Sign>().paint = [four] {
    Painter::PushClip({7, 7, 2, 3});
    // The two clips share x from 7 to 8 and y from 7 to 10, so the blue area is one column of
    // three pixels. Here y goes up from the bottom of the screen.
    Painter::PushClip({6, 6, 2, 10});  // only what lies in both
    Painter::Fill({0, 0, 16, 16}, {0, 0, 1, 1});
    Painter::PopClip();
    Painter::PopClip();
    Pose pose;
    pose.position = {10, 8, 0};
    pose.angle = 180;
    Painter::SetPose(pose);
    Painter::Picture(four, {-1, -1, 2, 2});
    Painter::SetTint({1, 0, 1, 1});
    // Positions are turned with the pose too: 3 to 4 on the x axis, turned by 180 around (10, 8),
    // lands at 6 to 7 on the screen, one row below the middle. White times the tint is magenta.
    Painter::Fill({3, 0, 1, 1}, {1, 1, 1, 1});
    Painter::SetTint({});
    Painter::SetPose({});
  };
  EXPECT_EQ(Seen(3), "      /  b   /  b yb/ mb gr/      /      ");
}

TEST_F(DrawingTest, TextLooksTheSameInTheWorldAndOnTheScreen) {
  Loaded<Font> font = Load<Font>("vollkorn-black");
  auto& text = MakeObject("text")->Add<TextMesh>();
  text.text = "g";
  text.font = font;
  text.size = 14;
  text.align = Align::UpperLeft;
  text.transform().SetPosition(vec2(-4, font->ascent(14) - 3));  // the baseline is at -3
  std::string in_world = Seen(8);
  // Two empty screens would be equal as well, so something must have been drawn.
  EXPECT_NE(in_world.find("www"), in_world.npos);

  text.SetEnabled(false);
  MakeObject("sign")->Add<Sign>().paint = [font] {
    // The world's (-4, -3) is (4, 5) on the screen, and 4.8 is rounded to that 5.
    Painter::Line("g", {4, 4.8f}, {font, 14});  // baselines keep to whole pixels
  };
  ExpectScreen(in_world);
}

// Soft pictures that lie over each other are mixed before they are painted.
TEST_F(DrawingTest, SoftPicturesLookTheSameMixedOrAlone) {
  Give("art/sprites.json", R"({"*": {"pixels_per_unit": 1}, "soft*": {"soft": "always"}})");
  for (const char* name : {"soft", "hard"})
    GivePicture(name, std::vector<std::string>(16, "        wwwwwwww"));
  auto look = [&](const std::string& sprite) {
    SpriteRenderer &far = Put(sprite), &near = Put(sprite);
    far.color = {0.2f, 0.8f, 1, 0.6f};
    near.color = {1, 0.4f, 0, 0.5f};
    // The mirrored picture has its opaque half on the left, so of the four pixels below two belong
    // to it and two to the other one.
    near.transform().SetLocalScale(vec2(-1, 1.5f));
    Draw();
    std::vector<uint32_t> pixels;
    for (int x : {1, 5, 10, 14}) pixels.push_back(Pixel(picture_, x, 8));
    // Proves that the two ways were really taken: hard pictures are painted one by one and cost
    // more layers than soft ones mixed beforehand.
    EXPECT_EQ(Screen::layers() > 2.5f, sprite == "hard") << Screen::layers();
    Destroy(far.object());
    Destroy(near.object());
    Frames(1);
    return pixels;
  };
  for (int quality : {0, 1}) {
    Screen::SetQuality(quality);
    std::vector<uint32_t> alone = look("hard"), mixed = look("soft");
    for (size_t i = 0; i < alone.size(); ++i)
      for (int shift : {8, 16, 24})
        EXPECT_NEAR(static_cast<int>(alone[i] >> shift & 255),
                    static_cast<int>(mixed[i] >> shift & 255), 3)
            << i << " at quality " << quality;
  }
}

// Weak machines don't reckon it for every pixel.
TEST_F(DrawingTest, LightFallsOnTheSamePlaceAtAnyQuality) {
  GivePicture("w", {"ww", "ww"});
  SpriteRenderer& wall = Put("w");
  wall.lit = true;
  wall.transform().SetLocalScale(vec2(40));
  // The camera and the lamp are both away from the origin, so light that is reckoned from the
  // wrong place falls on other pixels. The lamp is 3 to the right and 4 up from the camera, at
  // column 11 and row 4.
  camera->transform().SetPosition(vec2(7, -3));
  Light& lamp = MakeObject("lamp")->Add<Light>();
  lamp.transform().SetPosition(vec2(10, 1));
  lamp.range = 8;
  lamp.color = {1, 0, 0, 1};
  std::vector<int> red[2];
  for (int quality : {0, 1}) {
    Screen::SetQuality(quality);
    Draw();
    for (int y = 0; y < kSize; ++y)
      for (int x = 0; x < kSize; ++x)
        red[quality].push_back(static_cast<int>(Pixel(picture_, x, y) >> 24));
  }
  // Otherwise two dark pictures would pass as equal.
  EXPECT_GT(std::ranges::max(red[1]), 200);
  for (size_t i = 0; i < red[0].size(); ++i) EXPECT_NEAR(red[0][i], red[1][i], 4) << i;
}

TEST_F(DrawingTest, WhoIsDrawnMayBringOthersAndTakeThemAway) {
  GivePicture("w", {"ww", "ww"});
  GivePicture("g", {"gg", "gg"});
  auto& juggler = MakeObject("juggler")->Add<Juggler>();
  juggler.sprite = Load<Sprite>("w");
  juggler.brings = "g";
  Put("w");
  // The juggler comes first and paints nothing itself. The white sprite is switched off before its
  // turn, and the new ones aren't drawn in this picture yet.
  EXPECT_EQ(Seen(1), "  /  ");
  // Still enabled, it would switch off the green ones as well in the next picture.
  juggler.SetEnabled(false);
  EXPECT_EQ(Seen(1), "gg/gg") << "from the next picture on";
}

TEST_F(DrawingTest, FilmsLieOverAllAndHaveNoEdges) {
  GivePicture("w", {"ww", "ww"});
  GivePicture("g", {"gg", "gg"});
  Screen::SetQuality(1);  // weak machines do without films that aren't soft
  auto& film = MakeObject("film")->Add<Film>();
  film.sprite = Load<Sprite>("g");
  SpriteRenderer& sprite = Put("w");
  // Even a higher order doesn't lift a sprite above the film.
  sprite.order = 5;
  std::string green(kSize, 'g');
  for (int i = 1; i < kSize; ++i) green += "/" + std::string(kSize, 'g');
  ExpectScreen(green);
  film.color.a = 0;
  EXPECT_EQ(Seen(1), "ww/ww");
}

// A lamp that lights up is never the one that is left out, and the one that it replaces fades.
TEST_F(DrawingTest, TheLampsThatMatterShine) {
  GivePicture("w", {"ww", "ww"});
  Put("w").lit = true;
  auto lamp = [](vec2 place, Color color) -> Light& {
    Light& light = MakeObject("lamp")->Add<Light>();
    light.transform().SetPosition(place);
    light.range = 4;
    light.color = color;
    return light;
  };
  // These are too far away to light the sprite. They only compete with the green lamp for a place
  // among those that are reckoned.
  for (int i = 0; i < 30; ++i) lamp({-7, 7}, {0.01f, 0, 0, 1});
  Light& green = lamp({0, 0}, {0, 1, 0, 1});
  green.intensity = 2;
  EXPECT_EQ(Seen(1), "gg/gg");
  // Sixteen brighter lamps are enough to push the green one out. It still adds its green to their
  // red at first, which makes yellow, and is gone after 30 frames.
  for (int i = 0; i < 16; ++i) lamp({0, 0}, {4, 0, 0, 1});
  EXPECT_EQ(Seen(1), "yy/yy") << "on its way out";
  Frames(30);
  EXPECT_EQ(Seen(1), "rr/rr");
}

// As when a screen fades to black and frees what was on it.
TEST_F(DrawingTest, ASpriteThatGoesWhileItIsDrawnIsStillSeen) {
  GivePicture("r", {"rr", "rr"});
  auto& sign = MakeObject("last")->Add<Sign>();
  // The function holds the test's only handle to the sprite, and drops it right after painting
  // with it. The picture must then still be whole although its resource was released before the
  // drawing was finished. On the second run the handle is empty and nothing is painted.
  sign.paint = [sprite = Load<Sprite>("r")]() mutable {
    if (!sprite) return;
    Painter::Picture(sprite, {7, 7, 2, 2});
    sprite = nullptr;
    Resources::UnloadUnused();
  };
  EXPECT_EQ(Seen(1), "rr/rr");
  EXPECT_EQ(Seen(1), "  /  ");
}

}  // namespace
