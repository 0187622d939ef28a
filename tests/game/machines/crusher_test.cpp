/*
 * Runs two machines from their templates through simulated time. The crusher is timed from one
 * state change to the next; the hammer is stopped and released through its "stop" asset, while a
 * letter or its own head shows the effect. Each check builds on the time already passed, so steps
 * can't be reordered.
 */
#include "game/world/assets.h"
#include "tests/game/words/letter_stage.h"

namespace {

struct CrusherTest : LetterStage {
  // Seconds until its state changes.
  float Until(const Ref<Animator>& clips) {
    std::string state = clips->state();
    // Counts from the moment of the call, not from when the state began. The limit of 1000 frames
    // ends the loop if the state never changes.
    int steps = 0;
    while (clips->state() == state && steps < 1000) Frames(1), ++steps;
    return static_cast<float>(steps) * Time::kStep;
  }
};

TEST_F(CrusherTest, WaitsAfterEachStrokeAsItWasTold) {
  Ref<Object> crusher = Instantiate(Load<Template>("machines/crusher"));
  Ref<Animator> clips = crusher->Get<Animator>();
  Frames(1);
  EXPECT_NEAR(Until(clips), 1, 0.05f) << "it begins by itself";
  EXPECT_EQ(clips->state(), "down");
  EXPECT_NEAR(Until(clips), 1 + 1.2f, 0.05f) << "the first stroke has the second one's wait";
  EXPECT_EQ(clips->state(), "rising");
  EXPECT_NEAR(Until(clips), 1.4f + 0.4f, 0.05f);
}

TEST_F(CrusherTest, SmashesLettersUnlessItIsHeld) {
  Ref<Object> hammer = Instantiate(Load<Template>("machines/hammer"));
  Frames(1);
  Ref<Assets> held = hammer->Get<Assets>();
  held->ActivateAsset(true, "stop", nullptr);
  Ref<LetterBehaviour> letter = MakeLetter("s", {0, 1});
  letter->doNotRespawn = true;
  Play(3);
  EXPECT_FALSE(letter->letterDestroyed);
  EXPECT_FALSE(FindNamed("signs")) << "nothing glows that won't strike";
  held->ActivateAsset(false, "stop", nullptr);
  Play(1.6f);
  // The letter may be gone altogether by now, so the reference is tested before its flag is read.
  EXPECT_TRUE(!letter || letter->letterDestroyed);
}

TEST_F(CrusherTest, SinksAsFarAsHeStillFitsBelowIt) {
  Ref<Object> hammer = Instantiate(Load<Template>("machines/hammer"));
  Ref<Object> head = FindNamed("head");
  Ref<Assets> held = hammer->Get<Assets>();
  Play(0.8f);
  held->ActivateAsset(true, "stop", nullptr);
  Play(0.6f);
  EXPECT_NEAR(head->transform().position().y, 2.95f, 0.1f);
  held->ActivateAsset(false, "stop", nullptr);
  Play(0.6f);
  EXPECT_LT(head->transform().position().y, 0.5f) << "it strikes as if nothing had been";
}

}  // namespace
