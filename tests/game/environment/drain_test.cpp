/*
 * Opens and closes a drain through ActivateAsset and watches two results, the animator's
 * "activate" flag and the static World::raining. Holders are counted, not named, so the order and
 * number of calls decide the state.
 */
#include "engine/animation/animator.h"
#include "game/play/world.h"
#include "game/world/assets.h"
#include "tests/game/words/word_stage.h"

namespace {

struct DrainTest : WordStage {};

TEST_F(DrainTest, StaysOpenForAsLongAsAnybodyHoldsIt) {
  Give("animations/river.json", R"({"parameters": {"activate": false}, "states": {"full": {}}})");
  Give(
      "templates/river.json",
      R"({"name": "river", "Animator": {"controller": "river"}, "Assets": {"assetType": "drain"}})");
  Ref<Object> river = Instantiate(Load<Template>("river"));
  Frames(1);
  Ref<Assets> drain = river->Get<Assets>();
  auto open = [&] { return river->Get<Animator>()->GetBool("activate"); };
  // If this call counted, the total would run -1, 0, 1, 0 and the drain would be shut at the first
  // check. Stopped at zero it runs 0, 1, 2, 1, and the last release closes it.
  drain->ActivateAsset(false, "", nullptr);  // who was never there can't let go
  drain->ActivateAsset(true, "", nullptr);   // a word
  drain->ActivateAsset(true, "", nullptr);   // and a lever
  drain->ActivateAsset(false, "", nullptr);
  EXPECT_TRUE(open());
  EXPECT_FALSE(World::raining);
  drain->ActivateAsset(false, "", nullptr);
  EXPECT_FALSE(open());
  EXPECT_TRUE(World::raining);
}

}  // namespace
