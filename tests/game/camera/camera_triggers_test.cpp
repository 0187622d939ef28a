/*
 * Tests what places in a scene do to the camera when somebody comes to them: they zoom, move the
 * floor within the picture, hold the picture still or end a scene's opening shot. Each test opens
 * a scene made of the shared rig and its own objects, puts the hero somewhere and lets frames pass
 * so that the triggers notice him. Results are read from the main camera and from static fields,
 * which Enter has to set before the first move.
 */
#include "engine/physics/collider.h"
#include "game/camera/camera_follow.h"
#include "game/camera/dynamic_zoom_trigger.h"
#include "game/camera/overlay.h"
#include "game/camera/parallax.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"
#include "tests/playground.h"

namespace {

// The camera's rig, and somebody whom it follows closely.
constexpr const char* kRig = R"(
  {"name": "rig", "position": [0, 110], "CameraFollow": {}, "children": [
    {"name": "paper_overlay"},
    {"name": "holder", "children": [{"name": "main", "Camera": {"main": true, "size": 8}}]}]},
  {"name": "hero", "tag": "Player", "position": [0, 110],
   "Body": {"kinematic": true}, "BoxCollider": {}, "HeroController": {},
   "children": [{"name": "hand", "BoxCollider": {}}]})";

class CameraTriggersTest : public Playground {
 protected:
  void Enter(const std::string& objects) {
    Give("scenes/room.json", Log::Join(R"({"objects": [)", kRig, ",", objects, "]}"));
    ASSERT_TRUE(Open("room"));
    hero = FindNamed("hero")->transform();
    // These statics can be set only now, since the objects they point to come with the scene.
    World::hero = hero->object();
    CameraFollow::hero = hero;
    CameraFollow::xSmooth = 1000;
  }
  // He is put there without walking, so nothing between the two places is touched; the three
  // frames let triggers and camera react.
  void GoTo(float x) {
    hero->SetPosition(vec2(x, 110));
    Frames(3);
  }
  Ref<Transform> hero;
};

TEST_F(CameraTriggersTest, AZoomThatResetsItselfEndsWhereItBegan) {
  Enter(R"({"name": "mark", "position": [10, 110], "BoxCollider": {"trigger": true},
            "DynamicZoomTrigger_SetReset": {"pointA": "a", "pointB": "b", "zoomA": 8, "zoomB": 12,
              "cameraStartZoom": 9, "setZoomADynamically": true}},
           {"name": "a", "position": [20, 0]}, {"name": "b", "position": [40, 0]})");
  // Known values, so that the end of the test can tell that both have been put back.
  CameraFollow::cameraZoom = {8, 8};
  CameraFollow::zoomPositions = {0, 1};
  auto trigger = FindNamed("mark")->Get<DynamicZoomTrigger_SetReset>();
  Ref<Camera> camera = Camera::Main();
  GoTo(10);
  EXPECT_TRUE(trigger->IsZoomingToB());
  GoTo(30);
  // The marks lie at 20 and 40, so 30 is half way: 8 + (12 - 8) / 2 = 10. Beyond 40 the size stays
  // at 12, and short of 20 it is 8 again.
  EXPECT_NEAR(camera->size, 10, 0.01f);
  GoTo(45);
  EXPECT_EQ(camera->size, 12);
  EXPECT_TRUE(trigger->IsZoomingToA());
  GoTo(15);
  EXPECT_EQ(camera->size, 8);
  EXPECT_FALSE(trigger->IsZoomingToA());
  EXPECT_EQ(CameraFollow::cameraZoom, vec2(8, 8));
  EXPECT_EQ(CameraFollow::zoomPositions, vec2(0, 1));
  GoTo(10);
  EXPECT_FALSE(trigger->IsZoomingToB()) << "it does so once";
}

TEST_F(CameraTriggersTest, TheFloorLiesElsewhereOnlyWhileHeIsThere) {
  Enter(
      R"({"name": "gorge", "position": [10, 110], "BoxCollider": {"trigger": true}, "Framing": {"floor": 0.1}})");
  GoTo(10);
  EXPECT_EQ(FloorInView::here.low, 0.1f);
  // The hand has a collider of its own under the hero; losing it must not count as his leaving.
  FindNamed("hand")->SetActive(false);
  Frames(3);
  EXPECT_EQ(FloorInView::here.low, 0.1f) << "only a part of him has left";
  GoTo(20);
  EXPECT_EQ(FloorInView::here.low, FloorInView::kLow);
  GoTo(10);
  // He still stands inside, so it is the end of the zone and not his leaving that has to restore
  // the usual floor.
  Destroy(FindNamed("gorge"));
  Frames(1);
  EXPECT_EQ(FloorInView::here.low, FloorInView::kLow) << "the next place knows nothing of it";
}

TEST_F(CameraTriggersTest, APictureThatStandsStillShowsHowAFloorCarriesHim) {
  World::staticJustGround = Layers::Only(World::ground);
  // The roof's box is 1 high and set 0.5 down, so its top lies at the object's own height and he
  // can be put there by the same number. The shaft reaches from 92 to 132 and holds both heights
  // tried below.
  Enter(R"({"name": "roof", "BoxCollider": {"offset": [0, -0.5], "size": [4, 1]}},
           {"name": "shaft", "position": [10, 112], "BoxCollider": {"trigger": true, "size": [4, 40]},
            "Framing": {"still": true}})");
  FindNamed("roof")->SetLayer(World::ground);
  for (float height : {117.0f, 108.0f}) {
    FindNamed("roof")->transform().SetPosition(vec2(10, height));
    hero->SetPosition(vec2(10, height));
    Frames(150);
    EXPECT_NEAR(Camera::Main()->transform().position().y, 112, 0.1f) << "with him at " << height;
  }
}

TEST_F(CameraTriggersTest, ASceneCanOpenOnACameraOfItsOwn) {
  Enter(R"({"name": "stage", "position": [30, 110], "children": [
             {"name": "sheet", "tag": "paper_overlay", "SpriteRenderer": {},
              "Overlay": {"effectSpriteRenderer": "sheet"}},
             {"name": "cinematic", "Camera": {}}]},
           {"name": "door", "position": [10, 110], "BoxCollider": {"trigger": true},
            "CameraTrigger": {"backgroundOverlay": "sheet", "cinematicCamera": "cinematic"}})");
  Ref<Camera> main = Camera::Main(), cinematic = FindNamed("cinematic")->Get<Camera>();
  Frames(1);
  EXPECT_FALSE(main->enabled());
  EXPECT_FALSE(FindNamed("paper_overlay")) << "the scene's own sheet is enough";
  // Cleared so that the check below proves that the door sets it again.
  CameraFollow::hero = nullptr;
  GoTo(10);
  EXPECT_TRUE(main->enabled());
  EXPECT_FALSE(cinematic->enabled());
  EXPECT_EQ(CameraFollow::hero, hero);
  EXPECT_EQ(BackgroundParallax::mainCamera, Ref<Transform>(main->transform()));
  EXPECT_EQ(FindNamed("sheet")->parent(), Ref<Object>(main->object()));
}

}  // namespace
