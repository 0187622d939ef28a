/*
 * Lets 2D bodies move in a small test world and checks the numbers that come out, from jumps and
 * pushes to parents, odd scales, seams and hinges. A test builds its objects, writes fields of the
 * Body, lets time pass with Frames and then reads transform, velocity or spin. Without a second
 * argument a frame covers one step of 0.02 seconds, and the expected values rest on that step.
 * What is pushed waits for the next step, so a result is there only after Frames.
 */
#include "engine/physics/hinge_joint.h"
#include "tests/engine/physics/world.h"

namespace {

using BodiesTest = Playground;

vec2 PlaceOf(const Ref<Object>& object) { return object->transform().position(); }

// The hero's numbers: his jump must not depend on the device.
TEST_F(BodiesTest, AJumpIsAsHighAtEveryFrameRate) {
  MakeBox("ground", {0, -1}, {100, 2});
  for (int rate : {30, 60, 144}) {
    Ref<Object> hero = MakeBody("hero", {0, 0.5f});
    Ref<Body> body = hero->Get<Body>();
    body->mass = 2;
    body->gravityScale = 4;
    body->angularDrag = 0;
    body->fixedAngle = true;
    Frames(rate, 1.0f / rate);
    float ground = PlaceOf(hero).y, top = ground;
    // In one step this gives 1620 / 2 * 0.02 = 16.2 upwards. Gravity takes 9.81 * 4 * 0.02 = 0.785
    // off in each step, so he rises for 20 steps, about 3.18 in all.
    body->AddForce({0, 1620});
    // The force has to be kept apart from the velocity until the step, or this write would wipe
    // out the jump.
    body->velocity = {1, 0};  // running writes the velocity in the same frame
    // One second of frames holds the whole flight of about 0.8 seconds, so he is down again for
    // the last check.
    for (int i = 0; i < rate; ++i) {
      Frames(1, 1.0f / rate);
      top = std::max(top, PlaceOf(hero).y);
    }
    EXPECT_NEAR(top - ground, 3.2f, 0.1f) << rate << " frames a second";
    EXPECT_GT(PlaceOf(hero).x, 0.5f);
    EXPECT_NEAR(PlaceOf(hero).y, ground, 0.02f);
    Destroy(hero);
  }
}

TEST_F(BodiesTest, PushesActOnceAndNeverOnAKinematicBody) {
  Ref<Body> body = MakeBody("body", {0, 0})->Get<Body>();
  body->gravityScale = body->drag = body->angularDrag = 0;
  body->mass = 2;
  // At scale 0 frames go by without a step, and both pushes have to wait.
  Time::SetScale(0);
  body->AddForce({100, 0});
  body->AddImpulse({0, 4});
  Frames(3);
  EXPECT_EQ(body->velocity, vec2(0)) << "they wait for a step";
  Time::SetScale(1);
  Frames(3);
  // The force adds 100 * 0.02 / 2 = 1 and the impulse 4 / 2 = 2. Three steps have passed, so a
  // push that stayed on would show as more.
  EXPECT_EQ(body->velocity, vec2(1, 2));

  body->kinematic = true;
  // A push on a kinematic body is dropped, not saved up: otherwise x would be 2 once the body is
  // dynamic again.
  body->AddForce({100, 0});
  Frames(1);
  body->kinematic = false;
  Frames(1);
  EXPECT_EQ(body->velocity, vec2(1, 2)) << "and goes on with its velocity";
}

TEST_F(BodiesTest, ABodyRidesOnItsParentsAndStillFalls) {
  Ref<Object> lift = MakeBox("lift", {0, 0}, {6, 1});
  Ref<Object> hero = MakeBody("hero", {0, 3});
  hero->Get<Body>()->fixedAngle = true;
  hero->Add<Ear>();
  hero->SetParent(lift);
  for (int i = 0; i < 100; ++i) {
    lift->transform().Translate({0.1f, 0.05f});
    Frames(1);
  }
  // The lift went 100 * 0.1 to the right and 100 * 0.05 up. The hero's centre rests 0.5 + 0.5
  // above the lift's, hence 5 + 1 = 6.
  EXPECT_NEAR(PlaceOf(hero).x, 10, 0.01f);
  EXPECT_NEAR(PlaceOf(hero).y, 6, 0.05f);
  EXPECT_EQ(Take(), "hero touches lift\n") << "he stands on it all the way";
  Frames(50);
  EXPECT_TRUE(hero->Get<Body>()->asleep());
  EXPECT_EQ(hero->Get<Body>()->velocity, vec2(0));
  // Moving the parent has to wake the sleeper and take him along, from 6 down to 3.
  lift->transform().Translate({0, -3});
  Frames(1);
  EXPECT_FALSE(hero->Get<Body>()->asleep());
  EXPECT_NEAR(PlaceOf(hero).y, 3, 0.05f);
}

TEST_F(BodiesTest, ABodyBelowAnotherIsMovedOnlyOnce) {
  Ref<Object> cart = MakeBody("cart", {0, 0}), rider = MakeBody("rider", {0, 5}, vec2(1), cart),
              badge = MakeBody("badge", {0, -5}, vec2(1), cart);
  for (const Ref<Object>& object : {cart, rider}) {
    object->Get<Body>()->gravityScale = 0;
    object->Get<Body>()->velocity = {1, 0};
  }
  badge->Get<Body>()->kinematic = true;
  Frames(50);
  // Speed 1 for 50 steps of 0.02 makes 1. The rider would come to 2 if the cart's move were added
  // to its own.
  EXPECT_NEAR(PlaceOf(cart).x, 1, 1e-3f);
  EXPECT_NEAR(PlaceOf(rider).x, 1, 1e-3f);
  EXPECT_NEAR(PlaceOf(badge).x, 1, 1e-3f) << "what doesn't move by itself is carried along";
}

TEST_F(BodiesTest, AWrittenPlaceKeepsTheVelocityAndEveryBitOfTheAngle) {
  Ref<Object> letter = MakeBody("letter", {0, 0});
  Ref<Body> body = letter->Get<Body>();
  body->velocity = {0, 2};
  body->gravityScale = 0;
  letter->transform().SetAngle(33.3f);
  Frames(1);
  letter->transform().SetPosition(vec2(7, 0));
  Frames(1);
  EXPECT_EQ(body->velocity, vec2(0, 2));
  // The written place is the start of the next step, which adds 2 * 0.02. The angle is compared
  // exactly, so it must not come back through a lossy conversion.
  EXPECT_EQ(PlaceOf(letter), vec2(7, 0.04f));
  EXPECT_EQ(letter->transform().angle(), 33.3f);
}

TEST_F(BodiesTest, MovesAreDrawnBetweenTheLastTwoSteps) {
  Ref<Object> body = MakeBody("body", {0, 0}), hand = MakeObject("hand", body);
  body->Get<Body>()->gravityScale = 0;
  body->Get<Body>()->velocity = {50, 0};
  Frames(2);
  // Each step moves the body by 50 * 0.02 = 1, so a quarter of the way from 1 to 2 is 1.25. The
  // child is shown moved too, until ShowTruth puts back the real place.
  Physics::ShowBetweenSteps(0.25f);
  EXPECT_FLOAT_EQ(PlaceOf(hand).x, 1.25f);
  Physics::ShowTruth();
  EXPECT_FLOAT_EQ(PlaceOf(hand).x, 2);
  body->transform().SetPosition(vec2(9, 0));
  Physics::ShowBetweenSteps(0.25f);
  EXPECT_EQ(PlaceOf(hand).x, 9) << "what was put somewhere is shown there";
  Physics::ShowTruth();
  EXPECT_EQ(PlaceOf(hand).x, 9);
}

TEST_F(BodiesTest, DegenerateScalesAndPlacesBreakNothing) {
  MakeBox("ground", {0, -1}, {100, 2});
  Ref<Object> cart = MakeObject("cart");
  Ref<Object> letter = MakeBody("letter", {0, 2}, vec2(1), cart);
  MakeTrigger("word", {0, 2}, vec2(1), letter);
  // The scales are flat, mirrored or nearly nothing, first on the parent and then on the body
  // itself. The last one is 1, so the letter is whole again for the landing.
  for (vec2 scale : {vec2(0), vec2(-1, 1), vec2(1e-9f, 1), vec2(1, 0), vec2(-0.1f), vec2(1)}) {
    cart->transform().SetLocalScale(scale);
    Frames(5);
    letter->transform().SetLocalScale(scale);
    Frames(5);
    Physics::RayAll({-5, 0.5f}, {1, 0}, 10);
  }
  letter->transform().SetPosition(vec2(0, 2));
  Frames(100);
  EXPECT_NEAR(PlaceOf(letter).y, 0.5f, 0.05f) << "and it lands as if nothing had been";
  // Neither value may reach the simulation: the letter stays on the ground, and each bad write
  // leaves one fault. The count of two also shows that the scales above raised none.
  letter->transform().SetPosition(vec2(NAN, 2));
  letter->Get<Body>()->velocity = {INFINITY, 0};
  Frames(2);
  EXPECT_NEAR(PlaceOf(letter).y, 0.5f, 0.05f);
  EXPECT_EQ(faults.size(), 2u) << "both are reported";
}

// A plain box stops dead on many a seam between two flush tiles; at these speeds it does.
TEST_F(BodiesTest, BevelledBoxesSlideOverSeams) {
  for (int i = 0; i < 20; ++i) MakeBox("tile", {i * 4, -1}, {4, 2});
  for (float speed : {2.5f, 5.5f, 6.5f, 7.0f}) {
    Ref<Object> letter = MakeBody("letter", {0, 0.77f}, {1.44f, 1.52f});
    Ref<Body> body = letter->Get<Body>();
    body->mass = 2;
    body->gravityScale = 4;
    body->drag = 1.5f;
    body->fixedAngle = true;
    letter->Get<BoxCollider>()->bevel = {0.15f, 0.03f};
    // The bevel is written straight into its field, so the collider has to be told.
    letter->Get<BoxCollider>()->Changed();
    Frames(10);
    for (int i = 0; i < 300; ++i) {
      // Only x is written, so that gravity still presses the box onto the tiles. In 6 seconds it
      // would cover speed * 6 without drag; the limit of speed * 5 leaves room for drag but not
      // for a stop.
      body->velocity.x = speed;
      Frames(1);
    }
    EXPECT_GT(PlaceOf(letter).x, speed * 5) << "at " << speed;
    Destroy(letter);
  }
}

TEST_F(BodiesTest, MassIsGivenAndTurningComesFromTheColliders) {
  auto spin = [this](Ref<Body> body) {
    body->mass = 2;
    body->gravityScale = body->angularDrag = 0;
    // The torque acts for one step and gives 10 * 0.02 = 0.2, to be divided by the inertia. The
    // spin is in degrees.
    body->AddTorque(10);
    Frames(1);
    return body->spin;
  };
  Ref<Object> wheel = MakeObject("wheel");
  wheel->Add<Body>();
  wheel->Add<CircleCollider>().SetRadius(2);
  // A collider that is off still counts for the inertia, 2 * 2 * 2 / 2 = 4, while the lid doesn't
  // because it doesn't weigh.
  wheel->Get<CircleCollider>()->SetEnabled(false);
  auto& lid = wheel->Add<BoxCollider>();
  lid.weighs = false;
  lid.SetOffset({0, 2});
  EXPECT_NEAR(spin(wheel->Get<Body>()), Degrees(0.2f / 4), 0.01f) << "m r r / 2";
  // A body without colliders still needs an inertia to divide by; at mass 2 it is 0.2.
  EXPECT_NEAR(spin(MakeObject("bare")->Add<Body>()), Degrees(0.2f / 0.2f), 0.01f);
}

TEST_F(BodiesTest, HingesHoldTurnAndStopAtTheirLimits) {
  // The anchor is in the plank's own space: 2 + -2 = 0 puts it on the hook, so the plank's centre
  // has to stay 2 away from the origin.
  Give("scenes/bridge.json", R"({"objects": [
    {"name": "plank", "position": [2, 0], "BoxCollider": {"size": [4, 0.2]}, "Body": {},
     "HingeJoint": {"connected": "hook", "anchor": [-2, 0], "useLimits": true,
                    "minAngle": -40, "maxAngle": 40}},
    {"name": "hook", "Body": {"kinematic": true}}]})");
  ASSERT_TRUE(Open("bridge"));
  Ref<Object> plank = FindNamed("plank");
  HingeJoint& hinge = *plank->Get<HingeJoint>();
  Frames(100);
  EXPECT_NEAR(hinge.angle(), -40, 1);
  EXPECT_LT(hinge.angle(), -40) << "what leans against a limit is seen to have reached it";
  EXPECT_NEAR(glm::length(PlaceOf(plank)), 2, 0.05f);
  hinge.useLimits = false;
  // The drag lets the swing die down, so that the plank hangs still at -90 when it is read.
  plank->Get<Body>()->angularDrag = 5;
  Frames(300);
  EXPECT_NEAR(hinge.angle(), -90, 2);

  // The joint follows a changed anchor while it runs, and the plank's centre comes to 1 from the
  // hook.
  hinge.anchor = {-1, 0};  // the hook stays where it is
  Frames(200);
  EXPECT_NEAR(glm::length(PlaceOf(plank)), 1, 0.05f);
  EXPECT_NEAR(hinge.angle(), -90, 2);
  Destroy(FindNamed("hook"));
  Frames(50);
  EXPECT_LT(PlaceOf(plank).y, -3) << "nothing holds it any more";
}

}  // namespace
