/*
 * Drops 3D crates into a pool and checks when they enter it, how they are borne up and when they
 * leave. The scene file sets up pool and crates; on Start the pool adds its methods to the events
 * of its own collider. Enter and Leave keep the list of bodies that Step pushes upwards in each
 * step.
 */
#include "engine/physics/body_3d.h"

#include "tests/engine/physics/world.h"

namespace {

// A pool that bears what is in it.
struct Pool : Component {
  std::vector<Ref<Body3D>> afloat;
  void Start() override {
    Ref<BoxCollider3D> box = object().Get<BoxCollider3D>();
    box->entered.Add(this, &Pool::Enter);
    box->left.Add(this, &Pool::Leave);
  }
  void Enter(BoxCollider3D& box) {
    // The point of the box nearest to one far below is its underside. Adding 0.0f turns a rounded
    // -0 into 0, which would otherwise show in the text.
    vec3 splash = box.ClosestPoint({0, -100, 0});
    Happens(box.object().name(), " in at ", std::round(splash.y) + 0.0f);
    afloat.push_back(box.object().Get<Body3D>());
  }
  void Leave(BoxCollider3D& box) {
    Happens(box.object().name(), " out");
    std::erase(afloat, box.object().Get<Body3D>());
  }
  void Step() override {
    for (const Ref<Body3D>& body : afloat) {
      // The push grows with the mass, so each crate gets 20 upwards against 9.81 of gravity and
      // comes out again.
      body->AddForce({0, 20 * body->mass, 0});
      body->AddTorque({0, 0, 1});
    }
  }
  BOOST_DESCRIBE_CLASS(Pool, (Component), (), (), ())
};
COMPONENTS(Pool);

using Body3DTest = Playground;

TEST_F(Body3DTest, CratesFallIntoWaterAndOutAgain) {
  // The pool's top is at -2 + 2 = 0 and it reaches from -2 to 2 in z, so the far crate at z = 5
  // falls past it unheard.
  Give("scenes/pool.json", R"({"objects": [
    {"name": "pool", "position": [0, -2], "Pool": {},
     "BoxCollider3D": {"size": [10, 4, 4], "trigger": true}},
    {"name": "crate", "position": [0, 3, 1], "Body3D": {"mass": 3}, "BoxCollider3D": {}},
    {"name": "far crate", "position": [0, 3, 5], "Body3D": {}, "BoxCollider3D": {}}]})");
  ASSERT_TRUE(Open("pool"));
  Ref<Object> crate = FindNamed("crate");
  Frames(35);
  EXPECT_EQ(Take(), "");
  // After n steps the fall is g / 2 * (n * 0.02) * ((n + 1) * 0.02), here 2.47. The underside is
  // then at 0.03, and one more step takes it below 0.
  EXPECT_NEAR(crate->transform().position().y, 3 - 0.5f * 9.81f * 0.7f * 0.72f, 0.01f);
  Frames(1);
  EXPECT_EQ(Take(), "crate in at 0\n");
  Frames(100);
  EXPECT_EQ(Take(), "crate out\n") << "it is borne up again";
  EXPECT_GT(crate->Get<Body3D>()->spin.z, 0);
  crate->transform().SetPosition(vec3(0, -2, 0));
  crate->Get<Body3D>()->velocity = vec3(0);
  Frames(1);
  Destroy(crate);
  Frames(1);
  // The underside is at -2.5 or a little lower, which rounds to -3. The destroyed crate still
  // raises its exit, with its name readable.
  EXPECT_EQ(Take(), "crate in at -3\ncrate out\n");
}

}  // namespace
