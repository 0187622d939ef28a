// A new segment in the middle of the story moves nothing that belongs to another one.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/engine.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/sprite.h"
#include "engine/resources/resources.h"
#include "engine/storage/preferences.h"
#include "game/play/game_flow.h"
#include "game/play/world.h"
#include "game/ui/segment_carousel.h"
#include "tests/empty_folder.h"
#include "tests/linked_content.h"

namespace {

namespace fs = std::filesystem;

// Each test gets its own folder with changed content and the saves beside it. Two ways of counting
// are held against each other: a segment's place in the story, which shifts behind the newcomer,
// and its stored number, which must not.
class NewSegmentTest : public testing::Test {
 protected:
  // The game's own content, with "newcomer" before "catwalk". Nobody has given it a number yet.
  NewSegmentTest() {
    LinkContent(folder_, {"scenes/prologue.json", "templates/prologue/newcomer.json"});
    std::ofstream(content_ / "templates/prologue/newcomer.json") << R"({"template": "segment",
      "name": "newcomer", "WorldTriggers": {"exit": [40, 0]},
      "children": [{"template": "ground", "Ground": {"floors": [[40, 0]]}}]})";
    std::string scene;
    Resources::ReadFile("content/scenes/prologue.json", scene);
    // The quotes belong to the search, so the new entry lands before the whole catwalk entry. If
    // that isn't found, insert throws, and no test goes on with an unchanged story.
    scene.insert(scene.find(R"("prologue/catwalk")"), R"("prologue/newcomer", )");
    std::ofstream(content_ / "scenes/prologue.json") << scene;
  }
  // End also comes here after a test that has ended the engine itself or never begun it.
  ~NewSegmentTest() override {
    Engine::End();
    fs::remove_all(folder_);
  }

  // That it is to have: "newcomer": 49
  static int Number() {
    std::string missing = story::MissingNumber("newcomer");
    // From the first space on, atoi gets " 49" and skips the blank.
    int number = std::atoi(missing.substr(missing.find(' ')).c_str());
    EXPECT_GT(number, 48);
    return number;
  }

  void Begin(const std::string& scene) {
    Engine::Begin({.scene = scene, .content = content_, .saves = folder_, .headless = true});
    for (int i = 0; i < 90; ++i) Engine::Frame(1 / 30.0f);
  }

  // content_ is built from folder_, so folder_ has to be declared first.
  const fs::path folder_ = EmptyFolder("new_segment"), content_ = folder_ / "content";
};

TEST_F(NewSegmentTest, LeavesSavesAndPrintsAsTheyWere) {
  // Written before Begin, which gets this folder for its saves: 6 must come back as ridge, 9 as
  // lamp.
  std::ofstream(folder_ / "preferences.txt")
      << "\"segment\" int 6\n\"chapter\" int 0\n\"achievedSegments\" int 9\nend\n";
  Begin("title");
  GameFlow& menu = *GameFlow::Instance();
  EXPECT_EQ(story::Name(Menu::place()), "ridge");
  EXPECT_EQ(story::Name(story::At(menu.segmentsAchieved)), "lamp");
  const auto& prints = menu.menuSegmentCuts->cutSprites;
  for (int i = 0; i < story::Count(); ++i)
    if (prints.at(i)) EXPECT_EQ(prints[i]->path(), "prints/" + story::Name(story::At(i)));
  // The loop skips empty entries, so alone it would pass with no prints at all.
  EXPECT_TRUE(prints.at(story::NumberOf(Menu::place())));
  EXPECT_FALSE(prints.at(story::NumberOf(story::Find("newcomer").value())));

  auto stored = [](const char* segment) {
    GameFlow::Instance()->UpdateMenu(0, story::Find(segment)->segment);
    return Log::Join(Preferences::GetInt("segment"), " of ", Preferences::GetInt("chapter"), ", ",
                     Preferences::GetInt("achievedSegments"), ", ", Menu::GetSDKSegment());
  };
  EXPECT_EQ(stored("leap"), "8 of 0, 9, 008");
  EXPECT_EQ(stored("ongine"), "4 of 0, 9, 004");
  const int number = Number();
  // With 49 this is "49 of 0, 9, 049": the larger number doesn't count as further progress, so the
  // 9 stays.
  EXPECT_EQ(stored("newcomer"), Log::Join(number, " of 0, 9, 0", number));
  EXPECT_EQ(story::FromStored({0, number}), story::Find("newcomer"));
}

TEST_F(NewSegmentTest, LeavesTheLessonAndTheWindWhereTheyWere) {
  for (auto [segment, teaches, blows] :
       {std::tuple("newcomer", false, false), {"catwalk", true, true}, {"ridge", false, true}}) {
    SCOPED_TRACE(segment);
    // Has to be set before Begin loads the scene.
    World::startSegment = segment;
    Begin("prologue");
    EXPECT_EQ(Menu::InScrambleTutSegment(), teaches);
    EXPECT_EQ(FindNamed("leaves")->Get<ParticleSystem>()->playing(), blows);
    Engine::End();
  }
}

TEST_F(NewSegmentTest, IsNextOnTheTrail) {
  Resources::SetRoot(content_);
  // The trail must run 4, 49, 5: no step leads from 4 straight to catwalk any more, yet catwalk
  // keeps its 5.
  EXPECT_EQ(story::Trail(4, *story::Find("catwalk")), std::nullopt) << "newcomer comes first";
  EXPECT_EQ(story::Trail(4, *story::Find("newcomer")), Number());
  EXPECT_EQ(story::Trail(Number(), *story::Find("catwalk")), 5);
}

}  // namespace
