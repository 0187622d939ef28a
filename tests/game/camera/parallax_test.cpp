/*
 * Tests the scrolling background: three columns of tiles, each with three layers and a foreground,
 * that follow the camera at a share of its way and leap ahead when they fall behind. MakeLayers
 * writes the picture templates, builds the tiles and switches the world on; a test then moves the
 * camera, lets frames pass and looks at where tiles stand and which picture hangs below them.
 * Index 0 in a column is layer 3, as the columns are filled from 3 down to 1.
 */
#include "game/camera/parallax.h"

#include "engine/graphics/camera.h"
#include "engine/storage/preferences.h"
#include "game/play/menu.h"
#include "game/ui/mobile_manager.h"
#include "tests/playground.h"

namespace {

// With frames this long, more than one step passes between two looks at the tiles.
constexpr float kTwoSteps = 2 * Time::kStep;

// Three layers of a few pictures each, and a foreground.
class ParallaxTest : public Playground {
 protected:
  // Can be called again within a test, but it only adds to the list of tiles, so the caller has to
  // clear that and destroy the old world and camera first.
  void MakeLayers(int pictures, bool placeholders = false) {
    Preferences::Open(folder_);
    Menu::menuActive = false;
    Ref<Object> rig = MakeObject("camera");
    camera = rig->transform();
    rig->Add<Camera>().main = true;
    for (int layer = 1; layer <= 3; ++layer)
      for (int n = 0; n < pictures; ++n)
        Give(Log::Join("templates/background_", layer, "_", n, ".json"), R"({"name": "picture"})");
    for (int n = 0; n < pictures; ++n)
      Give(Log::Join("templates/foreground_1_", n, ".json"), R"({"name": "picture"})");

    world = MakeObject("world");
    // Switched off while its fields are filled, so that it becomes active only with the tiles and
    // counts in place.
    world->SetActive(false);
    BackgroundParallax& made = world->Add<BackgroundParallax>();
    parallax = made;
    made.backGroundsCount = {pictures, pictures, pictures};
    made.foregroundCount = pictures;
    made.parallaxScale = -0.8f;
    made.parallaxReductionFactor = 0.1f;
    made.smoothing = 50;
    made.xParallaxPower = 1.1f;
    made.yParallaxPower = 1;
    made.loadingTimeOptimization = placeholders;
    std::vector<Ref<Transform>>* columns[] = {&made.leftBackgrounds, &made.centerBackgrounds,
                                              &made.rightBackgrounds};
    for (int column = 0; column < 3; ++column) {
      for (int layer = 3; layer > 0; --layer)
        columns[column]->push_back(MakeTile("background", layer, column, pictures));
      made.foregrounds.push_back(MakeTile("foreground", 1, column, pictures));
    }
    world->SetActive(true);
  }
  // The root is what moves and the child is its picture. With fewer pictures than columns they
  // repeat: 2 pictures give the columns 0, 1 and 0.
  Ref<Transform> MakeTile(const char* kind, int layer, int column, int pictures) {
    Ref<Object> root = MakeObject(kind, world);
    MakeObject(Log::Join(kind, "_", layer, "_", column % pictures), root);
    tiles.push_back(root->transform());
    return root->transform();
  }
  // Joins the names of all children, so a tile with two pictures at once would not match a single
  // name either.
  std::string Picture(const Ref<Transform>& tile) {
    std::string names;
    for (Object* child : tile->object().children()) names += child->name();
    return names;
  }

  Ref<Object> world;
  Ref<Transform> camera;
  Ref<BackgroundParallax> parallax;
  std::vector<Ref<Transform>> tiles;
};

TEST_F(ParallaxTest, EveryTileHasExactlyOnePictureHoweverTheCameraJumps) {
  for (int pictures : {1, 2, 5}) {
    tiles.clear();
    MakeLayers(pictures);
    // Short moves, leaps over many widths and a change of direction, since a tile may have to jump
    // several times at once.
    for (float x : {0, 30, 95, 400, -2500, 7000, 7100}) {
      camera->SetPosition(vec2(x, 110));
      for (int frame = 0; frame < 5; ++frame) {
        Frames(1, kTwoSteps);
        for (const Ref<Transform>& tile : tiles)
          ASSERT_EQ(tile->object().children().size(), 1u) << pictures << " pictures, at " << x;
      }
      for (const Ref<Transform>& tile : tiles)
        EXPECT_LE(std::abs(tile->position().x - x), 90 + 60) << "all are about the camera";
    }
    Destroy(world);
    Destroy(camera->object());
    // Lets the old world and its main camera go before the next round makes new ones.
    Frames(1);
  }
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(ParallaxTest, ATileThatFallsBehindJumpsAheadAndShowsTheNextPictureButTwo) {
  MakeLayers(5);
  Frames(3);
  const Ref<Transform>& left = parallax->leftBackgrounds[0];
  EXPECT_EQ(Picture(left), "background_3_0");
  camera->SetPosition(vec2(40, 0));
  Frames(2);
  // The tile began at -60 and jumped by 180, three columns of 60. Its layer also goes along by
  // 0.08 of the camera's 40, the product of 0.8 and 0.1, which makes 123.2.
  EXPECT_NEAR(left->position().x, -60 + 180 + 40 * 0.08f, 0.01f);
  EXPECT_EQ(Picture(left), "background_3_3");
  camera->SetPosition(vec2(250, 0));
  Frames(2);
  // Each jump adds 3 to the number of the picture: 0, 3, then 6, which is 1 in a series of 5.
  EXPECT_EQ(Picture(left), "background_3_1") << "the series of 5 begins anew";
  camera->SetPosition(vec2(-40, 0));
  Frames(2);
  EXPECT_EQ(Picture(left), "background_3_0") << "and is the same on the way back";
}

TEST_F(ParallaxTest, LayersFindTheirPlacesWhereverPlayBegins) {
  MakeLayers(3);
  camera->SetPosition(vec2(5000, 100));
  Frames(4);
  auto anchor = [&](int layer) {  // tiles stand at it, give or take their jumps
    vec2 place = parallax->centerBackgrounds[layer]->position();
    return vec2(std::fmod(place.x, 180), place.y);
  };
  // The layer at index 0 covers 0.08 of 5000, which is 400. The next one has a factor of 2 to the
  // power 1.1, about 2.14, and so comes to 857.4. Jumps are multiples of 180, hence the
  // remainders.
  EXPECT_NEAR(anchor(0).x, std::fmod(400, 180), 0.01f);
  EXPECT_NEAR(anchor(0).y, 7.998f, 0.01f);
  EXPECT_NEAR(anchor(1).x, std::fmod(857.4f, 180), 0.01f);
}

// With placeholders on, the tile moves at once but swaps its picture only after the load, so that
// it is not empty in between.
TEST_F(ParallaxTest, AnOldPictureStaysUntilTheNewOneIsLoaded) {
  MakeLayers(5, true);
  Frames(3);
  const Ref<Transform>& left = parallax->leftBackgrounds[1];
  Ref<Object> old = left->object().Child(0);
  camera->SetPosition(vec2(50, 0));
  Frames(1);
  EXPECT_GT(left->position().x, 50) << "it has jumped";
  EXPECT_TRUE(old);
  Frames(Resources::kFramesPerLoad + 2);
  EXPECT_FALSE(old);
  EXPECT_EQ(Picture(left), "background_2_3");
}

TEST_F(ParallaxTest, NothingScrollsBehindTheMenuAndWeakDevicesDoWithoutALayer) {
  MakeLayers(3);
  Frames(3);
  const Ref<Transform>& center = parallax->centerBackgrounds[0];
  Menu::menuActive = true;
  camera->SetPosition(vec2(10, 0));
  Frames(2);
  EXPECT_EQ(center->position().x, 0);
  Menu::menuActive = false;
  Frames(1);
  // 0.08 of the 10 that the camera went while the menu was open.
  EXPECT_NEAR(center->position().x, 0.8f, 1e-4f) << "the whole way is made up for";

  // One digit for each layer in the order of the column, so "101" means that the middle one is
  // hidden.
  auto shown = [&] {
    std::string layers;
    for (const Ref<Transform>& tile : parallax->leftBackgrounds)
      layers += tile->object().active() ? '1' : '0';
    return layers;
  };
  // The rest expects full quality at the start, with all three layers shown.
  if (MobileManager::IsWeakSystem()) GTEST_SKIP();
  EXPECT_EQ(shown(), "111");
  Hud::ToggleQuality();
  EXPECT_EQ(shown(), "101");
  Hud::ToggleQuality();
  EXPECT_EQ(shown(), "111");
}

}  // namespace
