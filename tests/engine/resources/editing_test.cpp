/*
 * Changes content files while a scene plays and checks that the play follows. Begin starts an
 * Editing on the files given so far; after that a test writes a file and plays on, and
 * Editing::Look, called after each frame, is where changes are taken up. Templates are expected to
 * show after one Play, while pictures and sounds are waited for with Comes because tools make
 * them. A broken file must leave what was there before in use.
 */
#include "engine/resources/editing.h"

#include <chrono>
#include <nlohmann/json.hpp>
#include <thread>

#include "engine/graphics/sprite.h"
#include "engine/resources/template.h"
#include "engine/sound/audio_clip.h"
#include "tests/playground.h"

namespace {

class EditingTest : public Playground {
 protected:
  EditingTest() {
    // The base class gave a folder of its own to this test. Moving the content one level down
    // keeps the build folder beside it within that folder, so the destructor can remove both at
    // once.
    folder_ /= "content";  // what is made of it lies beside it
    // The root must follow folder_ before Project::Open reads project.json from it.
    Resources::SetRoot(folder_);
    std::filesystem::create_directories(folder_.parent_path() / "build/content");
    Give("project.json", R"({"scenes": ["room"]})");
    Project::Open();
  }
  ~EditingTest() override { std::filesystem::remove_all(folder_.parent_path()); }

  void Play() {
    for (int i = 0; i < 10; ++i) {
      Frames(1);
      editing_->Look();
    }
  }
  // Tools take their time.
  template <class F>
  bool Comes(F what) {
    using Clock = std::chrono::steady_clock;
    // The condition is asked anew after each Play, so it may itself do something, such as trying
    // to load a sprite. The limit only matters when something fails.
    for (auto end = Clock::now() + std::chrono::seconds(60); !what() && Clock::now() < end; Play())
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    // Asked once more, so that what came with the last Play before the deadline still counts.
    return static_cast<bool>(what());
  }
  // Writes a template while its scene plays, and gives the tag of what stands there afterwards.
  std::string TagAfter(const std::string& description) {
    // A broken description is refused while the old crate stays, so the tag returned is then that
    // of the version before. It is empty if there is no crate at all.
    Give("templates/crate.json", description);
    Play();
    Ref<Object> crate = FindNamed("crate");
    return crate ? crate->tag() : "";
  }
  // Call it after the files for the start are written; what is written later counts as a change.
  void Begin() {
    editing_.emplace(options_);
    Play();
  }

  int played_again_ = 0;
  Options options_{.edit = true, .stay = [this] {
                     ++played_again_;
                     return nullptr;
                   }};
  // Declared last and so destroyed first, before the options it was begun with.
  std::optional<Editing> editing_;
};

TEST_F(EditingTest, AChangedFileShowsAtOnceAndABrokenOneChangesNothing) {
  Give("templates/crate.json", R"({"name": "crate", "tag": "oak"})");
  Give("scenes/room.json", R"({"objects": [{"template": "crate"}]})");
  Begin();
  EXPECT_EQ(TagAfter(R"({"name": "crate", "tag": "elm"})"), "elm");
  EXPECT_TRUE(faults.empty());
  EXPECT_EQ(TagAfter(R"({"name": "crate", "tag": )"), "elm");
  EXPECT_FALSE(faults.empty());
  // The last whole description is still handed out, so crates placed from now on are made as well,
  // not just those already standing.
  EXPECT_EQ(Load<Template>("crate")->description()["tag"], "elm") << "what comes later still can";
  EXPECT_EQ(TagAfter(R"({"name": "crate", "tag": "ash"})"), "ash");
  EXPECT_EQ(played_again_, 3);
  // The file itself is sound, but it names a controller that doesn't exist, so the change is held
  // back and the tag stays as it was.
  EXPECT_EQ(TagAfter(R"({"name": "crate", "tag": "fir", "Animator": {"controller": "lid"}})"),
            "ash");
  // Only the missing file is written. The crate must take up its earlier change without its own
  // file being touched again.
  Give("animations/lid.json", R"({"states": {"shut": {}}})");
  Play();
  EXPECT_EQ(FindNamed("crate")->tag(), "fir") << "it lacked but that";
  EXPECT_FALSE(FindNamed("faults"));
}

// Here there is no earlier version to fall back on. Until the template is whole there is no crate,
// and an object named "faults" stands in the scene instead.
TEST_F(EditingTest, ASceneThatIsBrokenFromTheStartPlaysOnceItIsWhole) {
  Give("scenes/room.json", R"({"objects": [{"template": "crate"}]})");
  Begin();
  ASSERT_EQ(faults.size(), 1u);
  EXPECT_NE(faults[0].find("that can be read, found \"crate\""), std::string::npos) << faults[0];
  ASSERT_TRUE(FindNamed("faults")) << "it stands in the picture";
  EXPECT_EQ(TagAfter(R"({"name": "crate", "tag": )"), "");
  EXPECT_EQ(TagAfter(R"({"name": "crate", "tag": "ash"})"), "ash");
  EXPECT_FALSE(FindNamed("faults"));
  // A file that disappears is no reason to take away what was made from it.
  std::filesystem::remove(folder_ / "templates/crate.json");
  Play();
  EXPECT_EQ(FindNamed("crate")->tag(), "ash") << "it plays on with what was there";
  std::filesystem::create_directories(folder_ / "templates/new");
  // Folders that come and change their names among the templates must not keep the next change
  // from being noticed.
  std::filesystem::rename(folder_ / "templates/new", folder_ / "templates/old");
  EXPECT_EQ(TagAfter(R"({"name": "crate", "tag": "yew"})"), "yew");
}

TEST_F(EditingTest, OnlyWhatHasChangedInASheetIsDrawnAgainWhereItIsInUse) {
  // Just the plank depends on the width. The nail reads the same in each version, so its picture
  // has no reason to be drawn again.
  auto sheet = [](int width) {
    return Log::Join(R"(<svg xmlns="http://www.w3.org/2000/svg">)"
                     R"(<rect class="picture" id="plank" width=")",
                     width,
                     R"(" height="20"/>)"
                     "\n"
                     R"(<rect class="picture" id="nail" width="9" height="9"/></svg>)");
  };
  Give("scenes/room.json", R"({"objects": []})");
  Give("art/wood.svg", sheet(30));
  Begin();
  Loaded<Sprite> plank;
  ASSERT_TRUE(Comes([&] { return (plank = Resources::Load<Sprite>("wood/plank", true)); }));
  std::filesystem::path nail = folder_.parent_path() / "build/content/art/wood/nail.png";
  ASSERT_TRUE(Comes([&] { return std::filesystem::exists(nail); }));
  // Marks the finished picture with nine bytes that no drawing would leave. If they are still
  // there at the end, the nail was not drawn again.
  std::ofstream(nail) << "untouched";
  Give("art/wood.svg", "<svg><rect");
  ASSERT_TRUE(Comes([&] { return !faults.empty(); }));
  EXPECT_NE(faults[0].find("art/wood.svg"), std::string::npos) << faults[0];
  Give("art/wood.svg", sheet(40));  // twice in a row
  // Nothing looks at the files between the two, so the second change must win, whether or not the
  // first was ever drawn.
  Give("art/wood.svg", sheet(50));
  // The sprite is not loaded again here: the one already in use has to change.
  ASSERT_TRUE(Comes([&] { return plank->pixels().x == 50; }));
  EXPECT_EQ(std::filesystem::file_size(nail), 9u);
  Give("art/sprites.json", R"({"wood/*": {"pixels_per_unit": 10}})");
  Play();
  // 50 pixels at 10 to a unit are 5 units. The new setting reaches the same sprite without a
  // change to the sheet.
  EXPECT_EQ(plank->size().x, 5);
}

TEST_F(EditingTest, ASoundIsMadeAgain) {
  auto recipe = [](float seconds) {
    return Log::Join(R"({"sounds": {"thud": {"layers": [{"make": "noise", "fade": )", seconds,
                     "}]}}}");
  };
  Give("scenes/room.json", R"({"objects": []})");
  Give("sounds/instruments.json", "{}");
  Give("sounds/wood.json", recipe(0.2f));
  Begin();
  Loaded<AudioClip> thud;
  ASSERT_TRUE(Comes([&] { return (thud = Resources::Load<AudioClip>("wood/thud", true)); }));
  float before = thud->length();
  Give("sounds/wood.json", recipe(0.8f));
  // The fade grows by 0.6 seconds, and asking for more than 0.5 leaves some room for rounding. As
  // with the plank, the clip already held must change.
  EXPECT_TRUE(Comes([&] { return thud->length() > before + 0.5f; }));
}

}  // namespace
