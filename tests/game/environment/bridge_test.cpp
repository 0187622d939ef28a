/*
 * Drops a letter on the breaking bridge, releases the bridge, and follows the heights of its parts
 * as they come down. The release works in stages, so the checks are tied to the time since
 * ReleaseRigidBodys.
 */
#include "game/environment/bridge.h"

#include "tests/game/words/letter_stage.h"

namespace {

struct BridgeTest : LetterStage {};

TEST_F(BridgeTest, CarriesUntilItBreaksPieceByPiece) {
  Ref<Object> bridge = Instantiate(Load<Template>("bridge/breaking"), vec3(-5, 9, 0));
  Ref<LetterBehaviour> letter = MakeLetter("m", {0, 11});
  Play(2);
  EXPECT_NEAR(letter->transform().position().y, 9 + kAtRest, 0.1f);

  auto height = [&](const char* name) {
    // Without a part of that name the result stays 99, which would pass the check for above 8 but
    // fail the ones for below 4.
    float lowest = 99;
    for (Ref<HingeJointPhysics> part : bridge->GetAllBelow<HingeJointPhysics>())
      if (part->object().name() == name) lowest = std::min(lowest, part->transform().position().y);
    return lowest;
  };
  auto release = bridge->Get<HingeJointRelease>();
  release->ReleaseRigidBodys();
  release->InstantiateParticles();
  Play(0.1f);
  EXPECT_GT(height("plank"), 8) << "they swing first";
  // An exact match: the posts have not moved at all while the planks are already free.
  EXPECT_EQ(height("post"), 9);
  Play(3);
  EXPECT_LT(height("plank"), 4);
  EXPECT_LT(height("post"), 4);
  EXPECT_LT(bridge->Child("tuft")->transform().position().y, 4) << "what lay on it, too";
  EXPECT_LT(letter->transform().position().y, 4);
}

}  // namespace
