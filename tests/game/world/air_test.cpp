/*
 * Lets a listener pass between places that have beds of sound, and reads how loud each clip is
 * after some frames of a tenth of a second. The fixture opens a chapter of two segments with an
 * Air below each, and ComeTo makes one of them current by writing World::segment. That is static
 * and outlives a test, so the destructor sets it back to null. Two tests open a chapter of their
 * own over the one that the fixture made.
 */
#include "engine/sound/reverb_zone.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/world/world_triggers.h"
#include "tests/game/sound/audio_stage.h"

namespace {

constexpr float kFrame = 0.1f;

class AirTest : public AudioStage {
 protected:
  AirTest() {
    MakeClip("wind");
    MakeClip("hum");
    OpenChapter(R"({"name": "world", "tag": "world", "World": {}},
      {"name": "meadow", "WorldTriggers": {}, "children": [{"name": "air", "Air": {
        "beds": [{"clip": "wind", "volume": 0.5, "gusts": 0}]}}]},
      {"name": "works", "WorldTriggers": {}, "children": [{"name": "air", "Air": {
        "beds": [{"clip": "hum", "gusts": 0.5}]}, "ReverbZone": {}}]})");
  }
  ~AirTest() override { World::segment = nullptr; }

  static void ComeTo(const std::string& segment) {
    World::segment = FindNamed(segment)->Get<WorldTriggers>();
  }
  // Takes the first playing source of the clip. It gives 0 when none plays, so a bed that was
  // stopped and one that faded to nothing look the same.
  static float Volume(const std::string& clip) {
    for (Ref<AudioSource> source : FindAll<AudioSource>())
      if (source->playing() && source->clip->path() == clip) return source->volume;
    return 0;
  }
};

TEST_F(AirTest, FollowsHimFromPlaceToPlace) {
  ComeTo("meadow");
  Frames(20, kFrame);
  // Twenty frames are 2 seconds, and half of the bed's 0.5 is reached, as in an even fade of 4
  // seconds. The next 30 frames lead past its end.
  EXPECT_NEAR(Volume("wind"), 0.25f, 0.02f) << "it comes slowly";
  Frames(30, kFrame);
  EXPECT_NEAR(Volume("wind"), 0.5f, 0.001f);
  EXPECT_EQ(Volume("hum"), 0);
  ComeTo("works");
  Frames(50, kFrame);
  EXPECT_EQ(Volume("wind"), 0);
  float least = 1, most = 0;
  // Thirty seconds leave the gusts time to swing. With gusts of 0.5 the hum may sink to 0.5, but
  // must move by more than 0.2.
  for (int i = 0; i < 300; ++i) {
    Frames(1, kFrame);
    least = std::min(least, Volume("hum"));
    most = std::max(most, Volume("hum"));
  }
  EXPECT_GE(least, 0.5f) << "no gust takes more than it may";
  EXPECT_GT(most - least, 0.2f) << "it stands still";
}

TEST_F(AirTest, RestsWithTheMusicWhereSomebodyPlays) {
  OpenChapter(R"({"name": "world", "tag": "world", "World": {}},
      {"name": "roof", "WorldTriggers": {}, "children": [{"name": "air", "Air": {"beds": [
        {"clip": "wind", "gusts": 0}, {"clip": "hum", "gusts": 0, "music": true}]}}]})");
  ComeTo("roof");
  Frames(50, kFrame);
  EXPECT_EQ(Volume("hum"), 1);
  // The hush is taken and let go in the name of the same component.
  Stage::hushed.By(*FindNamed("air")->Get<Component>());
  Frames(15, kFrame);
  EXPECT_EQ(Volume("hum"), 0);
  EXPECT_EQ(Volume("wind"), 1) << "it hears nothing of that";
  Stage::hushed.LetGo(*FindNamed("air")->Get<Component>());
  Frames(50, kFrame);
  EXPECT_EQ(Volume("hum"), 1);
}

TEST_F(AirTest, EchoesOnlyWhereHeIs) {
  Ref<ReverbZone> walls = Find<ReverbZone>();
  // The meadow comes twice, so that the zone must also go off again after it was on.
  for (const char* place : {"meadow", "works", "meadow"}) {
    ComeTo(place);
    Frames(1, kFrame);
    EXPECT_EQ(walls->enabled(), place == std::string("works")) << place;
  }
}

TEST_F(AirTest, KeepsTheBeatFromPlaceToPlace) {
  OpenChapter(R"({"name": "world", "tag": "world", "World": {}},
      {"name": "meadow", "WorldTriggers": {}, "children": [{"name": "air", "Air": {"beds": [{"clip": "wind"}]}}]},
      {"name": "works", "WorldTriggers": {}, "children": [{"name": "air", "Air": {"beds": [{"clip": "wind"}]}}]})");
  ComeTo("meadow");
  Frames(27, kFrame);
  ComeTo("works");
  // Half a second is well within the fade, so both sources still play and their positions can be
  // compared.
  Frames(5, kFrame);
  std::vector<float> places;
  for (Ref<AudioSource> source : FindAll<AudioSource>())
    if (source->playing() && source->clip->path() == "wind") places.push_back(source->position());
  ASSERT_EQ(places.size(), 2) << "one fades out, one in";
  EXPECT_NEAR(places[0], places[1], 0.001f);
}

}  // namespace
