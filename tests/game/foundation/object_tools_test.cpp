/*
 * Exercises the helpers that search an object's tree, switch groups of parts, cast rays and show
 * the frame rate. The tests build a scene from JSON, call the helpers on objects found by name,
 * and compare names or states. The names, the order of the children and the positions in the JSON
 * carry the meaning, so changing one of them shifts the expected results.
 */
#include "engine/physics/collider.h"
#include "game/foundation/object_switches.h"
#include "game/foundation/object_tree.h"
#include "game/foundation/rays.h"
#include "tests/playground.h"

namespace {

using namespace myClasses;
using ObjectToolsTest = Playground;

// Writes "none" for an empty slot, so that a gap in a result shows in the comparison. A space
// follows every name, the last one too.
std::string Names(const auto& found) {
  std::string names;
  for (const auto& part : found) names += part ? part->object().name() + " " : "none ";
  return names;
}

TEST_F(ObjectToolsTest, PartsAreFoundInTheirOrder) {
  Give("scenes/rope.json", R"({"objects": [{"name": "rope", "children": [
    {"name": "link 2", "children": [{"name": "knot"}, {"name": "hook"}]},
    {"name": "link 10", "Animator": {}},
    {"name": "link 1", "active": false, "children": [{"name": "hook"}]},
    {"name": "rope_animation", "Animator": {}}]}]})");
  ASSERT_TRUE(Open("rope"));
  Ref<Object> rope = FindNamed("rope");
  EXPECT_EQ(Names(ArrayManager::GetChildrenTransforms(*rope)),
            "link 2 link 10 link 1 rope_animation ");
  // With the flag, slot i gets the first child whose name contains the number i, with as many
  // slots as children. Slots 0 and 1 both find "link 10", slot 2 finds "link 2", and no name
  // contains a 3.
  EXPECT_EQ(Names(ArrayManager::GetChildrenTransforms(*rope, true)), "link 10 link 10 link 2 none ")
      << "a 1 is also found in a 10";
  // The second flag goes one step down: slot 2 gives the first child of "link 2", the knot. "link
  // 10" has no children and stands for itself.
  EXPECT_EQ(Names(ArrayManager::GetChildrenTransforms(*rope, true, true)),
            "link 10 link 10 knot none ");
  // A parent comes before its children, inactive parts are included and the rope itself is left
  // out.
  EXPECT_EQ(Names(ArrayManager::GetAllChildren(*rope)),
            "link 2 knot hook link 10 link 1 hook rope_animation ");
  EXPECT_EQ(ExtensionMethods::FindDeepChild(*rope, "hook")->parent()->name(), "link 2");
  EXPECT_EQ(ExtensionMethods::FindDeepChild(*rope, "link 1/hook")->parent()->name(), "link 1");
  EXPECT_FALSE(ExtensionMethods::FindDeepChild(*rope, "rope"));
  // The animation child wins although "link 10" has an Animator too and comes earlier.
  EXPECT_EQ(AnimationManager::GetMainAnimator(*rope)->object().name(), "rope_animation");
  EXPECT_EQ(AnimationManager::GetMainAnimator(*rope->Child("link 10"))->object().name(), "link 10");
}

TEST_F(ObjectToolsTest, PartsAreSwitchedTogether) {
  Give("animations/lamp.json", R"({"parameters": {"lit": false}, "states": {"dark": {}}})");
  Give("scenes/raft.json", R"({"objects": [{"name": "raft", "Animator": {"controller": "lamp"},
    "children": [
      {"name": "crate", "Body3D": {}, "BoxCollider3D": {}},
      {"name": "barrel", "Body": {}, "BoxCollider": {}, "children": [{"name": "lid"}]}]}]})");
  ASSERT_TRUE(Open("raft"));
  Ref<Object> raft = FindNamed("raft"), crate = raft->Child("crate"),
              lid = raft->Child("barrel/lid");
  // There is one slot per child, so the barrel, whose body is a 2D one, leaves a null in its
  // place.
  EXPECT_EQ(RopeManager::GetChildrenRigidBodies(*raft)[0], crate->Get<Body3D>());
  EXPECT_FALSE(RopeManager::GetChildrenRigidBodies(*raft)[1]);
  // Counts direct children alone; the lid would make three.
  EXPECT_EQ(MyObjectManager::MySelectionManager::SelectChildren(raft).size(), 2u);
  EXPECT_TRUE(MyObjectManager::MySelectionManager::SelectChildren(nullptr).empty());

  AnimationManager::SetStateByBool(*raft->Get<Animator>(), "lit", true);
  EXPECT_TRUE(raft->Get<Animator>()->GetBool("lit"));
  // The whole crate is switched off, not just its collider.
  ColliderManager::EnableAll3DColliders(*raft, false);
  EXPECT_FALSE(crate->active());
  // Acts on the children of the objects given, so the lid goes off while the barrel stays active.
  MyObjectManager::MyTransformManager::EnableChilfren(false, {raft->Child("barrel")});
  EXPECT_FALSE(lid->active());
  EXPECT_TRUE(raft->Child("barrel")->active());
  PhysicsManager::PutRigidBody2DToSleep(raft->Child("barrel")->Get<Body>());
  EXPECT_TRUE(raft->Child("barrel")->Get<Body>()->asleep());
  PhysicsManager::WakeUpRigidBody2D(nullptr);
}

TEST_F(ObjectToolsTest, RaysFindGroundAndWhatLiesBehind) {
  Give("scenes/yard.json", R"({"objects": [
    {"name": "floor", "position": [-3, -1], "BoxCollider": {"size": [4, 1]}},
    {"name": "letter", "position": [2, 5], "BoxCollider": {}},
    {"name": "range", "tag": "wc_asset_distance_trigger", "position": [4, 5],
     "BoxCollider": {"trigger": true}},
    {"name": "wall", "position": [8, 5], "BoxCollider": {}}]})");
  ASSERT_TRUE(Open("yard"));
  auto name = [](const RayHit& hit) { return hit ? hit.collider->object().name() : "nothing"; };
  const Layers all = Layers::All();

  // The floor covers x from -5 to -1, with its top at y -0.5. The check reaches 1.5 to either
  // side: from x 0 its left edge is at -1.5, above the floor, but from x 1 it is at -0.5, past the
  // end. In the third case the top lies 0.5 below the start, and a reach of 0.4 falls short.
  EXPECT_EQ(name(Rays::GroundCheck({0, 0}, 1.5f, 1, all)), "floor") << "only its left edge is on";
  EXPECT_EQ(name(Rays::GroundCheck({1, 0}, 1.5f, 1, all)), "nothing");
  EXPECT_EQ(name(Rays::GroundCheck({-2, 0}, 1, 0.4f, all)), "nothing") << "too high above it";

  EXPECT_EQ(name(Rays::CastRay({0, 5}, {1, 5}, 9, all)), "letter") << "the end is no limit";
  // The trigger at x 4 lies between letter and wall and is passed over because of its tag. CastRay
  // does not skip it, as the last check shows once the letter's collider is off.
  EXPECT_EQ(name(Rays::GetSecondHit({0, 5}, {1, 5}, 9, all)), "wall");
  EXPECT_EQ(name(Rays::GetSecondHit({0, 5}, {1, 5}, 5, all)), "nothing");
  EXPECT_EQ(Rays::RayHit({9, 9, 3}, {9, 10, 0}, 5, all), nullptr);

  ColliderManager::EnableAll2DColliders(*FindNamed("letter"), false);
  EXPECT_EQ(name(Rays::CastRay({0, 5}, {1, 5}, 9, all)), "range");
}

TEST_F(ObjectToolsTest, TheFrameRateStaysWhenScenesChange) {
  Give("scenes/room.json", R"({"objects": [{"name": "frames", "RectTransform": {}, "Image": {},
    "FPSCountVisualization": {"pointer": "frames", "background": "frames"}}]})");
  // An empty scene, so a "frames" object found after opening it can only have come from the room.
  Give("scenes/garden.json", R"({"objects": []})");
  ASSERT_TRUE(Open("room"));
  ASSERT_TRUE(Open("garden"));
  Frames(1);
  EXPECT_TRUE(FindNamed("frames"));
}

}  // namespace
