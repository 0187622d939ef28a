#include "tests/stage.h"

namespace {

class RunTest : public Stage {
 protected:
  // Plays for a moment, and gives what was said.
  std::string Run(Options options) {
    options.content = folder_;
    Give("input.json", "[]");
    options.headless = true;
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

}  // namespace
