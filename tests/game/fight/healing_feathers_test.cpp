/*
 * Checks the rhythm of the healing feathers in a small scene: when golden light lies near either
 * of the two places where they appear, and when it is gone. The period is 4 seconds, and the light
 * is a circle of radius 2.
 */
#include "engine/physics/collider.h"
#include "game/words/word_craft.h"
#include "tests/playground.h"

namespace {

struct HealingFeathersTest : Playground {
  HealingFeathersTest() {
    Give("templates/feather.json", R"({
      "name": "feather", "children": [{"name": "healing_feather_animation", "children": [
        {"name": "Wordcraft_Sonar_Gold", "children": [
          {"name": "Wordcraft_Sonar_animation", "CircleCollider": {"trigger": true, "radius": 2}}]}]}]})");
    Give("scenes/arena.json", R"({"objects": [
      {"name": "left", "position": [-9, 0]}, {"name": "right", "position": [9, 0]},
      {"name": "feathers", "HealingFeathers": {"period": 4, "featherPrefab": "feather",
        "spawnLeftPosition": "left", "spawnRightPosition": "right"}}]})");
    EXPECT_TRUE(Open("arena"));
  }
  static bool Shines() {
    return WordCraft::GoldenLightIntersectsWithPoint({-9, 1}) ||
           WordCraft::GoldenLightIntersectsWithPoint({9, 1});
  }
  // Rounds to the nearest step, since a quotient just below a whole number would otherwise lose
  // one.
  void Pass(float seconds) { Frames(static_cast<int>(std::lround(seconds / Time::kStep))); }
};

TEST_F(HealingFeathersTest, ComeOneAfterTheOtherAndTheLastOneStaysItsTime) {
  Ref<Object> feathers = FindNamed("feathers");
  feathers->Send("SwitchOn");
  feathers->Send("SwitchOn");  // and not two at a time
  struct {
    float until;
    bool shines;
  } moments[] = {{3.9f, false}, {4.1f, true}, {7.5f, true}, {7.8f, false}, {8.1f, true}};
  float now = 0;
  for (const auto& moment : moments) {
    // The moments count from the switching on, so just the difference is played.
    Pass(moment.until - now);
    now = moment.until;
    EXPECT_EQ(Shines(), moment.shines) << now;
  }
  // At 8.1 seconds the second feather has just come. It must outlast the switching off and be gone
  // at 16.1, with no third one after it.
  feathers->Send("SwitchOff");
  Pass(3);
  EXPECT_TRUE(Shines());
  Pass(5);
  EXPECT_FALSE(Shines());
  EXPECT_EQ(faults, std::vector<std::string>());
}

}  // namespace
