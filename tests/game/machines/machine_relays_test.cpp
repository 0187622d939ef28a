// Small parts of machines, as a scene puts them together.
#include "engine/physics/collider.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "tests/stage.h"

namespace {

struct RelaysTest : Stage {
  // World::hero is static and would outlive the objects of this stage. Each test here also fails
  // if the stage has noted a fault.
  ~RelaysTest() override {
    World::hero = nullptr;
    EXPECT_EQ(faults, std::vector<std::string>());
  }
};

TEST_F(RelaysTest, ACableReachesUpToWhatMoves) {
  Give("scenes/hoist.json", R"({"objects": [
    {"name": "cable", "position": [0, 1], "CableScaleAnimation": {"topTransform": "top", "scaleFactor": 0.5}},
    {"name": "top", "position": [0, 5]}]})");
  ASSERT_TRUE(Open("hoist"));
  for (float height : {5.0f, 9.0f, -1.0f}) {
    FindNamed("top")->transform().SetPosition(vec2(0, height));
    Frames(1);
    // The cable stands at y = 1 and its factor is 0.5, so tops at 5, 9 and -1 give scales of 2, 4
    // and -1. A top below the cable turns it over.
    EXPECT_EQ(FindNamed("cable")->transform().local_scale().y, (height - 1) / 2);
  }
}

// Letters lie in it, float, and are kicked out as heavy as they were.
TEST_F(RelaysTest, AMachineLetsItsLettersFloatAndFall) {
  Give("scenes/mincer.json", R"({"objects": [
    {"name": "machine", "OblivionMachine": {"letterDump": "dump", "bodyWork": "work", "headDummy": "head"}, "children": [
      {"name": "work"}, {"name": "head"}, {"name": "dump", "children": [
        {"name": "letter", "Body": {"gravityScale": 3, "drag": 0}, "BoxCollider": [{"size": [1, 1]}, {"size": [1, 1], "enabled": false}]}]}]}]})");
  ASSERT_TRUE(Open("mincer"));
  EXPECT_TRUE(World::hero == FindNamed("head")) << "somebody has to be looked at";
  Object& machine = *FindNamed("machine");
  Ref<Object> letter = FindNamed("letter");
  // Looks at the last collider, the one the scene has switched off. It should be on just while the
  // letters float.
  auto holds = [&] { return letter->GetAll<Collider>().back()->enabled(); };
  machine.Send("AiryLetters", true);
  EXPECT_EQ(letter->Get<Body>()->gravityScale, 1);
  EXPECT_TRUE(holds());
  machine.Send("AiryLetters", false);
  // The letter's own 3 has to be remembered while it floats at 1.
  EXPECT_EQ(letter->Get<Body>()->gravityScale, 3);
  EXPECT_FALSE(holds());
  Frames(3);
  EXPECT_LT(letter->Get<Body>()->velocity.x, 0);

  // While the rest shakes they can be held still.
  auto shakes = [this](const char* part) {
    vec3 before = FindNamed(part)->transform().position();
    Frames(3);
    return FindNamed(part)->transform().position() - before;
  };
  Menu::menuActive = true;
  EXPECT_EQ(shakes("work"), vec3(0)) << "nobody plays";
  Menu::menuActive = false;
  EXPECT_NE(shakes("work"), vec3(0));
  EXPECT_EQ(shakes("dump"), vec3(0)) << "along with it";
  // Before this message the dump keeps its place in the world while the work shakes, and after it
  // the dump moves too.
  machine.Send("StopLitterShiverAnimationEvent");
  EXPECT_NE(shakes("dump"), vec3(0));
}

}  // namespace
