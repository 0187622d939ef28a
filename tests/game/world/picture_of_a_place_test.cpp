// What a place of a level asks of the picture, and what a death leaves of it.
#include "game/camera/camera_follow.h"
#include "tests/game/world/chapter_stage.h"

namespace {

constexpr const char* kRig = R"({"name": "rig", "CameraFollow": {}, "children": [
  {"name": "eye", "Camera": {"main": true, "size": 7}}]})";

struct PictureOfAPlaceTest : ChapterStage {
  // The camera stands in the first segment; the second says something, and has a place at 4.
  bool Begin(const std::string& says, const std::string& place) {
    Give("templates/first.json", Log::Join(R"({"template": "segment", "children": [)", kRig, "]}"));
    Give("templates/second.json", Log::Join(R"({"template": "segment", "WorldTriggers": )", says,
                                            R"(, "children": [{"name": "place", "layer": "zone",
      "position": [4, 0], "BoxCollider": {"trigger": true}, )",
                                            place, "}]}"));
    Resources::UnloadUnused();
    return ChapterStage::Begin({"", "", ""}, {"first", "second", "segment"});
  }
  static void GoTo(float x) {
    World::hero->transform().SetPosition(Segment(1).transform().position() + vec3(x, 0, 0));
  }
  // As it is once everything has settled.
  std::string Picture() {
    Frames(600);
    return Log::Join("zoom ", std::round(Camera::Main()->size * 10) / 10, ", at ",
                     std::lround(CameraFollow::thisTransform->position().x -
                                 Segment(1).transform().position().x));
  }
};

TEST_F(PictureOfAPlaceTest, StaysAsItWasAskedForAfterADeath) {
  struct {
    const char *segment, *place;
    const char* there;  // where he stands at 30
    const char* after;  // his next life begins at 0
  } cases[] = {
      {R"({"zoom": 8})", R"("active": true)", "zoom 8, at 30", "zoom 8, at 0"},
      {R"({"zoom": 8})", R"("DynamicZoomTrigger": {"pointA": [16, 0], "pointB": [36, 0], "zoomA": 5,
         "zoomB": 9, "cameraStartZoom": 5})",
       "zoom 7, at 30", "zoom 5, at 0"},
      {R"({"zoom": 8})", R"("DynamicZoomTrigger": {"pointA": [36, 0], "pointB": [16, 0], "zoomA": 5,
         "zoomB": 9, "cameraStartZoom": 9})",
       "zoom 7, at 30", "zoom 9, at 0"},
      {R"({"zoom": 8})",
       R"("CameraBounds": {"changeHorizontalBounds": true, "horizontalMinMaxBounds": [6, 20]})",
       "zoom 8, at 20", "zoom 8, at 6"},
  };
  for (const auto& [segment, place, there, after] : cases) {
    SCOPED_TRACE(place);
    ASSERT_TRUE(Begin(segment, place));
    WalkInto(1);
    GoTo(4);
    Frames(2);
    GoTo(30);
    EXPECT_EQ(Picture(), there);
    Die();
    EXPECT_EQ(Picture(), after);
  }
}

}  // namespace
