/*
 * Runs the engine from its beginning to its end on small projects and checks what it reports. Run
 * goes through Engine::Run as the program would, while the last test calls Engine::Begin and
 * Engine::End itself to compare two plays in one process.
 */
#include "engine/object/object.h"
#include "engine/random.h"
#include "tests/playground.h"

// Writes down steps with a random number and frames without one, so differing random numbers or a
// differing count of steps show in the text. It outlives its scene, so ending the play has to
// remove it.
class Diary : public Component {
 public:
  void Create() override { object().KeepAcrossScenes(); }
  void Step() override { Happens("a step, and ", Random::Int(0, 1000)); }
  void Frame() override { Happens("a frame"); }

 private:
  BOOST_DESCRIBE_CLASS(Diary, (Component), (), (), ())
};
COMPONENTS(Diary);

namespace {

class RunTest : public Playground {
 protected:
  // Plays for a moment, and gives what was said.
  std::string Run(Options options) {
    options.content = folder_;
    Give("input.json", "[]");
    options.headless = true;
    // Every play ends after this time, which puts second 5 out of reach for the picture asked for
    // below.
    options.seconds = 0.2;
    failed_ = Engine::Run(options) != 0;
    std::string all;
    for (const std::string& fault : faults) all += fault + "\n";
    return all;
  }
  bool failed_ = false;
};

TEST_F(RunTest, WhatIsMissingIsToldAndEndsIt) {
  EXPECT_NE(Run({}).find("project.json: can't be read"), std::string::npos);
  EXPECT_TRUE(failed_);
  Give("project.json", R"({"scenes": ["room"]})");
  EXPECT_NE(Run({}).find("scenes/room.json: can't be read"), std::string::npos);
  EXPECT_EQ(Time::frame(), 0) << "it doesn't go on without them";
}

TEST_F(RunTest, APictureThatIsNeverReachedIsAFault) {
  Give("project.json", R"({"scenes": ["room"]})");
  Give("scenes/room.json", R"({"objects": []})");
  EXPECT_EQ(Run({}), "");
  EXPECT_FALSE(failed_);
  EXPECT_EQ(Run({.pictures = {{5, "late.png"}}}),
            "late.png: play ended before second 5, so there is no picture\n");
  EXPECT_TRUE(failed_);
}

TEST_F(RunTest, APlayKnowsNothingOfTheOneBefore) {
  Give("project.json", R"({"scenes": ["room"]})");
  Give("input.json", "[]");
  Give("scenes/room.json", R"({"objects": [{"name": "writer", "Diary": {}}]})");
  auto play = [this] {
    EXPECT_TRUE(Engine::Begin({.content = folder_, .headless = true}));
    // Five frames of three quarters of a step make 3.75 steps. If the remainder were carried over,
    // the second play would come to its steps earlier than the first.
    Frames(5, 0.75f * Time::kStep);  // which leaves some of a step
    Engine::End();
    return Take();
  };
  std::string first = play();
  // Without this, two plays in which nothing happened would count as equal.
  EXPECT_NE(first.find("a step"), first.npos);
  EXPECT_EQ(play(), first);
}

}  // namespace
