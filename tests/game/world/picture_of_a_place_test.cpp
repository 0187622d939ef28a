// What a place of a level asks of the picture, and what a death leaves of it.
#include "game/camera/camera_follow.h"
#include "game/camera/main_camera.h"
#include "game/camera/overlay.h"
#include "tests/game/world/chapter_stage.h"

namespace {

// The tints are greys whose number is their first hex digit: the paper begins as #101010, which
// Picture() gives as 1, and colour 2, counted from 0, is #404040, which it gives as 4.
constexpr const char* kRig = R"({"name": "rig", "CameraFollow": {}, "children": [
  {"name": "paper", "tag": "paper_overlay", "SpriteRenderer": {"color": "#101010"},
   "Overlay": {"effectSpriteRenderer": "paper",
     "predefinedColors": ["#202020", "#303030", "#404040", "#505050"]}},
  {"name": "holder", "children": [
    {"name": "eye", "Camera": {"main": true, "size": 7}, "MainCamera": {}}]}]})";

struct PictureOfAPlaceTest : ChapterStage {
  // The camera stands in the first segment; the second says something, and has a place at 4.
  bool Begin(const std::string& says, const std::string& place) {
    Give("templates/first.json", Log::Join(R"({"template": "segment", "children": [)", kRig, "]}"));
    Give("templates/second.json", Log::Join(R"({"template": "segment", "WorldTriggers": )", says,
                                            R"(, "children": [{"name": "place", "layer": "zone",
      "position": [4, 0], "BoxCollider": {"trigger": true}, )",
                                            place, "}]}"));
    // Each case writes the same file names anew. Unloading makes the next Begin read them instead
    // of templates kept from the case before.
    Resources::UnloadUnused();
    return ChapterStage::Begin({"", "", ""}, {"first", "second", "segment"});
  }
  static void GoTo(float x) {
    World::hero->transform().SetPosition(Segment(1).transform().position() + vec3(x, 0, 0));
  }
  // As it is once everything has settled.
  std::string Picture() {
    Frames(600);
    // Red in steps of 16: #a0a0a0 has 160, which gives 10.
    auto shade = [](const Color& color) { return std::lround(color.r * 255 / 16); };
    Ref<Overlay> paper = Overlay::Instance();
    // Zoom is rounded to a tenth and the place to a whole number, so what is left of a slow
    // approach doesn't show. The place counts from the second segment's own position.
    return Log::Join("zoom ", std::round(Camera::Main()->size * 10) / 10, ", tint ",
                     shade(paper->effectSpriteRenderer->color), ", at ",
                     std::lround(CameraFollow::thisTransform->position().x -
                                 Segment(1).transform().position().x));
  }
};

TEST_F(PictureOfAPlaceTest, StaysAsItWasAskedForAfterADeath) {
  // Zoom points count from the place at 4: 16 and 36 lie at 20 and 40, so at 30 he is halfway
  // between 5 and 9, which gives 7. Camera bounds count from the segment: 30 is held at 20, and 0
  // at 6.
  struct {
    const char *segment, *place;
    const char* there;  // where he stands at 30
    const char* after;  // his next life begins at 0
  } cases[] = {
      {R"({"zoom": 8})", R"("active": true)", "zoom 8, tint 1, at 30", "zoom 8, tint 1, at 0"},
      {R"({"zoom": 8})", R"("DynamicZoomTrigger": {"pointA": [16, 0], "pointB": [36, 0], "zoomA": 5,
         "zoomB": 9, "cameraStartZoom": 5})",
       "zoom 7, tint 1, at 30", "zoom 5, tint 1, at 0"},
      {R"({"zoom": 8})", R"("DynamicZoomTrigger": {"pointA": [36, 0], "pointB": [16, 0], "zoomA": 5,
         "zoomB": 9, "cameraStartZoom": 9})",
       "zoom 7, tint 1, at 30", "zoom 9, tint 1, at 0"},
      {R"({"zoom": 8, "paperOverlayColor": "#a0a0a0"})", R"("active": true)",
       "zoom 8, tint 10, at 30", "zoom 8, tint 10, at 0"},
      {R"({"zoom": 8, "paperOverlayColor": "#a0a0a0"})",
       R"("PaperOverlayTrigger": {"colorIndex": 2, "colorChangeSpeed": 1})",
       "zoom 8, tint 4, at 30", "zoom 8, tint 4, at 0"},
      {R"({"zoom": 8})",
       R"("CameraBounds": {"changeHorizontalBounds": true, "horizontalMinMaxBounds": [6, 20]})",
       "zoom 8, tint 1, at 20", "zoom 8, tint 1, at 6"},
  };
  for (const auto& [segment, place, there, after] : cases) {
    SCOPED_TRACE(place);
    ASSERT_TRUE(Begin(segment, place));
    WalkInto(1);
    GoTo(4);
    // Two frames in the place at 4 let it take effect. He then goes on to 30, and what it asked
    // for has to hold there.
    Frames(2);
    GoTo(30);
    EXPECT_EQ(Picture(), there);
    MainCamera::Instance()->StartStingEffect();  // it tints the paper, too
    // The sting gets time to change the tint before he dies, so the picture after the death shows
    // that it was put back.
    Frames(30);
    Die();
    EXPECT_EQ(Picture(), after);
  }
}

TEST_F(PictureOfAPlaceTest, WhoHasLeftAFearBehindDiesWithoutIt) {
  ASSERT_TRUE(Begin(R"({"checkFearEffect": true})", R"("active": true)"));
  MainCamera::Instance()->StartStingEffect();
  // The effect is started once, so the order counts: segment 1 has checkFearEffect and its death
  // leaves the fear active, then the death in segment 2 ends it.
  for (int segment : {1, 2}) {
    WalkInto(segment);
    Die();
    EXPECT_EQ(MainCamera::FearEffectActive(), segment == 1);
  }
}

}  // namespace
