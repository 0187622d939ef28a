/*
 * Pins down when delayed calls happen and what cancels them. A test hands routines to a Bell with
 * Run, lets time go by with Frames, and then compares what Take returns with the lines that
 * Happens should have noted. Take also empties that record, so a check sees just what came since
 * the one before.
 */
#include "game/foundation/wait.h"

#include "tests/playground.h"

namespace {

namespace Wait = myClasses::Wait;

struct Bell : Component {
  bool telling = false;
  void Ring() { Happens("ring"); }
  void Frame() override {
    if (telling) Happens("frame");
  }
  void Late() override {
    if (telling) Happens("late");
  }
  // Ring has to be listed here, since tests also have it called by its name as a string.
  BOOST_DESCRIBE_CLASS(Bell, (Component), (Ring), (), ())
};
COMPONENTS(Bell);

auto Says(const char* line) {
  return [line] { Happens(line); };
}

struct WaitTest : Playground {
  Ref<Object> tower = MakeObject("tower");
  Bell& bell = tower->Add<Bell>();
};

TEST_F(WaitTest, CallsComeInTheirPhases) {
  bell.telling = true;
  List<std::string> words{"up"};
  auto none_left = [](const List<std::string>& list) { return list.empty(); };
  bell.Run(Wait::CallMethodAtEndFrame("Ring", tower));
  bell.Run(Wait::CallMethod(0, Says("no seconds")));
  bell.Run(Wait::CallMethodAtNextFixedUpdate(Says("step")));
  // The list is watched, not copied: clearing words later is what sets this off.
  bell.Run(Wait::UntilCondition(words, none_left, Says("no words")));
  bell.Run(Wait::UntilCondition(
      1, [](int number) { return number == 1; }, Says("at once")));
  EXPECT_EQ(Take(), "at once\n");
  Frames(1);
  // The order comes from the phases of a frame, not from the order of the Run calls.
  EXPECT_EQ(Take(), "step\nframe\nno seconds\nlate\nring\n");
  words.clear();
  Frames(1);
  EXPECT_EQ(Take(), "no words\nframe\nlate\n");
}

TEST_F(WaitTest, SecondsStandStillWhileTheGameIsPaused) {
  // The wait has to outlast two default frames but not three; the hundred frames at scale 0 add
  // nothing to it.
  bell.Run(Wait::CallMethod(0.05f, "Ring", tower));
  Frames(2);
  Time::SetScale(0);
  Frames(100);
  EXPECT_EQ(Take(), "");
  Time::SetScale(1);
  Frames(1);
  EXPECT_EQ(Take(), "ring\n");
}

TEST_F(WaitTest, AMethodIsCalledOnWhoeverIsStillThere) {
  Bell& other = MakeObject("other")->Add<Bell>();
  bell.Run(Wait::CallMethod(0, &other, &Bell::Ring));
  Frames(1);
  EXPECT_EQ(Take(), "ring\n");
  bell.Run(Wait::CallMethod(0.04f, &other, &Bell::Ring));
  Destroy(other.object());
  Frames(4);
  EXPECT_EQ(Take(), "");
  EXPECT_TRUE(faults.empty());
}

TEST_F(WaitTest, CallsEndWithTheirOwner) {
  // Disabling the owner leaves a pending call alive, whereas deactivating its object cancels it.
  struct {
    const char* fate;
    void (*befalls)(Bell& owner, Ref<Object> receiver);
    const char* heard;
    size_t faults = 0;
  } cases[] = {
      {"nothing happens", [](Bell&, Ref<Object>) {}, "ring\n"},
      {"owner disabled", [](Bell& owner, Ref<Object>) { owner.SetEnabled(false); }, "ring\n"},
      {"owner's object inactive", [](Bell& o, Ref<Object>) { o.object().SetActive(false); }, ""},
      {"owner's object destroyed", [](Bell& owner, Ref<Object>) { Destroy(owner.object()); }, ""},
      {"owner destroyed", [](Bell& owner, Ref<Object>) { Destroy(Ref<Component>(owner)); }, ""},
      {"owner stops", [](Bell& owner, Ref<Object>) { owner.StopRoutines(); }, ""},
      {"receiver destroyed", [](Bell&, Ref<Object> receiver) { Destroy(receiver); }, ""},
      {"receiver deaf", [](Bell&, Ref<Object> r) { Destroy(Ref<Component>(r->Get<Bell>())); }, "",
       1},
  };
  for (const auto& c : cases) {
    Ref<Object> receiver = MakeObject("receiver");
    receiver->Add<Bell>();
    Bell& owner = MakeObject("owner")->Add<Bell>();
    owner.Run(Wait::CallMethod(0.04f, "Ring", receiver));
    c.befalls(owner, receiver);
    Frames(4);
    EXPECT_EQ(Take(), c.heard) << c.fate;
    // The deaf receiver is the last case, so its fault can't raise the count of another.
    EXPECT_EQ(faults.size(), c.faults) << c.fate;
  }
}

TEST_F(WaitTest, StepsTowardsAPlaceEndAtOrShortOfIt) {
  // A step is a percentage of the whole way, and one that would overshoot is left out: 30 percent
  // of 4 is 1.2, and after 3.6 the next would be 4.8.
  for (auto [percent, places] : {std::pair(25, "0 1 2 3 4 4 "), {30, "0 1.2 2.4 3.6 3.6 3.6 "}}) {
    tower->transform().SetPosition(vec3(0));
    bell.Run(myClasses::MyCoroutines::LerpToPosition({4, 0, 0}, tower, percent));
    std::string path;
    for (int i = 0; i < 6; ++i, Frames(1))
      path += Log::Join(std::round(tower->transform().position().x * 10) / 10, " ");
    EXPECT_EQ(path, places);
  }
}

}  // namespace
