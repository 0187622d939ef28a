/*
 * Drives the static VellixAchievement calls against an AchievementWrapper whose engine Attach
 * swaps: a Recorder that logs calls as text, no engine at all, or the stored one. What Recorder
 * hands to Happens comes back from Take, so an expected string lists what the engine was told in
 * one step, in order. The wrapper, the preferences and Menu::segmentNumber are shared state, and
 * the steps of the first test build on one another, so they can't be reordered or run singly.
 */
#include "engine/storage/preferences.h"
#include "game/platform/achievement_engine.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/menu.h"
#include "game/play/rules.h"
#include "tests/game/play/story_stage.h"

namespace {

using V = VellixAchievement;

// Writes down what it is told.
class Recorder : public AchievementEngine {
 public:
  void registerAchievement(const std::string& name) override { Happens(name); }
  // Says yes to whatever it is asked, and yet the steps expect FINISH_C03 anew whenever chapter 3
  // is unlocked. A caller that skipped what is already unlocked would fail them.
  bool IsAchievementUnlocked(const std::string&) const override { return true; }
  void indicateProcess(const std::string& achievement, const std::string&, int max) override {
    Happens("shows ", achievement, " of ", max);
  }
  void resetAllAchievements() override { Happens("reset"); }
  void setStat(const std::string& name, int value, int) override { Happens(name, " ", value); }
  // setStat keeps no value, so what is read here is what somebody wrote to the preferences under
  // the same name.
  int getStat(const std::string& name) const override { return Preferences::GetInt(name); }
  void resetOnlyStats() override { Happens("reset numbers"); }
  void UpdateLeaderboard(const std::string& name, int value) override { Happens(name, " ", value); }
  void ResetLeaderboard(const std::string&) override {}
  void RefreshLeaderboard(const std::string&) override {}
  // The four readings answer 21, 3, 812 and 940, all different, so that a call that ends up at the
  // wrong reading shows in the number.
  int GetPlayerValueForLeaderboard(const std::string& name) const override {
    return Asked(name, 21);
  }
  int GetMyRankForLeaderboard(const std::string& name) const override { return Asked(name, 3); }
  int GetNumberOfEntriesForLeaderboard(const std::string& name) const override {
    return Asked(name, 812);
  }
  int GetMaxForLeaderboard(const std::string& name) const override { return Asked(name, 940); }
  void LaunchUI() override { Happens("shows all"); }
  void ReInitialize() override { Happens("begins anew"); }

 private:
  // The comma logs the board first and then yields the answer.
  static int Asked(const std::string& board, int answer) { return Happens(board), answer; }
};

class AchievementsTest : public StoryStage {
 protected:
  AchievementsTest() { Preferences::Open(folder_); }
  // Takes over the engine. Nothing here puts an earlier one back, so a test has to attach its own
  // before it starts.
  static void Attach(std::unique_ptr<AchievementEngine> engine) {
    AchievementWrapper::getInstance().mAchievementEngine = std::move(engine);
  }
};

// The order carries meaning: a puzzle solved twice with "up" and then with "rise" counts once, at
// "rise", and going back to "up" adds nothing.
TEST_F(AchievementsTest, EachEventTouchesItsAchievement) {
  struct {
    void (*event)();
    const char* told;
  } steps[] = {
      {[] { V::SetNumberOfCraftedWords(10); },
       "FOUND_WORDS_STAT 10\nshows GEN_CRAFT_1 of 30\nLEA_CRAF_WORD 10\n"},
      {[] { V::SetNumberOfCraftedWords(31); }, "FOUND_WORDS_STAT 31\nLEA_CRAF_WORD 31\n"},
      {[] { V::SetNumberOfCraftedWords(110); },
       "FOUND_WORDS_STAT 110\nshows GEN_CRAFT_3 of 300\nLEA_CRAF_WORD 110\n"},
      {[] { V::CreatedLie(2, 7); }, ""},
      {[] {
         LetHold({Rule::lies_count});
         // The next step repeats these numbers and must tell nothing, so that one lie isn't
         // counted twice.
         V::CreatedLie(3, 7);
       },
       "LIE_STAT 1\nshows GEN_LIAR of 6\n"},
      {[] { V::CreatedLie(3, 7); }, ""},
      {[] { V::SolvedPuzzle("lift", 1, 2, "up"); }, ""},
      {[] { V::SolvedPuzzle("lift", 1, 2, "up"); }, ""},
      {[] { V::SolvedPuzzle("lift", 1, 2, "rise"); },
       "SOLVED_WITH_NEW_WORD 1\nshows GEN_VERSATILE of 10\n"},
      {[] { V::SolvedPuzzle("lift", 1, 2, "up"); }, ""},
      {[] { V::UnlockTheUnburned(); }, "C02_UNBURNT\n"},
      {[] {
         LetHold({Rule::fire_run});
         V::HeroDied();
         V::UnlockTheUnburned();
       },
       ""},
      {[] { V::UnlockChapter3(); }, "FINISH_C03\n"},
      {[] {
         // 312 is the value that story::WholeTrail() has in the story tests.
         Preferences::SetInt("sequentiellProgression", 312);
         V::UnlockChapter3();
       },
       "FINISH_C03\nGEN_MANUALLY\nGEN_VELLIX\n"},
      {[] {
         // The scrambler doesn't cost him the two extra achievements here. The number has to go
         // back to 0 before the next step, which wants the opposite.
         Menu::segmentNumber = Menu::wSTutorialSegmentNumber();  // where nobody gets by without it
         V::WorldScramblerUsed();
         Menu::segmentNumber = 0;
         V::UnlockChapter3();
       },
       "FINISH_C03\nGEN_MANUALLY\nGEN_VELLIX\n"},
      {[] {
         V::WorldScramblerUsed();
         // Together with the scrambler used outside the tutorial this withholds both GEN
         // achievements. The step doesn't tell which cause withholds which.
         Preferences::SetInt("HERO_DIED", 6);
         V::UnlockChapter3();
       },
       "FINISH_C03\n"},
  };
  AchievementWrapper& service = AchievementWrapper::getInstance();
  Attach(std::make_unique<Recorder>());
  int number = 0;
  for (const auto& step : steps) {
    step.event();
    EXPECT_EQ(Take(), step.told) << "event " << ++number;
  }
  auto serve = [&] {
    service.ResetOnlyStats();
    service.LaunchUI();
    service.ReInitialize();
  };
  serve();
  EXPECT_EQ(Take(), "reset numbers\nshows all\nbegins anew\n");
  Attach(nullptr);  // nobody listens, and nothing breaks
  serve();
  for (const auto& step : steps) step.event();
  EXPECT_EQ(Take(), "");
  // Recorder would have said true, so the false comes from there being no engine.
  EXPECT_FALSE(V::IsChapter3Unlocked());
}

TEST_F(AchievementsTest, EachReadingAsksItsOwnBoard) {
  struct {
    int (*read)();
    const char* board;
    int answer;
  } readings[] = {
      {V::GetPlayerNumberCraftedWords, "LEA_CRAF_WORD\n", 21},
      {V::GetPlayerRankForNumberCraftedWords, "LEA_CRAF_WORD\n", 3},
      {V::GetNumberOfEntitiesForNumberCraftedWords, "LEA_CRAF_WORD\n", 812},
      {V::GetMaxForNumberCraftedWords, "LEA_CRAF_WORD\n", 940},
      {V::GetPlayerNumberMg02WordHunter, "MG02WORDHUNTER\n", 21},
      {V::GetPlayerRankingMg02WordHunter, "MG02WORDHUNTER\n", 3},
      {V::GetNumberOfEntitiesMg02WordHunter, "MG02WORDHUNTER\n", 812},
      {V::GetMaxForNumberMg02WordHunter, "MG02WORDHUNTER\n", 940},
  };
  // The second round has no engine: a reading then gives 0 and no board is asked.
  for (bool service : {true, false}) {
    Attach(service ? std::make_unique<Recorder>() : nullptr);
    int number = 0;
    for (const auto& reading : readings) {
      SCOPED_TRACE(Log::Join("reading ", ++number));
      EXPECT_EQ(reading.read(), service ? reading.answer : 0);
      EXPECT_EQ(Take(), service ? reading.board : "");
    }
  }
}

TEST_F(AchievementsTest, TheyAreKeptWithTheProgress) {
  Attach(MakeStoredAchievements());
  const AchievementWrapper& kept = AchievementWrapper::getInstance();
  V::SetNumberOfCraftedWords(29);
  // Set after the engine was attached, and still the total in "0/64" below, so it mustn't be
  // copied when the engine is made.
  V::NUMBER_OF_EASTEREGGS = 64;
  EXPECT_EQ(kept.Progress("GEN_CRAFT_1"), "29/30");
  EXPECT_EQ(kept.Progress("MG_ANTONYMIZER"), "0/64") << "of as many as there are";
  EXPECT_FALSE(kept.IsAchievementUnlocked("GEN_CRAFT_1"));
  V::SetNumberOfCraftedWords(30);
  V::UnlockChapter3();
  V::SetNumberOfWordHunterWords(21);
  // The lower number comes last on purpose: the board keeps the best, 21, and not the latest.
  V::SetNumberOfWordHunterWords(8);
  Preferences::Flush();
  // The engine stays the same through this; only the preferences are opened again.
  Preferences::Open(folder_);  // as another run does
  EXPECT_EQ(V::GetPlayerNumberMg02WordHunter(), 21);
  EXPECT_TRUE(kept.IsAchievementUnlocked("GEN_CRAFT_1"));
  EXPECT_TRUE(V::IsChapter3Unlocked());
  // Takes the number of words back to 0 but leaves unlocked achievements alone. ResetEverything
  // below clears those too.
  AchievementWrapper::getInstance().ResetOnlyStats();
  EXPECT_EQ(V::GetNumberOfCraftedWords(), 0);
  EXPECT_TRUE(V::IsChapter3Unlocked());
  V::ResetEverything();
  EXPECT_FALSE(V::IsChapter3Unlocked());
}

}  // namespace
