/*
 * Checks who hears of triggers, and that each enter is matched by exactly one exit. The components
 * write what they hear into a log that Take empties, and the comparisons cover the order of the
 * lines too. Events are raised while a step runs, so changes made between two frames count only by
 * their result. The last long test throws random changes at everything and lets each Doorman keep
 * the books.
 */
#include <map>
#include <random>

#include "engine/physics/hinge_joint.h"
#include "tests/engine/physics/world.h"

namespace {

using TriggersTest = Playground;

enum class Kind { None, Kinematic, Dynamic };

Ref<Object> Make(const char* name, bool trigger, Kind kind) {
  Ref<Object> object = trigger ? MakeTrigger(name, {0, 0}) : MakeBox(name, {0, 0});
  if (kind != Kind::None) object->Add<Body>().kinematic = kind == Kind::Kinematic;
  object->Add<Ear>();
  return object;
}

TEST_F(TriggersTest, EveryPairWithATriggerAndABodyMeets) {
  constexpr bool kTrigger = true, kSolid = false;
  struct {
    bool trigger_a;
    Kind a;
    bool trigger_b;
    Kind b;
    bool meet;
  } pairs[] = {
      {kTrigger, Kind::Dynamic, kSolid, Kind::None, true},
      {kTrigger, Kind::None, kSolid, Kind::Dynamic, true},
      {kTrigger, Kind::Kinematic, kSolid, Kind::None, true},
      {kTrigger, Kind::None, kSolid, Kind::Kinematic, true},
      {kTrigger, Kind::Kinematic, kTrigger, Kind::Kinematic, true},
      {kTrigger, Kind::None, kTrigger, Kind::Kinematic, true},
      {kTrigger, Kind::None, kTrigger, Kind::None, false},
      {kTrigger, Kind::None, kSolid, Kind::None, false},
      {kSolid, Kind::Kinematic, kSolid, Kind::Kinematic, false},
  };
  for (const auto& pair : pairs) {
    Ref<Object> a = Make("a", pair.trigger_a, pair.a), b = Make("b", pair.trigger_b, pair.b);
    Frames(1);
    EXPECT_EQ(Take(), pair.meet ? "a + b\nb + a\n" : "") << "row " << &pair - pairs;
    Destroy(a);
    Destroy(b);
    // Lets the exits of the destroyed pair happen and throws them away, so that the next row
    // starts with an empty log.
    Frames(1);
    Take();
  }
}

TEST_F(TriggersTest, AColliderIsHeardOnItsObjectAndItsBodys) {
  Ref<Object> hero = MakeBody("hero", {0, 0});
  hero->Get<Body>()->kinematic = true;
  hero->Add<Ear>();
  MakeTrigger("feet", {0, -0.5f}, {0.5f, 0.5f}, hero)->Add<Ear>();
  // The gas reaches from -0.75 to -0.65, below the hero's own box, which ends at -0.5. He can hear
  // of it only through his feet, and the gas hears of the feet alone.
  MakeTrigger("gas", {0, -0.7f}, {4, 0.1f})->Add<Ear>();
  Frames(3);
  EXPECT_EQ(Take(), "feet + gas\nhero + gas\ngas + feet\n") << "a body's own colliders never meet";
}

TEST_F(TriggersTest, WhatSleepsIsNoticedAndSleepsOn) {
  MakeBox("ground", {0, -1}, {20, 1});
  Ref<Object> letter = MakeBody("letter", {0, 0});
  Frames(100);
  ASSERT_TRUE(letter->Get<Body>()->asleep());
  Ref<Object> light = MakeTrigger("light", {5, 0});
  light->Add<Ear>();
  light->Add<StayEar>();
  Frames(1);
  light->transform().SetPosition(vec2(0, 0));
  // The first step brings the enter, the two after it a stay each.
  Frames(3);
  EXPECT_EQ(Take(), "light + letter\nlight = letter\nlight = letter\n");
  light->transform().SetPosition(vec2(5, 0));
  Frames(2);
  EXPECT_EQ(Take(), "light - letter\n");
  EXPECT_TRUE(letter->Get<Body>()->asleep());
}

TEST_F(TriggersTest, SwitchingCollidersRaisesOnlyWhatIsMeant) {
  Ref<Object> gas = MakeTrigger("gas", {0, 0}, {4, 4});
  gas->Add<Ear>();
  gas->Add<StayEar>();
  Ref<Object> letter = MakeBody("letter", {0, 0});
  Ref<Body> body = letter->Get<Body>();
  body->kinematic = true;
  auto solid = letter->Get<BoxCollider>(), zone = gas->Get<BoxCollider>();
  Frames(1);
  EXPECT_EQ(Take(), "gas + letter\n");
  // Off and on again before the step leaves the pair as it was: a stay each time, no exit and no
  // new enter.
  for (int i = 0; i < 3; ++i) {  // as letters do around their ground rays
    solid->SetEnabled(false);
    zone->SetEnabled(false);
    EXPECT_FALSE(Physics::Ray({0, 5}, {0, -1}, 9));
    solid->SetEnabled(true);
    zone->SetEnabled(true);
    Frames(1);
  }
  EXPECT_EQ(Take(), "gas = letter\ngas = letter\ngas = letter\n");

  // With the body's collider off the pair is kept but silent, without stays. It ends when the body
  // moves away, and a new one can't begin until the collider is on.
  solid->SetEnabled(false);
  Frames(2);
  EXPECT_EQ(Take(), "") << "a body whose collider is off is still inside";
  letter->transform().SetPosition(vec2(9, 0));
  Frames(1);
  EXPECT_EQ(Take(), "gas - letter\n");
  letter->transform().SetPosition(vec2(0, 0));
  Frames(1);
  EXPECT_EQ(Take(), "") << "and enters nothing";
  solid->SetEnabled(true);
  Frames(1);
  EXPECT_EQ(Take(), "gas + letter\n");

  zone->SetEnabled(false);
  Frames(1);
  EXPECT_EQ(Take(), "gas - letter\n") << "a trigger that is off lets go";
  EXPECT_TRUE(zone->bounds().Contains({1.9f, 1.9f})) << "and is still known to be there";
}

TEST_F(TriggersTest, AnotherKindOfBodyOrParentRaisesNothing) {
  MakeTrigger("gas", {0, 0}, {9, 9})->Add<Ear>();
  Ref<Object> letter = MakeBody("letter", {0, 0}), hero = MakeBody("hero", {1, 0});
  letter->Get<Body>()->gravityScale = hero->Get<Body>()->gravityScale = 0;
  Frames(1);
  EXPECT_EQ(Take(), "gas + letter\ngas + hero\n");
  letter->Get<Body>()->kinematic = true;
  // Each change gets its own step; done together they might cancel out, and a stray exit and enter
  // would go unseen.
  Frames(1);
  letter->Get<Body>()->kinematic = false;
  Frames(1);
  letter->SetParent(hero);
  Frames(1);
  Destroy(Ref<Component>(letter->Get<Body>()));  // the hero carries it: it joins his body
  Frames(2);
  EXPECT_EQ(letter->Get<Collider>()->body(), hero->Get<Body>());
  letter->SetParent(nullptr);
  letter->Add<Body>().gravityScale = 0;
  Frames(1);
  EXPECT_EQ(Take(), "");
}

// Reads of what left what a splash or a list of visitors needs.
struct Mourner : Component {
  void TriggerExit(Collider& other) override {
    // Runs after the other one was switched off or destroyed, so its tag, its body and the last
    // velocity have to last until the exits are told.
    Happens(object().name(), " misses ", other.object().tag(), " falling at ",
            std::round(other.body()->velocity.y));
  }
  BOOST_DESCRIBE_CLASS(Mourner, (Component), (), (), ())
};

TEST_F(TriggersTest, WhatVanishesIsReadableWhenItLeaves) {
  Ref<Object> water = MakeTrigger("water", {0, 0}, {9, 9});
  water->Add<Mourner>();
  Ref<Object> letter = MakeBody("letter", {0, 0});
  letter->SetTag("letter");
  letter->Add<Ear>();
  // Brings the letter to a known velocity inside the water and drops the lines of entering.
  auto fall = [&] {
    letter->Get<Body>()->velocity = {0, -5};
    letter->Get<Body>()->gravityScale = 0;
    Frames(1);
    Take();
  };
  fall();
  letter->SetActive(false);
  Frames(1);
  EXPECT_EQ(Take(), "water misses letter falling at -5\n");
  letter->SetActive(true);
  fall();
  Destroy(letter);
  // Destroy itself tells nothing; the exit comes with the next step. The letter's own Ear stays
  // silent, as what is gone no longer hears.
  EXPECT_EQ(Take(), "");
  Frames(1);
  EXPECT_EQ(Take(), "water misses letter falling at -5\n");

  letter = MakeBody("letter", {0, 0});
  letter->Add<Ear>();
  Frames(1);
  Take();
  Destroy(water);
  Frames(1);
  EXPECT_EQ(Take(), "letter - water\n");
}

// Acts once: what it does ends the later events of the same step.
struct OneShot : Component {
  void TriggerEnter(Collider& other) override {
    Happens("hit by ", other.object().name());
    Destroy(&object());
  }
  BOOST_DESCRIBE_CLASS(OneShot, (Component), (), (), ())
};

TEST_F(TriggersTest, WhatIsBeingDestroyedMeetsNobodyElse) {
  Ref<Object> hero = MakeBody("body", {0, 0});
  hero->Add<Ear>();
  // Two colliders of one body are inside the quotation, but it destroys itself on the first. A
  // second hit, by the feet, would mean that an event still reached it.
  MakeBox("feet", {0, -1}, {1, 1}, hero);
  MakeTrigger("quotation", {0, 0}, {9, 9})->Add<OneShot>();
  Frames(2);
  EXPECT_EQ(Take(), "body + quotation\nhit by body\nbody - quotation\n");
}

// Counts who is inside, as a list of visitors does.
struct Doorman : Component {
  static inline int visits = 0;
  // The colliders are only keys here. A missing key counts from 0, so an exit without an enter
  // gives -1 and fails. Erasing it lets a later collider at the same address start afresh.
  std::map<Collider*, int> inside;
  void TriggerEnter(Collider& other) override {
    ++visits;
    EXPECT_EQ(++inside[&other], 1);
  }
  void TriggerExit(Collider& other) override {
    EXPECT_EQ(--inside[&other], 0);
    inside.erase(&other);
  }
  BOOST_DESCRIBE_CLASS(Doorman, (Component), (), (), ())
};

// Everything that play does to letters, in no order at all.
TEST_F(TriggersTest, EveryEnterHasOneExitWhateverHappens) {
  // The seed is fixed, so that a failure comes back on the next run.
  std::mt19937 random(7);
  auto draw = [&random](int count) { return static_cast<int>(random() % count); };
  auto somewhere = [&] { return vec2(draw(100), draw(100)) * 0.1f - 5.0f; };
  std::vector<Ref<Doorman>> doormen;
  for (int i = 0; i < 4; ++i)
    doormen.push_back(MakeTrigger("zone", somewhere(), {4, 3})->Add<Doorman>());
  MakeBox("ground", {0, -6}, {20, 1});
  std::vector<Ref<Object>> letters(12);
  for (int i = 0; i < 4000; ++i) {
    int chosen = draw(letters.size());
    Ref<Object>& letter = letters[chosen];
    if (!letter) letter = MakeBody("letter", somewhere());
    Ref<BoxCollider> box = letter->Get<BoxCollider>();
    Ref<Body> body = letter->Get<Body>();
    switch (draw(15)) {
      case 0: Destroy(letter); break;
      case 1: letter->SetActive(!letter->active_self()); break;
      // A parent is taken only from lower places in the list, so no circle can arise. The first
      // letter gets none, because draw(0) would divide by zero.
      case 2: letter->SetParent(chosen ? letters[draw(chosen)] : nullptr); break;
      case 3: letter->SetParent(nullptr); break;
      case 4: box->SetEnabled(!box->enabled()); break;
      case 5: box->SetTrigger(!box->trigger); break;
      // The width runs from 0 to 1.9, and the scale below can be -1, 0 or 1, so flat and mirrored
      // boxes take part.
      case 6: box->SetSize(vec2(draw(20) * 0.1f, 1)); break;
      case 7: letter->transform().SetPosition(somewhere()); break;
      case 8: letter->transform().SetLocalScale(vec2(draw(3) - 1, 1)); break;
      case 9: letter->transform().SetAngle(draw(360)); break;
      case 10: letter->SetLayer(draw(3)); break;
      case 11: Physics::SetLayersMeet(draw(3), 0, draw(2)); break;
      case 12:
        // A letter may be without a body from here on, which is why the next case looks first.
        if (body) Destroy(Ref<Component>(body));
        else letter->Add<Body>();
        break;
      case 13:
        if (body) body->kinematic = !body->kinematic;
        break;
      case 14: {
        Ref<Object> other = letters[draw(letters.size())];
        if (auto hinge = letter->Get<HingeJoint>()) Destroy(Ref<Component>(hinge));
        else if (other) letter->Add<HingeJoint>().connected = other->Get<Body>();
        break;
      }
    }
    Physics::Ray(somewhere(), somewhere(), 5);
    // About two of three rounds pass without a step, so that several changes pile up before the
    // physics sees them.
    if (draw(3) == 0) Frames(1);
  }
  for (const Ref<Object>& letter : letters)
    if (letter) Destroy(letter);
  // The exits of the destroyed letters need this last step before the lists can be empty.
  Frames(1);
  for (const Ref<Doorman>& doorman : doormen) EXPECT_TRUE(doorman->inside.empty());
  // Guards the test itself: if hardly anything entered a zone, the checks in Doorman would prove
  // nothing.
  EXPECT_GT(Doorman::visits, 100);
  EXPECT_EQ(Log::errors(), 0);
}

COMPONENTS(Ear, StayEar, Mourner, OneShot, Doorman);

}  // namespace
