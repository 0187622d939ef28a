// What tools/listen finds wrong with a recipe.
#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "tests/empty_folder.h"

namespace fs = std::filesystem;

namespace {

// All that it warns of.
std::string Listen(const std::string& recipe) {
  // The tool is started inside this folder, so the recipe has to lie in content/sounds below it.
  fs::path folder = EmptyFolder("listening"), recipes = folder / "content/sounds";
  fs::create_directories(recipes);
  std::ofstream(recipes / "instruments.json") << "{}";
  // The file is some.json and the sound in it is thing, which together make the name some/thing
  // asked for below.
  std::ofstream(recipes / "some.json") << R"({"sounds": {"thing": )" << recipe << "}}";
  // The tool is looked for beside the running test, whatever directory the test was started from,
  // so both must be built into one place.
  fs::path listen = fs::read_symlink("/proc/self/exe").replace_filename("listen");
  std::string command =
      "cd " + folder.string() + " && " + listen.string() + " some/thing > heard.txt 2>&1";
  // Warnings are no failure: the tool has to end with 0 whether or not it finds something.
  EXPECT_EQ(std::system(command.c_str()), 0);
  std::string warnings;
  std::ifstream heard(folder / "heard.txt");
  for (std::string line; std::getline(heard, line);)
    if (line.starts_with("  ! ")) warnings += line.substr(4) + "\n";
  fs::remove_all(folder);
  return warnings;
}

TEST(ListeningTest, NamesWhatEarsWouldMind) {
  // The sines of 439 and 441 Hz swing 441 - 439 = 2 times a second. In the last case two beats of
  // 6 s fill the loop of 12 s; the second layer rests for the first beat, so its A3 meets the Bb3
  // of the first layer at 6 s.
  struct {
    const char *recipe, *warnings;
  } cases[] = {
      {R"({"layers": [{"make": "string"}]})", ""},
      {R"({"layers": [{"make": "sine", "rise": 0.5, "hold": 2, "fade": 1, "swell": true}]})",
       "a bare sine: 100 % of it is one partial\n"},
      {R"({"layers": [{"make": "sine", "hold": 4, "pitch": 439},
                      {"make": "sine", "hold": 4, "pitch": 441, "gain": -3},
                      {"make": "sine", "hold": 4, "pitch": 880, "gain": -9}]})",
       "it swings like two sines that beat\n"},
      {R"({"takes": 2, "layers": [{"make": "noise"}]})", ""},
      {R"({"takes": 2, "layers": [{"make": "click", "pitch": 900}]})",
       "its takes are all but the same\n"},
      {R"({"loop": 32, "stereo": true, "layers": [{"make": "string", "beat": 1, "notes": [
           "d4 e4 f#4 e4  g4 f#4 e4 d4  a4 g4 f#4 e4  c#4 d4 e4 f#4",
           "b3 d4 e4 f#4  a3 c#4 d4 e4  g3 b3 c#4 d4  a3 b3 c#4 a3"]}]})",
       ""},
      {R"({"loop": 12, "stereo": true, "layers": [{"make": "string", "beat": 6, "notes": [
           "d3+a3 d3+bb3"]}, {"make": "string", "beat": 6, "notes": [". a3"]}]})",
       "it hardly leaves its D, and has no tune\nit comes back after 12 s\n"
       "A3 rubs against Bb3 for 1 s at 6 s\nits Bb rubs against words that light up\n"},
  };
  // The whole text is compared, so a warning too many or in another order fails as well.
  for (auto [recipe, warnings] : cases) EXPECT_EQ(Listen(recipe), warnings) << recipe;
}

}  // namespace
