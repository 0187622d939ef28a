/*
 * Loads templates, pictures and scenes while another scene plays. The fixture writes a small wood
 * whose pictures are reached only through other files, and the tests wait by playing frames with
 * FramesUntil. Whether a load takes a fixed number of frames or as long as it needs hangs on the
 * patience of Preparation, a setting shared by all tests.
 */
#include <chrono>

#include "engine/graphics/picture.h"
#include "engine/graphics/sprite.h"
#include "engine/resources/preparation.h"
#include "engine/resources/template.h"
#include "tests/playground.h"

namespace {

class LoadingTest : public Playground {
 protected:
  LoadingTest() {
    // A template that names a picture by way of another one.
    std::filesystem::create_directories(folder_ / "art/wood");
    // Any picture will do, so a letter that the build has made is copied under three names. The
    // path is relative, so the tests must run where the build folder is.
    for (const char* name : {"leaf", "root", "pine"})
      std::filesystem::copy("build/content/art/letters/a.png",
                            folder_ / "art/wood" / (std::string(name) + ".png"));
    Give("templates/leaf.json", R"({"name": "leaf", "SpriteRenderer": {"sprite": "wood/leaf"}})");
    Give("templates/tree.json", R"({"name": "tree", "SpriteRenderer": {"sprite": "wood/root"},
                                    "children": [{"template": "leaf"}]})");
    Give(
        "scenes/wood.json",
        R"({"objects": [{"template": "tree"}, {"name": "wood", "Everything": [{"word": "series/"}, {"word": "wood"}]}]})");
    // Nothing names this template itself. The scene only has the word "series/", the folder it
    // lies in.
    Give("templates/series/pine_0.json", R"({"SpriteRenderer": {"sprite": "wood/pine"}})");
    // The scene's other word, "wood", is the name of this table and not of one of its rows.
    Give("templates/wood.json", R"({"columns": ["name"], "rows": {"oak": ["oak"]}})");
    Give("scenes/field.json", R"({"objects": [{"name": "field"}]})");
  }
  // One test turns patience off, and the setting would outlast it.
  ~LoadingTest() override { Preparation::SetPatient(true); }

  template <class Done>
  int FramesUntil(Done done) {
    using Clock = std::chrono::steady_clock;
    int frames = 0;
    // Gives 0 if it is done from the start. After 20 seconds it gives up and returns the frames so
    // far, so the callers check afterwards what they waited for.
    for (auto end = Clock::now() + std::chrono::seconds(20); !done() && Clock::now() < end;
         ++frames)
      Frames(1);
    return frames;
  }
};

TEST_F(LoadingTest, SimulatedTimeHasItAfterAFixedNumberOfFrames) {
  ASSERT_TRUE(Open("field"));
  auto tree = Resources::LoadLater<Template>("tree");
  auto none = Resources::LoadLater<Template>("none");
  SceneLoad wood = Scenes::LoadLater("wood");
  // The three are asked for together and must be through after exactly this many frames, the
  // failed one included.
  EXPECT_EQ(FramesUntil([&] { return tree.done() && none.done() && wood.done(); }),
            Resources::kFramesPerLoad);
  EXPECT_TRUE(tree.result());
  EXPECT_FALSE(none.result());
  EXPECT_TRUE(FindNamed("wood"));
}

TEST_F(LoadingTest, InRealTimeThePlayGoesOnUntilAllPicturesAreRead) {
  Preparation::SetPatient(false);
  ASSERT_TRUE(Open("field"));
  SceneLoad wood = Scenes::LoadLater("wood");
  SceneLoad broken = Scenes::LoadLater("none");
  std::vector<Loading<Template>> trees(20);
  for (auto& tree : trees) tree = Resources::LoadLater<Template>("tree");
  EXPECT_TRUE(FindNamed("field"));
  // The wood is not waited for, though it is looked for next: having been asked for first, it must
  // be there by the time these are done.
  FramesUntil([&] { return broken.done() && trees.back().done(); });
  EXPECT_TRUE(FindNamed("wood"));
  EXPECT_TRUE(broken.failed());
  EXPECT_EQ(faults, std::vector<std::string>{"scenes/none.json: can't be read"});
  // Twenty requests for one name share a single template.
  for (auto& tree : trees) EXPECT_EQ(tree.result(), trees[0].result());
}

TEST_F(LoadingTest, APreparationReadsWhatItsFileNamesInTurn) {
  Preparation preparation("scenes", "wood");
  // The scene leads to tree and its picture root, tree to leaf and its picture, and the folder
  // series/ to pine_0 and the picture pine.
  ASSERT_TRUE(preparation.Advance());
  // Without their files, only what was prepared can be loaded.
  std::filesystem::remove_all(folder_ / "art/wood");
  EXPECT_TRUE(Load<Sprite>("wood/leaf"));
  EXPECT_TRUE(Load<Sprite>("wood/root"));
  EXPECT_TRUE(Load<Sprite>("wood/pine")) << "of its series only the folder is named";
  EXPECT_FALSE(Load<Sprite>("wood/trunk"));
}

TEST_F(LoadingTest, UnloadedResourcesGoWithTheirLastUser) {
  std::weak_ptr<Resource> gone;
  Loaded<Sprite> leaf = Load<Sprite>("wood/leaf");
  EXPECT_EQ(Load<Sprite>("wood/leaf"), leaf);
  // The old sprite is still held, so both exist at once and the next load can't resemble it by
  // reusing its address.
  Resources::Unload(leaf);
  EXPECT_NE(Load<Sprite>("wood/leaf"), leaf);
}

}  // namespace
