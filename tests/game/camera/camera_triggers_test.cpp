#include "game/camera/camera_triggers.h"

#include "engine/physics/collider.h"
#include "game/camera/overlay.h"
#include "game/camera/parallax.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"
#include "tests/stage.h"

namespace {

// The camera's rig, and somebody whom it follows closely.
constexpr const char* kRig = R"(
  {"name": "rig", "position": [0, 110], "CameraFollow": {}, "children": [
    {"name": "paper_overlay"},
    {"name": "holder", "children": [{"name": "main", "Camera": {"main": true, "size": 8}}]}]},
  {"name": "hero", "tag": "Player", "position": [0, 110],
   "Body": {"kinematic": true}, "BoxCollider": {}, "HeroController": {}})";

class CameraTriggersTest : public Stage {
 protected:
  void Enter(const std::string& objects) {
    Give("scenes/room.json", Log::Join(R"({"objects": [)", kRig, ",", objects, "]}"));
    ASSERT_TRUE(Open("room"));
    hero = FindNamed("hero")->transform();
    World::hero = hero->object();
    CameraFollow::hero = hero;
    CameraFollow::xSmooth = 1000;
  }
  void GoTo(float x) {
    hero->SetPosition(vec2(x, 110));
    Frames(3);
  }
  Ref<Transform> hero;
};

TEST_F(CameraTriggersTest, TheFloorLiesElsewhereOnlyWhileHeIsThere) {
  Enter(
      R"({"name": "gorge", "position": [10, 110], "BoxCollider": {"trigger": true}, "Framing": {"floor": 0.1}})");
  GoTo(10);
  EXPECT_EQ(FloorInView::low, 0.1f);
  GoTo(20);
  EXPECT_EQ(FloorInView::low, FloorInView::kLow);
  GoTo(10);
  Destroy(FindNamed("gorge"));
  Frames(1);
  EXPECT_EQ(FloorInView::low, FloorInView::kLow) << "the next place knows nothing of it";
}

}  // namespace
