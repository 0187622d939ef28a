// What a recipe makes of its words.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "tests/empty_folder.h"
#include "tools/listening/ears.h"

namespace fs = std::filesystem;

namespace {

Samples Render(const std::string& recipe) {
  fs::path folder = EmptyFolder("rendering");
  // The part bell is defined beside the recipe, which then names it as what a layer makes.
  std::ofstream(folder / "instruments.json") << R"({"parts": {"bell": [
      {"make": "click", "pitch": 2000, "ring": [[440, 0.2]]}]}})";
  std::ofstream(folder / "some.json") << R"({"sounds": {"thing": )" << recipe << "}}";
  fs::path renderer = fs::read_symlink("/proc/self/exe").replace_filename("render_sound");
  std::string command = renderer.string() + " " + (folder / "some.json").string() + " " +
                        (folder / "some.wav").string();
  EXPECT_EQ(std::system(command.c_str()), 0);
  // Told to write some.wav, the tool leaves thing.wav in a folder some. The first channel is
  // enough here.
  Samples sound = ReadSound(folder / "some/thing.wav").at(0);
  fs::remove_all(folder);
  return sound;
}

// A warning that rises is heard as one only if its strokes do.
TEST(RenderingTest, ARowOfStrokesClimbsFromTheFirstToTheLast) {
  // Strokes fall at 0, 0.5 and 1 s, since the next would come after 1.4 s. From 440 to 1760 Hz in
  // even steps of pitch, the middle one is at 880 Hz.
  Samples sound = Render(R"({"layers": [
      {"make": "bell", "pitch": [440, 1760], "every": 0.5, "until": 1.4}]})");
  // Gives the number of the loudest band in the tenth of a second that begins there. Three bands
  // make an octave, so two octaves are 6.
  auto strongest = [&sound](float second) {
    Thirds thirds = ThirdsOf(&sound[static_cast<size_t>(second * kRate)], kRate / 10);
    return std::ranges::max_element(thirds) - thirds.begin();
  };
  EXPECT_EQ(strongest(0.5f) - strongest(0), 3) << "an octave higher";
  EXPECT_EQ(strongest(1) - strongest(0), 6);
}

}  // namespace
