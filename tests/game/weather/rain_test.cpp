/*
 * Draws rain into a small picture and counts wet pixels to see where it falls. A roof covers the
 * right half, so the two halves can be compared with and without it. The tests let frames pass
 * first and then draw, since the picture shows the rain as it is at that moment.
 */
#include "game/weather/rain.h"

#include "engine/physics/collider.h"
#include "game/play/world.h"
#include "tests/drawing.h"

namespace {

// A roof over the right half of the picture, and so much rain that nothing stays dry.
class RainTest : public DrawingTest {
 protected:
  RainTest() {
    World::staticGroundLayer = Layers::Only(World::ground);
    roof = MakeObject("roof");
    roof->SetLayer(World::ground);
    // With its centre at kSize / 2 and a width of kSize, the roof reaches from x = 0 to the right.
    roof->transform().SetPosition(vec2(kSize / 2, 2));
    roof->Add<BoxCollider>().SetSize({kSize, 2});
    rain = &MakeObject("rain")->Add<Rain>();
    rain->count = 9000;
    rain->velocity = {0, -40};
    rain->width = 1;
    rain->length = 2;
  }
  // How many pixels are wet below the roof, on its side or on the other.
  int Wet(bool sheltered) {
    int wet = 0;
    // The columns at the middle are left out on both sides, so the edge of the roof doesn't blur
    // the count.
    for (int x = sheltered ? kSize / 2 + 1 : 0; x < (sheltered ? kSize : kSize / 2 - 1); ++x)
      for (int y = kSize / 2 + 1; y < kSize; ++y) wet += Name(Pixel(picture_, x, y)) != ' ';
    return wet;
  }
  Ref<Object> roof;
  Rain* rain;
};

TEST_F(RainTest, FallsOntoWhatIsThereAndNoFarther) {
  Frames(60, 0.05f);
  Draw();
  EXPECT_EQ(Wet(true), 0);
  EXPECT_GT(Wet(false), 40);
  Destroy(roof);
  Frames(60, 0.05f);
  Draw();
  EXPECT_GT(Wet(true), 40) << "it notices that the roof has gone";
  // As many masked drops as there are drops leaves none to be seen.
  rain->masked = rain->count;
  Draw();
  EXPECT_EQ(Wet(true) + Wet(false), 0);
}

TEST_F(RainTest, ComesAlongWithTheCamera) {
  Frames(30, 0.05f);
  camera->transform().SetPosition(vec2(-300, 90));
  // In these 0.1 seconds a drop falls just 4, so the rain has to be moved along with the camera to
  // be seen there.
  Frames(2, 0.05f);
  Draw();
  EXPECT_GT(Wet(false), 40);
}

TEST_F(RainTest, FallsWhereHeTouchesItWhileItStands) {
  Frames(30, 0.05f);
  rain->stands = true;
  Frames(10, 0.05f);
  Draw();
  int before = Wet(false);
  World::hero = MakeObject("hero");
  World::hero->transform().SetPosition(vec2(-4, -4));
  Frames(1, 0.02f);
  Draw();
  EXPECT_GT(Wet(false), before) << "what stands can't be seen without a mark, what falls can";
  // The pointer is global and would go on to the next test.
  World::hero = nullptr;
}

}  // namespace
