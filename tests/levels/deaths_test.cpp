// The hero dies while each kind of thing is in the middle of its work, and comes back to a place
// where all of it can be spelled again.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>

#include "engine/engine.h"
#include "engine/log.h"
#include "game/hero/hero_controller.h"
#include "game/platform/game_stats_manager.h"
#include "game/play/world.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"
#include "game/world/world_triggers.h"
#include "tests/empty_folder.h"
#include "tests/linked_content.h"

namespace {

namespace fs = std::filesystem;
using nlohmann::ordered_json;

constexpr float kTick = 1.0f / 30;
constexpr float kApart = 14;    // from one thing to the next
constexpr int kMiddle = 15;     // frames, after a word has begun to work
constexpr int kPatience = 900;  // frames without anything new

// A chapter without any segment; the fixture appends the one with all the things to its objects.
constexpr const char* kChapter = R"({"objects": [
  {"name": "World", "tag": "world", "WordCraft": {"wordcraftSonarPrefab": "words/mark"},
   "Chapter": {"heroPrefab": "hero"}, "World": {"startPoint": "start", "groundLayer": ["ground", "letter"],
             "justGround": ["ground"], "wCGround": ["ground"]},
   "AudioSource": [{}, {}]},
  {"name": "start", "tag": "start_point"},
  {"name": "player", "MyInput": {}},
  {"template": "audio_mixer"},
  {"template": "camera/rig",
   "CameraFollow": {"startZoomPositionA": "start", "startZoomPositionB": "start"}}
]})";

// A thing without a name goes by the last part of its template's path, so "a/b" gives "b".
std::string NameOf(const ordered_json& thing) {
  return thing.value("name", fs::path(thing.value("template", "")).filename().string());
}

// The showroom's things, as one segment that he walks in.
ordered_json SegmentOfAllThings() {
  // Builds the segment from the showroom's own file. The words are first gathered under keys of
  // the form group/thing, then the groups are set in a row and each thing gets the word found
  // under its key.
  ordered_json room = ordered_json::parse(std::ifstream("content/scenes/things.json"));
  std::map<std::string, std::string> words;
  ordered_json things = ordered_json::array();
  for (const auto& object : room["objects"])
    if (object.contains("SceneWords"))
      for (size_t i = 0; i < object["SceneWords"]["things"].size(); ++i)
        words[object["SceneWords"]["things"][i]] = object["SceneWords"]["words"][i];
  float x = 10;
  for (const auto& group : room["objects"]) {
    std::string name = group.value("name", "") + "/";
    // The map is sorted, so the first key not below "group/" starts with it if the group has a
    // thing with words at all. Other groups are left out and take no room.
    auto has_thing = words.lower_bound(name);
    if (has_thing == words.end() || !has_thing->first.starts_with(name)) continue;
    // A copy, since its position and words are changed here.
    for (ordered_json thing : group["children"]) {
      // The first group is shifted by 10, the next one by 24, and so on in steps of kApart.
      thing["position"][0] = thing["position"][0].get<float>() + x;
      if (auto word = words.find(name + NameOf(thing)); word != words.end())
        thing["words"] = word->second;
      things.push_back(thing);
    }
    x += kApart;
  }
  // The floor takes x as it stands after the loop, which is kApart beyond the last group's shift.
  return {
      {"template", "segment"},
      {"name", "all"},
      {"WorldTriggers", {{"things", things}}},
      {"children", {{{"template", "ground"}, {"Ground", {{"from", -20}, {"floors", {{x, 0}}}}}}}}};
}

class DeathsTest : public testing::Test {
 protected:
  DeathsTest() {
    LinkContent(folder_, {"scenes"});
    fs::create_directories(folder_ / "content/scenes");
    ordered_json scene = ordered_json::parse(kChapter);
    scene["objects"].push_back(SegmentOfAllThings());
    // The stream is a temporary and closes at the end of this statement, so the scene is complete
    // on disk when the engine opens it.
    std::ofstream(folder_ / "content/scenes/all.json") << scene;
    Engine::Begin({.scene = "all", .content = folder_ / "content", .headless = true});
  }
  ~DeathsTest() override {
    // The engine works on the content in this folder, so it ends before the folder is removed.
    Engine::End();
    fs::remove_all(folder_);
  }

  // Initialized before the constructor's body, which already writes into it.
  const fs::path folder_ = EmptyFolder("deaths");
};

TEST_F(DeathsTest, InTheMiddleOfEveryThing) {
  for (int i = 0; i < 90; ++i) Engine::Frame(kTick);
  std::map<std::string, int> begins;
  std::map<std::string, bool> works, died;
  // Frames left until the next death, or -1 if none is due. Set to 15 when a word begins, it is
  // counted down from that same frame on and brings the death 15 frames later.
  int until_death = -1;
  size_t objects = 0;
  // Each newly chosen word sets this back, so the loop ends only after kPatience frames, 30
  // seconds, without one.
  for (int quiet = 0; quiet < kPatience; ++quiet) {
    Engine::Frame(kTick);
    for (int i = 0; i < WordCraft::allowedWords.size(); ++i) {
      const std::string& words = WordCraft::allowedWords[i];
      const WordCraft::Entry* entry = WordCraft::EntryOf(*WordCraft::staticWCAssets[i]);
      bool now = entry && entry->reach != WordCraft::Reach::None;
      if (now && !works[words]) {
        ++begins[words];
        // One death at a time: a word that begins while another's death is due isn't marked, and
        // gets its turn when it begins again.
        if (!died[words] && until_death < 0) {
          died[words] = true;
          until_death = kMiddle;
          quiet = 0;
        }
      }
      works[words] = now;
    }
    if (until_death >= 0 && until_death-- == 0) {
      size_t count = World::segment->object().GetAllBelow<Transform>(Include::Everything).size();
      // The count at the first death is the measure for all later ones. It is taken before he is
      // killed, with a thing at work each time, so whatever an earlier life left in the segment
      // would raise it.
      if (objects == 0) objects = count;
      EXPECT_EQ(count, objects) << "something was left behind";
      Ref<HeroController> dead = HeroController::Instance();
      HeroController::heroDied = true;
      dead->Run(dead->KillHero({"idle"}));
    }
  }
  EXPECT_EQ(died.size(), 26u);
  EXPECT_EQ(Game_Stats_Manager::GetTotalDeathOfStory(), 26) << "also where play began";
  // A word that worked once was cut short by a death, so a second beginning shows that it could be
  // spelled again afterwards.
  for (const auto& [words, times] : begins) EXPECT_GE(times, 2) << words;
  EXPECT_EQ(Log::errors(), 0);
}

}  // namespace
