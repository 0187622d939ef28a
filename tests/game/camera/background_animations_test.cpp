/*
 * Checks that an animated piece of a background picture moves over to the tile, flies or vanishes
 * by the hero's distance, and is listed in World::backgroundAnimations while it exists. Show()
 * puts the picture under the tile and lets two frames pass, after which the crane is found at the
 * tile.
 */
#include "engine/resources/template.h"
#include "game/play/world.h"
#include "tests/playground.h"

namespace {

// A tile of the background whose picture has a crane that wants to fly off.
class BackgroundAnimationsTest : public Playground {
 protected:
  BackgroundAnimationsTest() {
    Give("templates/picture.json", R"({"name": "background_1_0", "children": [
      {"name": "crane", "tag": "continuousBgAnimation", "position": [4, 0],
       "BgAnimations": {"mySpeed": [2, 0], "activationDistance": [10, 5], "destroyDistance": 30}}]})");
    tile = MakeObject("tile");
    World::hero = MakeObject("hero");
    // He is 24 from the crane at 4: too far for the 10 that start it, and within the 30 beyond
    // which it is destroyed.
    World::hero->transform().SetPosition(vec2(-20, 0));
    // The list is static, so what an earlier test left in it is dropped.
    World::backgroundAnimations = {};
  }
  Ref<Object> Show() {
    Ref<Object> picture = Instantiate(Load<Template>("picture"));
    picture->SetParent(tile);
    Frames(2);
    return picture;
  }
  Ref<Object> tile;
};

TEST_F(BackgroundAnimationsTest, WhatFliesOffLeavesItsPictureOnce) {
  Ref<Object> picture = Show(), crane = tile->Child("crane");
  ASSERT_TRUE(crane);
  EXPECT_EQ(World::backgroundAnimations.size(), 1);
  Destroy(picture);
  Frames(1);
  Show();
  EXPECT_EQ(World::backgroundAnimations.size(), 1) << "the same picture adds no second one";
  EXPECT_EQ(FindAllTagged("continuousBgAnimation").size(), 1u);
}

TEST_F(BackgroundAnimationsTest, ItFliesWhenTheHeroIsNearAndGoesWhenHeIsFar) {
  Show();
  Ref<Object> crane = tile->Child("crane");
  Frames(10);
  EXPECT_EQ(crane->transform().position().x, 4);
  World::hero->transform().SetPosition(vec2(0, 0));
  Frames(50);
  EXPECT_NEAR(crane->transform().position().x, 6, 0.05f);
  // Now he is more than 30 away from it.
  World::hero->transform().SetPosition(vec2(-30, 0));
  Frames(2);
  EXPECT_FALSE(crane);
  EXPECT_TRUE(World::backgroundAnimations.empty());
}

}  // namespace
