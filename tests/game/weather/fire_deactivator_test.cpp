/*
 * Sets up a candle with sparks and a floor, and lets the same visitor touch it twice, first as the
 * player and then as rain. Just the second visit puts the sparks out, after a delay, and turns the
 * floor into ground.
 */
#include "engine/graphics/particles.h"
#include "engine/physics/collider.h"
#include "tests/playground.h"

namespace {

using FireDeactivatorTest = Playground;

TEST_F(FireDeactivatorTest, OnlyRainPutsACandleOut) {
  Give("scenes/candle.json", R"({"objects": [
    {"name": "candle", "BoxCollider": {"trigger": true}, "Fire_Deactivator": {"particles": ["sparks"], "floorCollider": "floor"},
     "children": [{"name": "sparks", "ParticleSystem": {}}, {"name": "floor", "position": [0, -1], "BoxCollider": {"trigger": true}}]},
    {"name": "visitor", "tag": "Player", "BoxCollider": {}, "Body": {"gravityScale": 0}}]})");
  ASSERT_TRUE(Open("candle"));
  Ref<Object> visitor = FindNamed("visitor"), floor = FindNamed("floor");
  ParticleSystem& sparks = *FindNamed("sparks")->Get<ParticleSystem>();
  auto wait = [this](float seconds) { Frames(static_cast<int>(seconds * 30), 1 / 30.0f); };
  wait(3);
  EXPECT_TRUE(sparks.playing()) << "whoever comes by";
  // He has to leave before his tag changes, so that he comes in anew as rain. The short wait lets
  // the physics notice that he has gone.
  visitor->transform().SetPosition(vec2(9, 0));
  wait(0.2f);
  visitor->SetTag("rain");
  visitor->transform().SetPosition(vec2(0));
  // The sparks still play after 1.5 seconds and have stopped by 2.5.
  wait(1.5f);
  EXPECT_TRUE(sparks.playing()) << "it hisses first";
  wait(1);
  EXPECT_FALSE(sparks.playing());
  EXPECT_EQ(floor->tag(), "ground");
}

}  // namespace
