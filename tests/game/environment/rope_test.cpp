/*
 * Hangs ropes alone or with a letter and tests how they are drawn, swung, retuned and let go. One
 * test builds its rope from plain joints, so that the curve can be worked out by hand; the others
 * load templates and let the physics run. The distance between neighbouring joints serves as the
 * measure of how far a rope is stretched.
 */
#include "game/environment/rope.h"

#include <cmath>

#include "tests/game/words/letter_stage.h"

namespace {

struct RopeTest : LetterStage {
  Ref<Rope> Hang(const char* name, vec2 at) {
    return Instantiate(Load<Template>(name), vec3(at, 0))->GetBelow<Rope>();
  }
  static float LongestGap(const Rope& rope) {
    float longest = 0;
    for (size_t i = 1; i < rope.ropeJoints.size(); ++i)
      longest = std::max(longest, glm::distance(rope.ropeJoints[i - 1]->position(),
                                                rope.ropeJoints[i]->position()));
    return longest;
  }
};

TEST_F(RopeTest, IsDrawnAsOneCurveThatEndsAtItsLastJoint) {
  Ref<Object> object = MakeObject("rope");
  auto& line = object->Add<LineRenderer>();
  for (vec2 at : {vec2(0, 9), vec2(0, 7), vec2(2, 7), vec2(2, 5)})
    MakeObject(Log::Join("joint ", object->children().size()), object)->transform().SetPosition(at);
  auto& rope = object->Add<Rope>();
  rope.curveSamplePoints = 3;
  Frames(1);
  // Two curves of three points each. The first starts half way between the first two joints, at
  // (0, 8), and bends by (0, 7) towards (1, 7); a quarter along it y is 0.5625 * 8 + 0.375 * 7 +
  // 0.0625 * 7 = 7.5625. The second starts at (1, 7), bends by (2, 7) and ends on the last joint
  // itself.
  const vec2 kCurve[] = {{0, 8}, {0.0625f, 7.5625f}, {0.25f, 7.25f}, {1, 7}, {1.75f, 6.5f}, {2, 5}};
  ASSERT_EQ(line.points.size(), std::size(kCurve));
  for (size_t i = 0; i < std::size(kCurve); ++i)
    EXPECT_LT(glm::distance(vec2(line.points[i]), kCurve[i]), 0.001f) << i;
  EXPECT_EQ(vec2(rope.ropeEndPosition), vec2(2, 5));
  EXPECT_EQ(rope.ropeLength, 4);
}

TEST_F(RopeTest, SwingsUnderWhoHangsOnItAndComesToRest) {
  for (const char* name : {"rope/short", "rope/long"}) {
    Ref<Rope> rope = Hang(name, {0, 12});
    Play(0.2f);
    Ref<Transform> end = rope->ropeJoints.back();
    Ref<Body> body = end->object().Get<Body>();
    float widest = 0, rest = LongestGap(*rope);
    for (int i = 0; i < 400; ++i) {  // pumped like a swing
      // True below 40 and above 320 degrees, so it is pushed only near the bottom of its swing,
      // and in the direction it is already moving.
      if (std::abs(rope->ropeJoints[1]->local_angle() - 180) > 140)
        body->AddForce({body->velocity.x >= 0 ? 10.0f : -10.0f, 0});
      Frames(1);
      widest = std::max(widest, std::abs(end->position().x));
      // Checked in every frame, since a joint that gives way for a moment would have recovered by
      // the end.
      ASSERT_LT(LongestGap(*rope), rest * 1.2f) << name;
    }
    EXPECT_GT(widest, rope->ropeLength * 0.5f) << name;
    Play(70);
    EXPECT_TRUE(body->asleep()) << name;
    EXPECT_NEAR(end->position().x, 0, 0.1f) << name;
    Destroy(rope->object());
  }
}

TEST_F(RopeTest, TakesOverWhatIsTunedWhileItHangs) {
  Ref<Rope> rope = Hang("rope/short", {0, 12});
  Frames(2);
  rope->ropeWidth = 0.7f;
  rope->jointDistance += 0.2f;
  // Sent while configureRope is still off, so the new values must not be taken over yet.
  rope->object().Send("ConfigureRope");
  auto width = [&] { return rope->object().Get<LineRenderer>()->startWidth; };
  EXPECT_LT(width(), 0.7f) << "not yet";
  rope->configureRope = true;
  float length = LongestGap(*rope);
  rope->object().Send("ConfigureRope");
  EXPECT_EQ(width(), 0.7f);
  // The width changes at once, but the joints need time to move apart to their new distance.
  Frames(100);
  EXPECT_GT(LongestGap(*rope), length + 0.1f);
}

TEST_F(RopeTest, HoldsALetterUntilItIsShakenLoose) {
  Ref<Rope> rope = Hang("hanging/d", {0, 9});
  Ref<LetterBehaviour> letter = rope->ropeLetter;
  Play(5);
  EXPECT_LT(glm::distance(vec2(letter->transform().position()), vec2(0, 9 - 6.79f)), 1);
  EXPECT_LT(LongestGap(*rope), 1.1f);

  // From here the two go separate ways: the letter drops to the ground and stands upright, while
  // the rope thins out to nothing and its joints lose their colliders.
  letter->DetachFromRope(rope);
  Play(3);
  EXPECT_NEAR(letter->transform().position().y, kAtRest, 0.05f);
  EXPECT_EQ(letter->transform().angle(), 0);
  EXPECT_LT(rope->object().Get<LineRenderer>()->startWidth, 0.01f);
  EXPECT_FALSE(rope->ropeJoints[3]->object().Get<Collider>()->enabled()) << "nobody can hold on";
}

TEST_F(RopeTest, FallsWithItsLetterThatDiesOnSpikes) {
  Ref<Rope> rope = Hang("hanging/r", {0, 12});
  Play(1);
  // Put right where the letter hangs, as a trigger, so that it is touched without being pushed
  // aside.
  Ref<Object> spikes = MakeGround("spikes_death", rope->ropeLetter->transform().position(), {1, 1});
  spikes->Get<BoxCollider>()->SetTrigger(true);
  Play(1);
  // The first joint was hung near 12. That it has dropped shows the whole rope has come down and
  // not just the letter.
  EXPECT_LT(rope->ropeJoints[0]->position().y, 9);
  Play(2);
  EXPECT_TRUE(Find("r")) << "it comes back, without a rope";
}

}  // namespace
