/*
 * Checks when two solid colliders begin and end to touch, and what must not raise those events: a
 * collider switched off and on between steps, a new size, another kind of body. Ear and Feet write
 * a line for each event they hear, and Take returns the lines since the last call, so each
 * comparison also proves that nothing else happened. The layer test decides by pairs of layers who
 * meets at all.
 */
#include "tests/engine/physics/world.h"

namespace {

using ContactsTest = Playground;

// Lands, and tells where its feet touched first and last.
struct Feet : Component {
  void Tell(const char* what, const Contact& contact) {
    // Starts beyond any real point, so the first one replaces both. A contact without points would
    // show up as these huge numbers in the text.
    float left = 1e9f, right = -1e9f;
    for (vec2 point : contact.points) {
      left = std::min(left, point.x);
      right = std::max(right, point.x);
      // The ground's top is at 0 in the test that uses this, so the points have to lie there.
      EXPECT_NEAR(point.y, 0, 0.1f);
    }
    Happens(what, contact.other.object().name(), " from ", std::round(left * 10) / 10, " to ",
            std::round(right * 10) / 10);
  }
  void ContactBegin(const Contact& contact) override { Tell("on ", contact); }
  void ContactEnd(const Contact& contact) override { Tell("off ", contact); }
  BOOST_DESCRIBE_CLASS(Feet, (Component), (), (), ())
};

TEST_F(ContactsTest, BeginAndEndCarryTheirPoints) {
  MakeBox("ground", {0, -1}, {10, 2})->Add<Ear>();
  Ref<Object> hero = MakeBody("hero", {0, 0.6f});
  hero->Add<Feet>();
  hero->Get<Body>()->fixedAngle = true;
  Frames(20);
  EXPECT_EQ(Take(), "ground touches hero\non ground from -0.5 to 0.5\n");
  // A shift along the ground is no new contact, but the points must follow: the end is told with 2
  // - 0.5 and 2 + 0.5, not with the place of the landing.
  hero->transform().SetPosition(vec2(2, 0.5f));
  Frames(5);
  hero->Get<Body>()->velocity = {0, 5};
  Frames(5);
  EXPECT_EQ(Take(), "ground leaves hero\noff ground from 1.5 to 2.5\n");
}

TEST_F(ContactsTest, SurviveCollidersThatAreOffForAWhile) {
  MakeBox("ground", {0, -1}, {10, 2});
  Ref<Object> letter = MakeBody("letter", {0, 0.5f});
  letter->Add<Ear>();
  auto box = letter->Get<BoxCollider>();
  auto switch_around_rays = [&](int frames) {
    for (int i = 0; i < frames; ++i) {
      box->SetEnabled(false);
      // The letter reaches up to 1 and would stop this ray if its collider were still on.
      EXPECT_EQ(Physics::Ray({0, 2}, {0, -1}, 9).collider->object().name(), "ground");
      box->SetEnabled(true);
      Frames(1);
    }
  };
  switch_around_rays(100);
  EXPECT_TRUE(letter->Get<Body>()->asleep());
  EXPECT_NEAR(letter->transform().position().y, 0.5f, 0.02f);
  // A new size may rebuild the shape but must not tell a second touch.
  box->SetSize({1.2f, 1});
  switch_around_rays(2);
  EXPECT_EQ(Take(), "letter touches ground\n");
  box->SetEnabled(false);
  // In 20 steps it falls by 0.82, from 0.5 to about -0.3.
  Frames(20);
  EXPECT_EQ(Take(), "letter leaves ground\n");
  EXPECT_LT(letter->transform().position().y, 0) << "it falls through";
}

TEST_F(ContactsTest, SurviveAnotherKindOfBodyBelow) {
  MakeBox("ground", {0, -1}, {10, 2});
  Ref<Body> letter = MakeBody("letter", {0, 0.5f})->Get<Body>();
  Ref<Object> hero = MakeBody("hero", {0, 1.5f});
  hero->Add<Ear>();
  for (bool kinematic : {false, true, false}) {
    letter->kinematic = kinematic;
    Frames(10);
    // Two boxes stacked edge to edge would put him at 1.5; the lowest value allowed here is 1.51.
    EXPECT_NEAR(hero->transform().position().y, 1.53f, 0.02f) << "he doesn't sink in";
  }
  EXPECT_EQ(Take(), "hero touches letter\n");
}

TEST_F(ContactsTest, LayersMeetAsTheProjectSaysUntilAPairIsSwitched) {
  // A layer's number is its place in this list: main 0, hero 1, ghost 2.
  Give("project.json", R"({"layers": ["main", "hero", "ghost"], "apart": [["ghost", "hero"]]})");
  Project::Open();
  Physics::Open();
  MakeBox("ground", {0, -1}, {10, 2})->SetLayer(2);
  Ref<Object> hero = MakeBody("hero", {0, 0.5f});
  hero->SetLayer(1);
  MakeTrigger("zone", {0, 0}, {9, 9})->SetLayer(2);
  hero->Add<Ear>();
  Frames(10);
  // Hero and ghost are apart, so he falls 0.22 in 10 steps, into the ground and unheard by the
  // zone.
  EXPECT_LT(hero->transform().position().y, 0.4f);
  EXPECT_EQ(Take(), "");
  hero->transform().SetPosition(vec2(0, 0.5f));
  hero->Get<Body>()->velocity = vec2(0);
  Physics::SetLayersMeet(1, 2, true);
  Frames(100);
  EXPECT_NEAR(hero->transform().position().y, 0.5f, 0.02f);
  EXPECT_EQ(Take(), "hero + zone\nhero touches ground\n");
  Physics::SetLayersMeet(1, 2, false);
  Frames(10);
  EXPECT_LT(hero->transform().position().y, 0.4f) << "also of what rests already";
  // Layer 0 does meet ghost. The first two lines expected below come from the switch before, whose
  // events haven't been taken yet.
  hero->SetLayer(0);
  Frames(1);
  EXPECT_EQ(Take(), "hero - zone\nhero leaves ground\nhero + zone\nhero touches ground\n");
}

COMPONENTS(Feet);

}  // namespace
