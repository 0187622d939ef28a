/*
 * Lets a head roll into a RepositioningTrigger and checks that it is blocked and kinematic on the
 * way, and free again exactly at the trigger's child.
 */
#include "engine/physics/body.h"
#include "game/hero/just_head.h"
#include "tests/playground.h"

namespace {

using HeadPlaceTest = Playground;

TEST_F(HeadPlaceTest, TheRollingHeadIsTakenToItsPlace) {
  // At -0.5 the head starts inside the box, which reaches from -1 to 1.
  Give("scenes/neck.json", R"({"objects": [
    {"name": "neck", "BoxCollider": {"trigger": true, "size": [2, 2]}, "RepositioningTrigger": {},
     "children": [{"name": "place", "position": [0.5, 0.25]}]},
    {"name": "head", "tag": "Player", "position": [-0.5, 0], "Body": {"gravityScale": 0, "velocity": [1, 0]},
     "CircleCollider": {}, "JustHead": {}}]})");
  ASSERT_TRUE(Open("neck"));
  Ref<JustHead> head = FindNamed("head")->Get<JustHead>();
  Frames(1);
  EXPECT_TRUE(head->blockMovement);
  EXPECT_TRUE(head->thisRigidBody->kinematic);
  Frames(4);
  EXPECT_EQ(vec2(head->transform().position()), vec2(0.5f, 0.25f));
  EXPECT_FALSE(head->blockMovement);
  EXPECT_FALSE(head->thisRigidBody->kinematic);
}

}  // namespace
