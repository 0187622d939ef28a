/*
 * Plays small controllers, written as text, on a puppet and checks what they move, which events
 * they send and which state they are in. Each test hands its controller to Perform, which writes
 * it and a scene to files and opens the scene; then the test runs frames of a chosen length, so
 * that the expected values can be worked out by hand. The puppet reports the calls it gets, and
 * Take gives them back as lines. Controllers that can't be used must fail at opening, with the
 * place of the fault.
 */
#include "engine/animation/animator.h"

#include "tests/playground.h"

namespace {

// Has fields for clips to move and methods for them to call.
struct Puppet : Component {
  float reach = 0.25f;
  bool armed = false;
  std::string mood = "calm";
  Color color;
  // Two methods share this name and the value in the event chooses: {"Tread": 7} comes here, a
  // bare "Tread" goes to the one that takes nothing.
  void Tread(int foot) { Happens("step ", foot); }
  void Tread() { Happens("step"); }
  void Say(std::string word, float loudness) { Happens(word, " at ", loudness); }
  Routine Arrive() {
    Happens("arrives");
    co_await NextFrame();
    Happens("stands");
  }
  void Hide() { object().SetActive(false); }
  void Changed() override { ++changes; }
  int changes = 0;
  BOOST_DESCRIBE_CLASS(Puppet, (Component),
                       (reach, armed, mood, color, (void(int))Tread, (void())Tread, Say, Arrive,
                        Hide),
                       (), ())
};
// Would wait for ever without its event.
struct Waiter : Component {
  // Methods that some clip has to call: a scene whose controller sends no such event is refused,
  // as the end of BrokenControllersAreRefused shows.
  static constexpr std::array kClipEvents{"Served"};
  void Served() {}
  BOOST_DESCRIBE_CLASS(Waiter, (Component), (Served), (), ())
};
COMPONENTS(Puppet, Waiter);

class AnimatorTest : public Playground {
 protected:
  // Opens a scene with one object whose animator has this controller.
  bool Perform(const std::string& controller, const std::string& more = "") {
    Give("animations/play.json", controller);
    // The text in more lands among the puppet's own entries, behind its children, so it must begin
    // with a comma.
    Give("scenes/room.json", R"({"objects": [{"name": "puppet", "position": [1, 2], "angle": 350,
      "Puppet": {}, "Animator": {"controller": "play"},
      "children": [{"name": "arm", "children": [{"name": "hand"}]}])" +
                                 more + "}]}");
    if (!Open("room")) return false;
    object = FindNamed("puppet");
    puppet = object->Get<Puppet>();
    animator = object->Get<Animator>();
    return true;
  }

  Ref<Object> object;
  Ref<Puppet> puppet;
  Ref<Animator> animator;
};

TEST_F(AnimatorTest, ClipsMovePropertiesAndGiveThemBack) {
  ASSERT_TRUE(Perform(R"({
    "parameters": {"on": false},
    "states": {
      "rest": {"to": {"move": "on"}},
      "move": {"curves": {
          "position.x": {"0": 1, "0.1": 3, "ease": "linear"},
          "arm/scale": {"0": 1, "0.1": 2, "ease": "linear"},
          "arm/hand/active": {"0": true, "0.04": false},
          "Puppet.reach": {"0": 0, "0.1": 1},
          "Puppet.armed": true,
          "Puppet.mood": {"0": "glad", "0.06": "wild"},
          "Puppet.color": {"0": "#000000", "0.1": "#ff0000", "ease": "linear"}},
        "to": {"rest": "!on"}}}})"));
  Frames(2);
  puppet->mood = "bored";  // nobody moves it yet, so it is free to change
  animator->SetBool("on", true);
  // The state begins within this frame and gets all of its 0.05 seconds, half of 0.1, so x is 1 +
  // 0.5 * (3 - 1) = 2. The hand's switch at 0.04 has passed, the mood's at 0.06 hasn't.
  Frames(1, 0.05f);
  EXPECT_FLOAT_EQ(object->transform().position().x, 2);
  EXPECT_EQ(object->transform().position().y, 2) << "another part of the position";
  EXPECT_EQ(object->Child("arm")->transform().local_scale(), vec3(1.5f, 1.5f, 1));
  EXPECT_FALSE(object->Child("arm/hand")->active());
  EXPECT_FLOAT_EQ(puppet->reach, 0.5f) << "half way through a smooth curve";
  EXPECT_TRUE(puppet->armed);
  EXPECT_EQ(puppet->mood, "glad");
  EXPECT_FLOAT_EQ(puppet->color.r, 0.5f);
  EXPECT_EQ(puppet->changes, 1) << "told once for all of its fields";
  Frames(2, 0.05f);
  EXPECT_EQ(puppet->reach, 1) << "exactly the last value";
  EXPECT_EQ(puppet->mood, "wild");
  int changes = puppet->changes;
  Frames(3);
  EXPECT_EQ(puppet->changes, changes) << "standing still is no change";
  // The state "rest" has no curves, so each property gets back what it had before "move" began:
  // the mood is "bored", as the test set it, and not "calm", as it was created.
  animator->SetBool("on", false);
  Frames(1);
  EXPECT_EQ(object->transform().position().x, 1);
  EXPECT_TRUE(object->Child("arm/hand")->active());
  EXPECT_EQ(puppet->reach, 0.25f);
  EXPECT_EQ(puppet->mood, "bored");
  EXPECT_EQ(puppet->color, Color());
}

TEST_F(AnimatorTest, AStateLeftAtItsEndHasSentEveryEvent) {
  ASSERT_TRUE(Perform(R"({
    "states": {
      "walk": {"events": {"0": "Tread", "0.05": {"Tread": 7}, "0.1": {"Say": ["here", 2], "Arrive": null}},
               "to": {"round": "end"}},
      "round": {"loop": true, "length": 0.1, "events": {"0": {"Tread": 0}, "0.05": {"Tread": 1}},
                "to": {"rest": "at 0.5"}},
      "rest": {}}})"));
  Frames(1, 0.09f);
  EXPECT_EQ(Take(), "step\nstep 7\n");
  // "walk" lasts until its last event, at 0.1, and 0.09 + 0.03 is 0.02 beyond that. The event is
  // still sent, then "round" begins with the 0.02 left over; time() counts in lengths, hence 0.02
  // / 0.1 = 0.2.
  Frames(1, 0.03f);
  EXPECT_EQ(Take(), "here at 2\narrives\nstep 0\n");
  EXPECT_EQ(animator->state(), "round");
  EXPECT_NEAR(animator->time(), 0.2f, 1e-4f) << "the rest of the frame belongs to the next state";
  // From 0.02 this frame would reach 0.12, past the loop's end, but "round" is left at half its
  // length, 0.05: its event there is sent, and no second "step 0". The waiting routine goes on
  // before the animator does, so "stands" is first.
  Frames(1, 0.1f);
  EXPECT_EQ(Take(), "stands\nstep 1\n");
  EXPECT_EQ(animator->state(), "rest");
}

TEST_F(AnimatorTest, TriggersLatchUntilAWayUsesThem) {
  ASSERT_TRUE(Perform(R"({
    "parameters": {"hit": "trigger", "dead": false, "armour": 2, "go": "trigger"},
    "any": {"dead": "dead", "hurt": "hit and armour < 2 or hit and go"},
    "states": {"rest": {"to": {"run": "go"}},
               "run": {"length": 1},
               "hurt": {"length": 0.1, "events": {"0": {"Say": ["ow", 1]}}},
               "dead": {"length": 1, "events": {"0": {"Say": ["ugh", 1]}}}}})"));
  // Armour is still 2 and "go" isn't set, so neither half of the condition for "hurt" holds, and
  // the trigger stays set. Names that are no parameters change nothing.
  animator->SetTrigger("hit");
  animator->SetTrigger("nonsense");
  animator->SetFloat("nonsense", 3);
  EXPECT_EQ(animator->GetInt("nonsense"), 0);
  Frames(2);
  EXPECT_EQ(animator->state(), "rest");
  animator->SetInt("armour", 1);
  Frames(2);
  EXPECT_EQ(animator->state(), "hurt");
  Frames(5);
  EXPECT_GT(animator->time(), 1) << "it runs on past its end";
  animator->SetTrigger("hit");
  Frames(2);
  EXPECT_EQ(Take(), "ow at 1\now at 1\n") << "a trigger begins a state anew";
  animator->SetTrigger("hit");
  animator->ResetTrigger("hit");
  animator->SetBool("dead", true);
  Frames(4);
  EXPECT_EQ(Take(), "ugh at 1\n") << "a lasting condition leads there once";
  // Four frames of 0.02 in a length of 1: had the state begun again in each frame, the time would
  // never get this far.
  EXPECT_NEAR(animator->time(), 0.08f, 1e-4f);
}

TEST_F(AnimatorTest, BlendsSendTheEventsOfTheHeavierClip) {
  ASSERT_TRUE(Perform(R"({
    "parameters": {"pace": 0.25},
    "clips": {
      "stand": {"loop": true, "length": 0.2, "curves": {"angle": 340}},
      "walk": {"loop": true, "length": 0.4, "curves": {"angle": 0, "Puppet.reach": 2}, "events": {"0.2": {"Tread": 1}}},
      "run": {"loop": true, "length": 0.2, "curves": {"angle": 20}, "events": {"0.1": {"Tread": 2}}}},
    "states": {"move": {"blend": "pace", "clips": {"1": "run", "0": "stand", "0.5": "walk"}}}})"));
  // 0.125 lies a quarter of the way from "stand" at 0 to "walk" at 0.5. The length is 0.75 * 0.2 +
  // 0.25 * 0.4 = 0.25, and the angle goes a quarter of the 20 degrees from 340 up to 360.
  animator->SetFloat("pace", 0.125f);
  Frames(1, 0.1f);
  EXPECT_FLOAT_EQ(animator->length(), 0.25f);
  EXPECT_FLOAT_EQ(object->transform().angle(), 345) << "the shorter way round";
  // "stand" doesn't move reach, so its share is the puppet's own 0.25: 0.25 + 0.25 * (2 - 0.25).
  EXPECT_FLOAT_EQ(puppet->reach, 0.25f + 0.25f * 1.75f) << "from its value before";
  Frames(1, 0.1f);
  EXPECT_EQ(Take(), "");
  // A fifth of the way from "walk" to "run": the length is 0.8 * 0.4 + 0.2 * 0.2 = 0.36, which
  // four frames of 0.09 go through once. So the step of "walk" comes once, and that of the lighter
  // "run" doesn't.
  animator->SetFloat("pace", 0.6f);
  Frames(4, 0.09f);
  EXPECT_EQ(Take(), "step 1\n");
  animator->SetFloat("pace", 7);
  Frames(2, 0.1f);
  EXPECT_EQ(Take(), "step 2\n");
  EXPECT_FLOAT_EQ(object->transform().angle(), 20);
}

TEST_F(AnimatorTest, LayersMixByWeightAndSendEventsWithout) {
  ASSERT_TRUE(Perform(R"({
    "parameters": {"wave": "trigger"},
    "states": {"rest": {"curves": {"position": [1, 0]}}},
    "layers": [{"weight": 0,
      "states": {"still": {"to": {"wave": "wave"}},
                 "wave": {"fade": 0.1, "length": 1, "curves": {"position.y": 8},
                          "events": {"0.02": "Tread"}}}}]})"));
  animator->SetTrigger("wave");
  Frames(1, 0.05f);
  EXPECT_EQ(Take(), "step\n");
  EXPECT_EQ(object->transform().position().y, 0);
  animator->SetWeight(1, 0.5f);
  // 0.06 of the 0.1 seconds of fading have passed, so y is 8 * 0.6 * 0.5 = 2.4.
  Frames(1, 0.01f);
  EXPECT_FLOAT_EQ(object->transform().position().y, 8 * 0.6f * 0.5f) << "fading in";
  Frames(1, 0.1f);
  EXPECT_FLOAT_EQ(object->transform().position().y, 4);
}

TEST_F(AnimatorTest, ReactivationBeginsAnewAndKeepsValues) {
  ASSERT_TRUE(Perform(R"({
    "parameters": {"lit": false, "heat": 0, "leave": "trigger"},
    "states": {"enter": {"curves": {"position.x": {"0": 5, "0.1": 6}}, "to": {"out": "leave"}},
               "out": {"curves": {"position.x": 9}}}})"));
  Frames(10);
  EXPECT_EQ(object->transform().position().x, 6);
  animator->SetTrigger("leave");
  animator->SetEnabled(false);
  animator->SetBool("lit", true);
  Frames(2);
  EXPECT_EQ(object->transform().position().x, 6) << "frozen";
  animator->SetEnabled(true);
  Frames(1);
  EXPECT_EQ(animator->state(), "out") << "told before it was disabled";
  object->SetActive(false);
  // Unlike a disabled animator, one whose object was inactive begins again at its first state and
  // forgets this trigger, while "lit" and "heat" keep their values.
  animator->SetTrigger("leave");
  animator->SetFloat("heat", 0.5f);
  Frames(1);
  object->SetActive(true);
  EXPECT_EQ(object->transform().position().x, 5) << "nobody sees the old pose";
  Frames(2);
  EXPECT_EQ(animator->state(), "enter");
  EXPECT_TRUE(animator->GetBool("lit"));
  EXPECT_EQ(animator->GetFloat("heat"), 0.5f);
}

TEST_F(AnimatorTest, CodePlaysHoldsAndMovesOnByHand) {
  ASSERT_TRUE(Perform(R"({
    "states": {"a": {"length": 2, "events": {"0.5": "Tread"}},
               "b": {"speed": 2, "curves": {"Puppet.reach": {"0": 0, "4": 4, "ease": "linear"}}}}})"));
  // Takes effect when the animator next moves on, even at speed 0. The 0.75 counts in lengths:
  // 0.75 of 4 seconds puts reach at 3.
  animator->Play("b", 0.75f);
  animator->speed = 0;
  EXPECT_EQ(animator->state(), "a") << "until it moves on";
  Frames(5);
  EXPECT_EQ(animator->state(), "b");
  EXPECT_EQ(animator->time(), 0.75f);
  EXPECT_EQ(animator->length(), 4);
  EXPECT_EQ(puppet->reach, 3);
  animator->speed = 0.5f;
  Frames(1, 0.1f);
  EXPECT_FLOAT_EQ(puppet->reach, 3.1f);
  Time::SetScale(0);
  animator->speed = 1;
  animator->Play("a");
  Frames(3);
  EXPECT_EQ(animator->state(), "b") << "time stands still";
  // Moves on by a second whatever the time scale: "a" begins and gets to 1 of its 2 seconds, past
  // the event at 0.5.
  animator->Advance(1);
  EXPECT_EQ(Take(), "step\n");
  EXPECT_EQ(animator->time(), 0.5f);
  animator->realTime = true;
  Frames(1, 0.1f);
  EXPECT_FLOAT_EQ(animator->time(), 0.55f);
}

// What an event does to its own animator or to others never breaks the rest of the frame.
TEST_F(AnimatorTest, EventsMayEndTheirOwnObject) {
  ASSERT_TRUE(Perform(
      R"({"states": {"a": {"length": 1, "events": {"0.01": {"Hide": null, "Tread": 1}}}}})"));
  // The first frame passes 0.01, where Hide switches the object off; the other call of the same
  // event is still made.
  Frames(3);
  EXPECT_EQ(Take(), "step 1\n");
  object->SetActive(true);
  Frames(1, 0.005f);
  Destroy(object);
  Frames(2);
  EXPECT_EQ(Take(), "");
}

TEST_F(AnimatorTest, BrokenControllersAreRefused) {
  struct Case {
    const char* controller;
    const char* fault;
  };
  // With "frames" the times count in frames, so a fade of 0.3 is less than one. The loop whose
  // only event is at 0 has no later time to take a length from.
  const Case cases[] = {
      {R"({"states": {"a": {"events": {"0.5": "Stumble"}}}})",
       "states.a.events.0.5: no component here has a method Stumble that takes these values"},
      {R"({"states": {"a": {"events": {"0.5": {"Tread": "left"}}}}})",
       "states.a.events.0.5.Tread: no component here has a method Tread that takes these values"},
      {R"({"states": {"a": {"curves": {"leg/angle": 3}}}})",
       "states.a.curves.leg/angle: there is no such thing to move"},
      {R"({"states": {"a": {"curves": {"arm/Waiter.enabled": true}}}})",
       "there is no such thing to move"},
      {R"({"states": {"a": {"curves": {"Puppet.hope": 3}}}})", "Puppet has no field \"hope\""},
      {R"({"states": {"a": {"curves": {"position": {"0": [1, 2], "1": 3}}}}})",
       "states.a.curves.position.1: expected a list of numbers, found 3"},
      {R"({"states": {"a": {"to": {"b": "end"}}}})", "states.a.to.b: is no state here"},
      {R"({"states": {"a": {"to": "b"}}})", "states.a.to: expected an object, found \"b\""},
      {R"({"states": {"a": {"to": {"a": "lit"}}}})", "there is no parameter \"lit\""},
      {R"({"parameters": {"x": 1}, "states": {"a": {"to": {"a": "x > y"}}}})",
       "expected a number to compare with, found \"x > y\""},
      {R"({"states": {"a": {"loop": true, "events": {"0": "Tread"}}}})", "a loop needs a length"},
      {R"({"frames": 30, "states": {"a": {"fade": 0.3}}})", "a.fade: is less than a frame"},
      {R"({"parameters": {"end": 1}, "states": {"a": {}}})", "parameters.end: is no name"},
      {R"({"parameters": {"x": 1}, "states": {"a": {"blend": "x"}}})", "no \"clips\" to blend"},
      {R"({"states": {"a": {"clip": "sway"}}})", "states.a.clip: there is no such clip"},
      {R"({"states": {"a": {"curve": {}}}})", "states.a.curve: isn't known here"},
      {R"({"states": {}})", "expected states by their names"},
  };
  for (const Case& broken : cases) {
    faults.clear();
    EXPECT_FALSE(Perform(broken.controller)) << broken.controller;
    ASSERT_FALSE(faults.empty());
    EXPECT_NE(faults[0].find(broken.fault), std::string::npos) << faults[0];
    EXPECT_NE(faults[0].find("animations/play.json"), std::string::npos) << faults[0];
    // All cases use the same file name, so the controller read before is let go, lest the next
    // case get it instead of its own.
    Resources::UnloadUnused();
  }
  faults.clear();
  EXPECT_FALSE(Perform(R"({"states": {"a": {}}})", R"(, "Waiter": {})"));
  EXPECT_EQ(faults, std::vector<std::string>{
                        "scenes/room.json: puppet: animations/play.json: Waiter waits for Served, "
                        "but no clip sends it"});
}

}  // namespace
