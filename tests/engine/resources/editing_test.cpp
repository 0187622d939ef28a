#include "engine/resources/editing.h"

#include <nlohmann/json.hpp>

#include "engine/resources/template.h"
#include "tests/stage.h"

namespace {

class EditingTest : public Stage {
 protected:
  // Writes a template while its scene plays, and gives the tag of what stands there afterwards.
  std::string TagAfter(const std::string& description) {
    Give("templates/crate.json", description);
    // Files that are written at once may have the same moment.
    std::filesystem::last_write_time(
        folder_ / "templates/crate.json",
        std::chrono::file_clock::now() + ++written_ * std::chrono::hours(1));
    for (int i = 0; i < 30; ++i) {
      Frames(1);
      editing_.Look();
    }
    return FindNamed("crate")->tag();
  }

  int written_ = 0, played_again_ = 0;
  Options options_{.edit = true, .before_again = [this] { ++played_again_; }};
  Editing editing_{options_};
};

TEST_F(EditingTest, AChangedFileShowsAtOnceAndABrokenOneChangesNothing) {
  Give("templates/crate.json", R"({"name": "crate", "tag": "oak"})");
  Give("scenes/room.json", R"({"objects": [{"template": "crate"}]})");
  ASSERT_TRUE(Open("room"));
  EXPECT_EQ(TagAfter(R"({"name": "crate", "tag": "elm"})"), "elm");
  EXPECT_EQ(TagAfter(R"({"name": "crate", "tag": )"), "elm");
  EXPECT_FALSE(faults.empty());
  EXPECT_EQ(Load<Template>("crate")->description()["tag"], "elm") << "what comes later still can";
  EXPECT_EQ(TagAfter(R"({"name": "crate", "tag": "ash"})"), "ash");
  EXPECT_EQ(played_again_, 3);
}

}  // namespace
