/*
 * Checks when components are called, how routines and delayed calls run and end, and what happens
 * to objects that appear or disappear in the middle of it. The small components write a note at
 * each call of interest; a test builds objects from them, runs frames of 0.02 s and compares the
 * notes, which Take hands over and clears. Errors inside a component end up in a list of faults
 * instead. The order of the notes is the real subject, so a change to the order of calls in the
 * engine shows up here.
 */
#include "engine/object/event.h"
#include "engine/resources/template.h"
#include "tests/playground.h"

namespace {

// Tells every call that it gets.
struct Teller : Component {
  std::string name;
  void Create() override { Happens(name, " create"); }
  void Enabled() override { Happens(name, " enabled"); }
  void Start() override { Happens(name, " start"); }
  void Step() override { Happens(name, " step"); }
  void Frame() override { Happens(name, " frame"); }
  void Late() override { Happens(name, " late"); }
  void Disabled() override { Happens(name, " disabled"); }
  void Destroyed() override { Happens(name, " destroyed"); }
  // The name is listed as a member so that a scene or template file can fill it in.
  BOOST_DESCRIBE_CLASS(Teller, (Component), (name), (), ())
};
struct EarlyTeller : Teller {
  // Comes before the others in all calls but Late, where it comes after them.
  static constexpr int kOrder = -1, kLateOrder = 1;
  BOOST_DESCRIBE_CLASS(EarlyTeller, (Teller), (), (), ())
};

// Makes another one at every stage of its life, and ends itself in its first frame.
struct Maker : Component {
  // The name is given only after Add has returned. By then Create and Enabled have been called, so
  // their notes begin with an empty name.
  void Make(const char* name) { MakeObject(name)->Add<Teller>().name = name; }
  void Start() override { Make("made in start"); }
  void Frame() override {
    Make("made in frame");
    // Run carries the routine to its first wait at once, so "waits" is told before the object is
    // destroyed.
    Run(Waits());
    Destroy(&object());
  }
  Routine Waits() {
    Happens("waits");
    co_await EndOfFrame();
    Happens("never: it is gone before the end of the frame");
  }
  BOOST_DESCRIBE_CLASS(Maker, (Component), (), (), ())
};

// Lacks what the call needs after which its object is named.
struct Lost : Component {
  // Nothing ever sets this. It is described so that the fault can call it by its name.
  Ref<Object> needed;
  void Create() override { Need("Create"); }
  void Start() override { Need("Start"); }
  void Frame() override { Happens("never: it couldn't begin"); }
  void Need(const char* call) const {
    // Using an empty Ref ends the running call and is reported as a fault.
    if (object().name() == call) needed->name();
  }
  BOOST_DESCRIBE_CLASS(Lost, (Component), (needed), (), ())
};

struct Sleeper : Component {
  // The name is passed by value because the routine outlives the call that starts it. A reference
  // could point to a string that is gone after the first wait.
  Routine Sleep(std::string name, float seconds) {
    Happens(name, " begins");
    co_await Seconds(seconds);
    Happens(name, " after ", seconds, " s");
    co_await NextFrame();
    Happens(name, " next frame");
    co_await PhysicsStep();
    Happens(name, " step");
    co_await EndOfFrame();
    Happens(name, " end of frame");
    co_await RealSeconds(0.03);
    Happens(name, " real time");
  }
  Routine Switch() {
    co_await NextFrame();
    // Ends the routine, but only at its next wait: the line after this one still runs.
    object().SetActive(false);
    Happens("finishes its stretch");
    co_await NextFrame();
    Happens("never");
  }
  Routine WaitFor(Ref<Object> other) {
    auto gone = [other] { return !other; };
    co_await Until(gone);
    Happens("noticed");
    // The object is gone by now, so this ends the routine with a fault.
    other->name();
    Happens("never");
  }
  Routine LeaveWhileAsked() {
    // Too long to be stored inside the string object, so its text lives in memory of its own. That
    // would be lost if the routine were cleaned up while its condition still runs.
    std::string last = "the last word of a routine that is asked";
    auto leave = [this, last, asked = 0]() mutable {
      // The first answer is no, so that the routine is really waiting when a later test of the
      // condition ends it.
      if (++asked < 2) return false;
      object().SetActive(false);
      Happens(last);
      return true;
    };
    co_await Until(leave);
    Happens("never");
  }
  BOOST_DESCRIBE_CLASS(Sleeper, (Component), (), (), ())
};

struct Answerer : Component {
  bool on = false;
  void Solid() { Happens("solid"); }
  void Solid(bool really) { Happens("solid ", really); }
  void Weigh(float mass, int count) { Happens("weighs ", mass, " x ", count); }
  Routine Later(std::string word) {
    co_await NextFrame();
    Happens("later ", word);
  }
  // Solid has two overloads, so each is listed with its signature; the plain name would be
  // ambiguous.
  BOOST_DESCRIBE_CLASS(Answerer, (Component), (on, (void())Solid, (void(bool))Solid, Weigh, Later),
                       (), ())
};
struct LoudAnswerer : Answerer {
  void Shout() { Happens("shout"); }
  // Lists only what it adds. The inherited methods have to be found through the base.
  BOOST_DESCRIBE_CLASS(LoudAnswerer, (Answerer), (Shout), (), ())
};

// Ends another one's part in the frame, then loads something.
struct Loader : Component {
  Ref<Object> other;
  void Frame() override {
    // Takes somebody out of the list of those to be called while the engine is going through it.
    if (other) other->SetActive(false);
    Load<Template>("crate");
  }
  BOOST_DESCRIBE_CLASS(Loader, (Component), (), (), ())
};

// Rings once more while it rings, and has somebody leave in between.
struct Gong : Component {
  Event<> rings;
  int rounds = 0;
  void Leave() { Happens("leaves"); }
  void Again() {
    // The second round stops here, otherwise the event would raise itself without end.
    if (++rounds > 1) return;
    // Removes a listener that has already been called in this round and stands before the current
    // one, so the others move up while the event is being raised.
    rings.Remove(this, &Gong::Leave);
    rings();
  }
  void Listen() { Happens("listens"); }
  void ListenToo() { Happens("listens too"); }
  BOOST_DESCRIBE_CLASS(Gong, (Component), (), (), ())
};

// Leaves something behind.
struct Leaver : Component {
  void Destroyed() override { MakeObject("remains")->Add<Teller>().name = "remains"; }
  BOOST_DESCRIBE_CLASS(Leaver, (Component), (), (), ())
};

// Lets its children go with its last call but one, or with its last.
struct Footing : Component {
  bool to_the_last = false;
  // Reparenting takes the child out of the list, so the next one becomes child 0. The loop ends
  // when there is none and the Ref is empty.
  void LetGo() {
    while (Ref<Object> child = object().Child(0)) child->SetParent(nullptr);
  }
  void Disabled() override {
    if (!to_the_last) LetGo();
  }
  // After a release in Disabled there is nothing left to do here.
  void Destroyed() override { LetGo(); }
  BOOST_DESCRIBE_CLASS(Footing, (Component), (), (), ())
};

// Its description line skips its base.
struct Forgetful : Teller {
  BOOST_DESCRIBE_CLASS(Forgetful, (Component), (), (), ())
};

// Forgetful is not in this list. Its description line is wrong on purpose, and its own test
// registers it.
COMPONENTS(Footing, Leaver, Teller, EarlyTeller, Maker, Sleeper, Answerer, LoudAnswerer, Loader,
           Gong, Lost);

using PlayTest = Playground;

TEST_F(PlayTest, CallsComeInTheOrderOfTheFrame) {
  Give("scenes/room.json", R"({"objects": [
    {"name": "a", "Teller": {"name": "a"}, "children": [{"name": "b", "Teller": {"name": "b"}}]},
    {"name": "c", "EarlyTeller": {"name": "early"}},
    {"name": "d", "active": false, "Teller": {"name": "d"}}]})");
  ASSERT_TRUE(Open("room"));
  // The order value outranks the place in the scene, so "early" comes before a and b. A parent
  // comes before its children, and the inactive d isn't told anything, not even its creation.
  // Start waits for the first frame.
  EXPECT_EQ(Take(),
            "early create\na create\nb create\n"
            "early enabled\na enabled\nb enabled\n");
  Frames(1);
  EXPECT_EQ(Take(),
            "early start\na start\nb start\n"
            "early step\na step\nb step\n"
            "early frame\na frame\nb frame\n"
            "a late\nb late\nearly late\n");
  FindNamed("a")->SetActive(false);
  // Switching off an object tells its children as well, and at once.
  EXPECT_EQ(Take(), "a disabled\nb disabled\n");
  Destroy(FindNamed("c"));
  EXPECT_FALSE(FindNamed("c")) << "searches skip what is being destroyed";
  Frames(1);
  // Destruction is told during the next frame, unlike switching off. Nothing comes from a and b,
  // which are inactive.
  EXPECT_EQ(Take(), "early disabled\nearly destroyed\n");
}

TEST_F(PlayTest, WhatIsMadeInAFrameStartsBeforeItEnds) {
  MakeObject("maker")->Add<Maker>();
  Frames(1);
  // What is made during Start joins the same frame from Start on. What is made during Frame still
  // starts and gets its Late, but has missed this frame's Step and Frame.
  EXPECT_EQ(Take(),
            " create\n enabled\nmade in start start\n"
            "made in start step\n"
            " create\n enabled\n"
            "waits\n"
            "made in start frame\n"
            "made in frame start\n"
            "made in start late\nmade in frame late\n");
}

TEST_F(PlayTest, WhoeverCannotBeginIsMissed) {
  for (const std::string call : {"Create", "Start"}) {
    Ref<Object> object = MakeObject(call);
    Ref<Lost> lost = object->Add<Lost>();
    Play::StartPending();
    // The failed component is no longer found on its object at once; the Ref to it is only
    // expected to be empty after further frames.
    EXPECT_FALSE(object->Get<Lost>()) << call;
    Frames(2);
    EXPECT_FALSE(lost) << call;
    EXPECT_EQ(faults.back(), call + " has to do without its Lost");
  }
  EXPECT_EQ(Take(), "");
}

TEST_F(PlayTest, WhatSomebodyLacksIsToldWithItsFile) {
  Give("templates/lost.json", R"({"name": "Start", "Lost": {}})");
  // The first object is the plain template and the second changes its Lost in the scene. The third
  // changes only the position, and lies below a shelf.
  Give("scenes/room.json", R"({"objects": [
    "lost", {"template": "lost", "Lost": {}},
    {"name": "shelf", "children": [{"template": "lost", "position": [1, 0]}]}]})");
  ASSERT_TRUE(Open("room"));
  Frames(1);
  // The notes about the component that is missed are checked in the test before.
  std::erase_if(faults, [](const std::string& line) { return line.ends_with("without its Lost"); });
  const std::string lacks = "Start: Lost.Start ended: used a missing Object, its \"needed\"";
  // The file blamed is the one that last had a say about the component: the scene where it lists
  // Lost itself, the template otherwise. A child is named with its path.
  EXPECT_EQ(faults,
            (std::vector<std::string>{"templates/lost.json: " + lacks, "scenes/room.json: " + lacks,
                                      "templates/lost.json: shelf/" + lacks}));
}

TEST_F(PlayTest, WaitsEndInTheirPhases) {
  auto& sleeper = MakeObject("sleeper")->Add<Sleeper>();
  sleeper.Run(sleeper.Sleep("a", 0));
  sleeper.Run(sleeper.Sleep("b", 0));
  EXPECT_EQ(Take(), "a begins\nb begins\n");
  Frames(1);
  // Even a wait of 0 s lasts until a frame comes.
  EXPECT_EQ(Take(), "a after 0 s\nb after 0 s\n");
  Frames(1);
  EXPECT_EQ(Take(), "a next frame\nb next frame\n");
  Time::SetScale(0);
  Frames(2);
  EXPECT_EQ(Take(), "") << "no physics step while time stands still";
  Time::SetScale(1);
  Frames(1);
  // The step and the end of the frame belong to the same frame, and all routines pass one phase
  // before any reaches the next.
  EXPECT_EQ(Take(), "a step\nb step\na end of frame\nb end of frame\n");
  Time::SetScale(0);
  // Two frames are 0.04 s, enough for the 0.03 s of real time although the game's time stands
  // still.
  Frames(2);
  EXPECT_EQ(Take(), "a real time\nb real time\n");
}

TEST_F(PlayTest, RoutinesEndWithTheirObjects) {
  Ref<Object> object = MakeObject("sleeper"), other = MakeObject("other");
  auto& sleeper = object->Add<Sleeper>();
  Running running = sleeper.Run(sleeper.Switch());
  Frames(3);
  EXPECT_EQ(Take(), "finishes its stretch\n");
  EXPECT_FALSE(running);
  // Switching the object on again doesn't bring the ended routine back.
  object->SetActive(true);
  sleeper.SetEnabled(false);
  running = sleeper.Run(sleeper.WaitFor(other));
  Destroy(other);
  Frames(3);
  EXPECT_EQ(Take(), "noticed\n") << "a disabled component's routines go on";
  EXPECT_EQ(faults,
            std::vector<std::string>{"sleeper: Sleeper.routine ended: used a missing Object"});
}

TEST_F(PlayTest, ARoutineCanEndWhileItsConditionIsTested) {
  auto& sleeper = MakeObject("sleeper")->Add<Sleeper>();
  Running running = sleeper.Run(sleeper.LeaveWhileAsked());
  // Two frames are enough for the condition to be asked twice.
  Frames(2);
  EXPECT_EQ(Take(), "the last word of a routine that is asked\n");
  EXPECT_FALSE(running);
}

TEST_F(PlayTest, NobodyMissesAFrameInWhichATemplateIsLoaded) {
  Give("templates/crate.json", R"({"name": "crate", "Teller": {}})");
  Ref<Object> first = MakeObject("first");
  first->Add<Teller>().name = "first";
  auto& loader = MakeObject("loader")->Add<Loader>();
  MakeObject("last")->Add<Teller>().name = "last";
  Play::StartPending();
  // Throws away the notes of creation and start.
  Take();
  loader.other = first;
  Play::Frame();
  // The first one leaves the list after its turn, yet the last one isn't skipped. The template's
  // own Teller stays silent.
  EXPECT_EQ(Take(), "first frame\nfirst disabled\nlast frame\n");
}

TEST_F(PlayTest, NothingOfASceneIsLeftInTheNext) {
  Give("scenes/room.json", R"({"objects": [{"name": "leaver", "Leaver": {}}]})");
  Give("scenes/next.json", R"({"objects": []})");
  ASSERT_TRUE(Open("room"));
  ASSERT_TRUE(Open("next"));
  // The object made while the first scene was being destroyed has to be gone too.
  EXPECT_EQ(Play::roots().size(), 0);
}

TEST_F(PlayTest, AnEventCanBeRaisedByItsListeners) {
  auto& gong = MakeObject("gong")->Add<Gong>();
  gong.rings.Add(&gong, &Gong::Leave);
  gong.rings.Add(&gong, &Gong::Again);
  gong.rings.Add(&gong, &Gong::Listen);
  gong.rings.Add(&gong, &Gong::ListenToo);
  gong.rings();
  // The first three notes are Leave and the inner round, in which Again returns at once. Then the
  // outer round goes on with the two that follow.
  EXPECT_EQ(Take(), "leaves\nlistens\nlistens too\nlistens\nlistens too\n");
}

TEST_F(PlayTest, WhoIsLetGoByTheDyingPlaysOn) {
  for (bool to_the_last : {false, true}) {
    Ref<Object> ground = MakeObject("ground"), rider = MakeObject("rider", ground);
    ground->Add<Footing>().to_the_last = to_the_last;
    rider->Add<Teller>().name = "rider";
    Frames(1);
    Destroy(ground);
    Frames(1);
    ASSERT_TRUE(rider && rider->active());
    // Whatever the letting go itself has told doesn't matter here, only the whole frame that comes
    // next.
    Take();
    Frames(1);
    EXPECT_EQ(Take(), "rider step\nrider frame\nrider late\n");
    // A rider left over would add its notes to those of the second round.
    Destroy(rider);
    Frames(1);
    Take();
  }
}

TEST_F(PlayTest, ADescriptionLineHasToNameTheBase) {
  describe::Registration<Forgetful> now;
  // Compares the described bases with the real ones.
  Type::CheckBases();
  ASSERT_EQ(faults.size(), 1u);
  EXPECT_EQ(faults[0], "the description line of Forgetful names Component, but its base is Teller");
}

TEST_F(PlayTest, MessagesFindTheOverloadThatFits) {
  Ref<Object> object = MakeObject("answerer");
  object->Add<LoudAnswerer>();
  object->Send("Solid");
  object->Send("Solid", true);
  object->Send("Weigh", 2, 3);  // a whole number serves as a float
  object->Send("Shout");
  // Answered by a routine, whose note comes one frame later.
  object->Send("Later", std::string("word"));
  EXPECT_EQ(Take(), "solid\nsolid true\nweighs 2 x 3\nshout\n");
  Frames(1);
  EXPECT_EQ(Take(), "later word\n");
  // A fraction isn't turned into a bool, so no overload fits: Send returns false and a fault is
  // noted.
  EXPECT_FALSE(object->Send("Solid", 1.5f));
  EXPECT_EQ(faults, std::vector<std::string>{"answerer: nobody answers Solid"});
}

TEST_F(PlayTest, DelayedCallsRepeatAndCanBeCancelled) {
  auto& answerer = MakeObject("answerer")->Add<Answerer>();
  answerer.CallEvery(0.04f, 0.02f, &Answerer::Solid);
  answerer.CallIn(0.02f, &Answerer::Solid);
  Frames(4);
  // The single call comes in frame 1, the repeated one at 0.04, 0.06 and 0.08 s, which makes four
  // in all.
  EXPECT_EQ(Take(), "solid\nsolid\nsolid\nsolid\n");
  answerer.CancelCalls(&Answerer::Solid);
  Frames(4);
  EXPECT_EQ(Take(), "");
}

}  // namespace
