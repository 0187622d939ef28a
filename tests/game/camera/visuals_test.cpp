/*
 * Checks three visual helpers in small scenes: a flip book, a sprite that fades in and a trigger
 * that moves a rolling head. Each test opens its scene, lets a counted number of frames pass and
 * compares what is seen with what that time should give.
 */
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/body.h"
#include "game/hero/just_head.h"
#include "tests/stage.h"

namespace {

using VisualsTest = Stage;

TEST_F(VisualsTest, AFlipBookGoesOnWhileTimeStandsStill) {
  Give("scenes/book.json", R"({"objects": [{"name": "book", "CanvasClipArt": {},
    "children": [{"name": "0"}, {"name": "1"}, {"name": "2"}]}]})");
  ASSERT_TRUE(Open("book"));
  Time::SetScale(0);
  std::string shown;
  for (int i = 0; i < 8; ++i) {
    // A round is five frames of 0.1, half a second, and each shows the next of three pages. It
    // looks after the third frame, well away from the turn of a page.
    Frames(1, 0.1f);
    Frames(2, 0.1f);
    for (Object* page : FindNamed("book")->children())
      if (page->active()) shown += page->name();
    Frames(2, 0.1f);
  }
  EXPECT_EQ(shown, "01201201");
}

TEST_F(VisualsTest, SpritesAppearInTheirOwnColours) {
  Give("scenes/door.json", R"({"objects": [{"name": "door", "FadeVisibilityIn": {"fadeinSpeed": 2},
    "SpriteRenderer": {"color": "#ff0000"}}]})");
  ASSERT_TRUE(Open("door"));
  Ref<SpriteRenderer> door = FindNamed("door")->Get<SpriteRenderer>();
  // 5 frames of 0.05 at speed 2 give 0.5. Six more would give 1.1, but the opacity stops at 1.
  Frames(5, 0.05f);
  EXPECT_NEAR(door->color.a, 0.5f, 1e-4f);
  Frames(6, 0.05f);
  EXPECT_EQ(door->color, (Color{1, 0, 0, 1}));
}

TEST_F(VisualsTest, TheRollingHeadIsTakenToItsPlace) {
  Give("scenes/neck.json", R"({"objects": [
    {"name": "neck", "BoxCollider": {"trigger": true, "size": [2, 2]}, "RepositioningTrigger": {},
     "children": [{"name": "place", "position": [0.5, 0.25]}]},
    {"name": "head", "tag": "Player", "position": [-0.5, 0], "Body": {"gravityScale": 0, "velocity": [1, 0]},
     "CircleCollider": {}, "JustHead": {}}]})");
  ASSERT_TRUE(Open("neck"));
  Ref<JustHead> head = FindNamed("head")->Get<JustHead>();
  // The head starts inside the trigger. While it is being moved it is kinematic and cannot be
  // steered; both end once it has arrived.
  Frames(1);
  EXPECT_TRUE(head->blockMovement);
  EXPECT_TRUE(head->thisRigidBody->kinematic);
  Frames(4);
  EXPECT_EQ(vec2(head->transform().position()), vec2(0.5f, 0.25f));
  EXPECT_FALSE(head->blockMovement);
  EXPECT_FALSE(head->thisRigidBody->kinematic);
}

}  // namespace
