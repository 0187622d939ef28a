/*
 * Lets a box settle on the ground, pushes it upwards once and follows it for a second, at three
 * frame rates in turn, so that a height that hangs on the length of a frame shows up.
 */
#include "engine/physics/collider.h"
#include "engine/physics/hinge_joint.h"
#include "engine/physics/physics.h"
#include "tests/stage.h"

namespace {

using BodiesTest = Stage;

Ref<Object> MakeBox(const char* name, vec2 position, vec2 size, Ref<Object> parent = nullptr) {
  Ref<Object> object = MakeObject(name, parent);
  object->transform().SetPosition(position);
  object->Add<BoxCollider>().SetSize(size);
  return object;
}
Ref<Object> MakeGround() { return MakeBox("ground", {0, -1}, {100, 2}); }

// The hero's numbers: his jump must not depend on the device.
TEST_F(BodiesTest, AJumpIsAsHighAtEveryFrameRate) {
  MakeGround();
  for (int rate : {30, 60, 144}) {
    Ref<Object> hero = MakeBox("hero", {0, 0.5f}, {1, 1});
    Body& body = hero->Add<Body>();
    body.mass = 2;
    body.gravityScale = 4;
    body.fixedAngle = true;
    Frames(rate, 1.0f / rate);
    float ground = hero->transform().position().y, top = ground;
    body.AddForce({0, 1620});
    // This sets the upward speed to 0 after the push, so the rise of 3.2 comes about only if the
    // force outlasts the write.
    body.velocity = {1, 0};  // written in the same frame, as running does
    for (int i = 0; i < rate; ++i) {
      Frames(1, 1.0f / rate);
      top = std::max(top, hero->transform().position().y);
    }
    EXPECT_NEAR(top - ground, 3.2f, 0.1f) << rate << " frames a second";
    EXPECT_GT(hero->transform().position().x, 0.5f);
    EXPECT_NEAR(hero->transform().position().y, ground, 0.02f);
    // Otherwise the next rate's box would start inside this one.
    Destroy(hero);
  }
}

}  // namespace
