// What the README shows works as it stands there; its component is built along with the tests.
#include "tests/playground.h"

namespace {

// The first block of this language.
std::string Example(const std::string& language) {
  std::string text, mark = "```" + language + "\n";
  EXPECT_TRUE(Resources::ReadFile("README.md", text));
  size_t begin = text.find(mark) + mark.size();
  return text.substr(begin, text.find("```", begin) - begin);
}

TEST(ReadmeTest, ItsSceneAndItsComponentPlay) {
  std::filesystem::path scene = "build/content/scenes/readme.json";
  std::filesystem::create_directories(scene.parent_path());
  std::ofstream(scene) << Example("json");
  ASSERT_TRUE(Engine::Begin({.scene = "readme", .headless = true}));
  Ref<Object> balloon = FindNamed("balloon"), letter = FindNamed("letter_body");
  Call(*balloon->components()[1], "Activate", nullptr, 0);
  for (int i = 0; i < 90; ++i) Engine::Frame(1 / 30.0f);
  EXPECT_NEAR(balloon->transform().position().y, 5, 0.1f);
  EXPECT_LT(letter->transform().position().y, 0) << "it falls to the ground";
  Engine::End();
  EXPECT_EQ(Log::errors(), 0);
}

}  // namespace
