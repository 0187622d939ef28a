/*
 * Moves three kinds of followers by stepping frames and compares their positions with values
 * worked out by hand. The numbers rest on the default frame of 0.02 seconds, so a change to it
 * would shift most of them.
 */
#include "game/environment/follow_transform.h"
#include "game/environment/lerp_move.h"
#include "game/environment/look_at_object.h"

#include "tests/playground.h"

namespace {

struct MoversTest : Playground {
  static Ref<Transform> Mark(vec2 at, Ref<Object> parent = nullptr) {
    Ref<Object> mark = MakeObject("mark", parent);
    mark->transform().SetPosition(at);
    return &mark->transform();
  }
};

TEST_F(MoversTest, ACarrierSpeedsUpTurnsBackAndStops) {
  Ref<Object> marks = MakeObject("marks"), carriage = MakeObject("carriage");
  Mark({1, 0}, marks);
  Mark({5, 0}, marks);
  auto& carrier = MakeObject("carrier")->Add<LerpMove>();
  carrier.movingParent = &carriage->transform();
  carrier.positionsHolder = &marks->transform();
  carrier.moveForwardSpeed = 4;
  carrier.moveBackWardSpeed = 2;
  carrier.acceleration = 8;
  carrier.pingPongToStart = true;
  Frames(1);
  // The holder of the marks is gone after the first frame, so the carrier must have taken the
  // points from it by then.
  EXPECT_FALSE(marks);
  carrier.StartForwardMove();
  Frames(10);
  // Ten frames at 8 * 0.02 = 0.16 each. Speed grows before each move, so the way is 0.02 * 0.16 *
  // (1 + 2 + ... + 10) = 0.176.
  EXPECT_NEAR(carrier.actualSpeed, 1.6f, 0.01f);
  EXPECT_NEAR(carriage->transform().position().x, 1 + 0.176f, 0.01f);
  Frames(60);
  EXPECT_TRUE(carrier.MovingBackWard());
  EXPECT_NEAR(carrier.actualSpeed, 2, 0.001f) << "no faster than it may go that way";
  // The 4 units back take about 100 frames at speed 2, so the rest of the time shows that it stays
  // put.
  Frames(120);
  EXPECT_EQ(carriage->transform().position().x, 1);
  EXPECT_EQ(carrier.moveState, LerpMove::STOP);
  EXPECT_EQ(carrier.actualSpeed, 0);
}

TEST_F(MoversTest, AFollowerGoesStraightUntilItIsNear) {
  auto& follower = MakeObject("follower")->Add<FollowTransform>();
  Ref<Transform> target = Mark({10, 50});
  Frames(1);
  follower.SetTheTransform(target, 5, true, 1, true);
  Frames(25);
  // It covers 0.2 a frame: 5 after 25 frames and 9.2 after 46, near enough to 10 to count as
  // there.
  EXPECT_NEAR(follower.transform().position().x, 5, 0.01f);
  Frames(21);
  EXPECT_TRUE(follower.TargetReached()) << "its height doesn't matter";
  target->SetPosition(vec2(20, 50));
  Frames(1);
  // Once near, it covers a share of what is left: 10.8 * 5 * 0.02 = 1.08.
  EXPECT_NEAR(follower.transform().position().x, 9.2f + 1.08f, 0.05f) << "ever more slowly now";
}

TEST_F(MoversTest, APupilStaysInItsEye) {
  auto& pupil = MakeObject("pupil")->Add<LookAtObject>();
  pupil.eyeCenter = Mark({0, 0});
  pupil.lookAtTransform = Mark({100, 0});
  pupil.activateLookAt = true;
  Frames(50);
  // However far away its target is, the pupil stops at its radius from the eye's centre.
  EXPECT_NEAR(pupil.transform().position().x, pupil.radius, 0.001f);
  pupil.activateLookAt = false;
  Frames(100);
  EXPECT_NEAR(pupil.transform().position().x, 0, 0.01f);
}

}  // namespace
