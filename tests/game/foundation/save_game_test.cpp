/*
 * Covers what the game remembers: values, the words found, the step from older storage versions,
 * the move to another storage, and the fewest deaths per segment. The wrapper is a single shared
 * instance that writes to Preferences unless a test hands it another storage, and that test has to
 * put the old one back. UpdateStorage brings stored data to the current version, so the tests set
 * an old version first and then call it.
 */
#include "game/foundation/save_game_wrapper.h"

#include "engine/storage/values.h"
#include "engine/ui/text.h"
#include "game/foundation/preference_storage.h"
#include "game/platform/game_stats_manager.h"
#include "game/play/menu.h"
#include "tests/game/play/story_stage.h"

namespace {

using Words = SaveGameWrapper::Words;

struct SaveGameTest : StoryStage {
  // Points Preferences at the test's own folder, so each test starts apart from the player's real
  // data.
  SaveGameTest() { Preferences::Open(folder_); }
  SaveGameWrapper& saves = SaveGameWrapper::getInstance();
};

TEST_F(SaveGameTest, WhatIsSavedIsThereAfterAReload) {
  saves.UpdateStorage();
  saves.SetInt("segment", 3);
  saves.SetInt("chapter", 1);
  saves.SetInt("segment", 4);
  saves.SetFloat("volume", 0.25f);
  // Holds a letter outside ASCII and the ":" and "!" that separate words in the first storage
  // version.
  saves.SetString("name", "Ö:!");
  saves.SetDictionary("FoundWords", {"dog", "cat"});
  saves.SetDictionary("none", {});
  saves.SaveGameStorage();
  Preferences::Flush();
  // Set after the flush, so reopening must bring back 4 and not 9.
  saves.SetInt("segment", 9);

  Preferences::Open(folder_);
  EXPECT_EQ(saves.GetInt("segment"), 4);
  EXPECT_EQ(saves.GetFloat("volume"), 0.25f);
  EXPECT_EQ(saves.GetString("name"), "Ö:!");
  EXPECT_EQ(saves.GetDictionary("FoundWords"), (Words{"cat", "dog"}));
  EXPECT_TRUE(saves.HasKey("none"));
  EXPECT_EQ(saves.GetDictionary("none"), Words{});
  // An absent dictionary reads as empty as well; HasKey alone tells it from one that was saved
  // empty.
  EXPECT_EQ(saves.GetDictionary("absent"), Words{});
  EXPECT_FALSE(saves.HasKey("absent"));
  // The keys stand in the order of their first writing, and "segment" appears once although it was
  // set twice. The version keys lead because UpdateStorage ran first.
  EXPECT_EQ(saves.GetString("keysInt"), "VersionMinor-VersionMajor-StorageVersion-segment-chapter");

  saves.ResetEverything();
  for (const char* key : {"segment", "FoundWords", "StorageVersion", "keysInt"})
    EXPECT_FALSE(saves.HasKey(key)) << key;
}

TEST_F(SaveGameTest, WordsOfTheFirstStorageVersionAreScrambledOnce) {
  for (const auto& [stored, words] : std::map<std::string, Words>{
           {"cat:1!dog:1!", {"cat", "dog"}},
           {"dog:1!dog:0!!:1!cow", {"cow", "dog"}},  // mended by hand
           {"кот:1!猫:1!𐐷:1!", {"кот", "猫", "𐐷"}},
           {"", {}},
       }) {
    saves.SetInt("StorageVersion", 1);
    saves.SetString("FoundWords", stored);
    // The second start finds version 2 and must leave the words alone, or they would be scrambled
    // twice and read back wrongly.
    for (int start = 0; start < 2; ++start) {
      saves.UpdateStorage();
      EXPECT_EQ(saves.GetDictionary("FoundWords"), words) << stored;
      EXPECT_EQ(saves.GetInt("StorageVersion"), 2);
    }
    EXPECT_TRUE(stored.empty() || saves.GetString("FoundWords") != stored);
  }
}

TEST_F(SaveGameTest, AScreenThatTheFirstVersionChoseIsForgottenOnce) {
  // Version 1.0 loses its stored width and version 1.9 keeps it.
  for (int minor : {0, 9}) {
    saves.SetInt("VersionMajor", 1);
    saves.SetInt("VersionMinor", minor);
    Preferences::SetInt("ScreenWidth", 640);
    saves.UpdateStorage();
    EXPECT_EQ(saves.HasKey("ScreenWidth"), minor == 9);
  }
}

// A platform's own place, which has to ask the player who he is before it opens.
class Console : public I_SaveGameStorage {
 public:
  // Static, so that the test can still open and inspect the storage after the wrapper has taken
  // ownership of it. The values outlive an instance and need clearing before use.
  static inline bool open;
  static inline Values values;

  bool IsInitialized() const override { return open; }
  bool hasKey(const std::string& name) const override { return values.contains(name); }
  int getInt(const std::string& name, int otherwise) const override { return Get(name, otherwise); }
  float getFloat(const std::string& name, float otherwise) const override {
    return Get(name, otherwise);
  }
  std::string getString(const std::string& name, std::string otherwise) const override {
    return Get(name, otherwise);
  }
  void setInt(const std::string& name, int value) override { values[name] = value; }
  void setFloat(const std::string& name, float value) override { values[name] = value; }
  void setString(const std::string& name, std::string value) override { values[name] = value; }
  void saveStorage() override {}
  void resetStorage(bool (*)(std::string_view)) override { values.clear(); }

 private:
  // A value of another type counts as absent: asking for an int where a float is stored gives the
  // default.
  template <class T>
  static T Get(const std::string& name, T otherwise) {
    auto found = values.find(name);
    const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : otherwise;
  }
};

TEST_F(SaveGameTest, APlatformsOwnPlaceGoesOnWhereTheOldOneEnded) {
  saves.UpdateStorage();
  saves.SetFloat("segment", 1.5f);
  // Console keeps one value per name, so if the old float were copied over the int, GetInt would
  // give its default instead of 7.
  saves.SetInt("segment", 7);  // it was of another type before
  saves.SetFloat("volume", 0.25f);
  saves.SetDictionary("FoundWords", {"dog", "cat"});
  Console::open = false;
  Console::values.clear();
  auto console = std::make_unique<Console>();
  // Copies before ownership moves to the wrapper, and while the console is still closed.
  SaveGameWrapper::SynchroniseStorages(PreferenceStorage(), *console);
  saves.SetLocalStorage(std::move(console));
  EXPECT_FALSE(saves.IsInitialized());
  Console::open = true;
  EXPECT_TRUE(saves.IsInitialized());
  EXPECT_EQ(saves.GetInt("segment"), 7);
  EXPECT_EQ(saves.GetFloat("volume"), 0.25f);
  EXPECT_EQ(saves.GetDictionary("FoundWords"), (Words{"cat", "dog"}));
  saves.SetInt("segment", 8);
  EXPECT_EQ(Preferences::GetInt("segment"), 7);

  // Gives the shared wrapper its usual storage back for later tests. The 8 went to the console
  // alone, so 7 is still here.
  saves.SetLocalStorage(std::make_unique<PreferenceStorage>());
  EXPECT_EQ(saves.GetInt("segment"), 7);
}

TEST_F(SaveGameTest, EverySegmentKeepsItsFewestDeaths) {
  using Stats = Game_Stats_Manager;
  Stats::CreateDeathCounterPrefs();
  auto play = [&](int chapter, int segment, int deaths) {
    Menu::chapterNumber = chapter;
    Menu::segmentNumber = segment;
    Stats::NewSegmentWasEntered();
    while (deaths-- > 0) Stats::AddDeathCounter();
  };
  // Leaves Menu::chapterNumber at the chapter asked for, so code after it has to set its own.
  auto total = [&](int chapter) {
    Menu::chapterNumber = chapter;
    return Stats::GetTotalDeathOfCurrentChapter();
  };
  Stats::ResetDeathValues();
  // Unplayed segments hold 100, as the last check shows, yet add nothing to the total.
  EXPECT_EQ(total(1), 0);
  play(1, 4, 3);
  play(1, 5, 120);
  play(2, 0, 7);
  // The 120 deaths are capped at 99, which keeps a played segment below the 100 of an unplayed
  // one.
  EXPECT_EQ(total(1), 3 + 99);
  play(1, 4, 5);
  play(1, 5, 2);
  // No further segment is entered after the last one, so this call takes in its 2 deaths, which
  // beat the 99. The 5 deaths in segment 4 do not replace its 3.
  Stats::CheckDeathCounterInChapterResultPanel();
  EXPECT_EQ(total(1), 3 + 2);
  EXPECT_EQ(Preferences::GetInt("0104 DeathCounter "), 3);
  EXPECT_EQ(total(2), 7);
  EXPECT_EQ(total(4), 0) << "the epilogue has no segments";

  Stats& console = MakeObject("console")->Add<Stats>();
  console.debugDeathInfo = console.object().Add<Text>();
  Menu::chapterNumber = 1;
  Stats::AddDeathCounter();
  console.ShowDeathStats();
  // The running count is the 2 deaths of the last play plus the one just added. The total still
  // holds the stored 3 + 2.
  EXPECT_EQ(console.debugDeathInfo->text, "CurrentDeathCounter: 3 Total Death: 5");
  Stats::ResetDeathValues();
  play(0, 0, 0);
  EXPECT_EQ(Preferences::GetInt("0000 DeathCounter "), 100) << "it wasn't played before the reset";
}

}  // namespace
