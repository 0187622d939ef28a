/*
 * Keeps achievements, the numbers that lead to them and the best leaderboard values in the saved
 * game, and passes the game's calls on to the engine in use. A call enters through
 * AchievementWrapper, which forwards it to its engine or falls back when it has none; the stored
 * engine then reads and writes Saves(). A number that arrives by setStat is compared with the
 * table, and reaching a threshold registers the achievement as untold. It stays untold until the
 * game has fetched it with GetUntold and confirmed it with Tell.
 */
#include "game/platform/achievement_engine.h"

#include <algorithm>

#include "engine/log.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/platform/vellix_achievement.h"

namespace {

// Some are reached by a number, the others by a deed.
struct Achievement {
  const char* name;
  // Null for a deed: setStat passes over it, so it takes a direct registerAchievement to unlock
  // one.
  const char* stat = nullptr;
  int needed = 0;  // 0: as many as there are
};
// What is kept of each.
enum State { kAhead, kTold, kUntold };
// The order matters: GetUntold reports the first untold entry from the top. Several entries may
// share one stat, and one new value can then unlock more than one of them.
constexpr Achievement kAchievements[] = {
    {"FINISH_C00"},
    {"FINISH_C01"},
    {"FINISH_C02"},
    {"FINISH_C03"},
    {"FINISH_EPILOGUE"},
    {"C02_UNBURNT"},
    {"C02_FEARFIRE"},
    {"C03_TARGET"},
    {"C03_HYPOCRITE"},
    {"GEN_SUIT_UP"},
    {"GEN_MANUALLY"},
    {"GEN_VELLIX"},
    {"GEN_CRAFT_1", "FOUND_WORDS_STAT", 30},
    {"GEN_CRAFT_2", "FOUND_WORDS_STAT", 100},
    {"GEN_CRAFT_3", "FOUND_WORDS_STAT", 300},
    {"GEN_QUOT_1", "QUOTES_STAT", 12},
    {"GEN_QUOT_2", "QUOTES_STAT", 23},
    {"GEN_LIAR", "LIE_STAT", 6},
    {"GEN_VERSATILE", "SOLVED_WITH_NEW_WORD", 10},
    {"MG_ANTONYMIZER", "MINIGAME_EASTEREGG_STAT"},
};

// Both prefixes are also what IsAchievement goes by. Stats are stored under their bare names, so
// "achievement_GEN_LIAR" is recognised there and "LIE_STAT" isn't.
constexpr const char *kUnlocked = "achievement_", *kBest = "leaderboard_";
std::string Unlocked(const std::string& name) { return kUnlocked + name; }
std::string Best(const std::string& board) { return kBest + board; }

class StoredAchievements : public AchievementEngine {
 public:
  // May be called again for the same name. The early return keeps one that was already told from
  // becoming untold again, which matters because setStat calls this whenever a value is at or
  // above its threshold.
  void registerAchievement(const std::string& name) override {
    if (IsAchievementUnlocked(name)) return;
    Log::Game("achieved: ", name);
    Saves().SetInt(Unlocked(name), kUntold);
    Saves().SaveGameStorage();
  }
  bool IsAchievementUnlocked(const std::string& name) const override {
    return Saves().GetInt(Unlocked(name)) != kAhead;
  }
  // Changes nothing, so it gives the same name again until Tell is called for it.
  std::string GetUntold() const override {
    for (const Achievement& achievement : kAchievements)
      if (Saves().GetInt(Unlocked(achievement.name)) == kUntold) return achievement.name;
    return "";
  }
  // Doesn't look at the state before, so a name that is still ahead would count as unlocked from
  // here on. Pass what GetUntold returned.
  void Tell(const std::string& name) override {
    Saves().SetInt(Unlocked(name), kTold);
    Saves().SaveGameStorage();
  }
  void indicateProcess(const std::string&, const std::string&, int) override {}  // the journal does
  // Covers the entries of the table and their stats; the leaderboard values stay.
  void resetAllAchievements() override {
    for (const Achievement& achievement : kAchievements)
      Saves().SetInt(Unlocked(achievement.name), kAhead);
    resetOnlyStats();
  }

  // Stores the number first, whether or not it reaches anything. A FOUND_WORDS_STAT of 100 unlocks
  // GEN_CRAFT_1 (30) and GEN_CRAFT_2 (100) in one call, but not GEN_CRAFT_3 (300). The caller's
  // total counts just where the table says 0.
  void setStat(const std::string& name, int value, int all) override {
    Saves().SetInt(name, value);
    // The null check has to come before the comparison with a string. Without value > 0, a total
    // of 0 would be reached by a value of 0.
    for (const Achievement& achievement : kAchievements)
      if (achievement.stat && achievement.stat == name && value > 0 &&
          value >= (achievement.needed ? achievement.needed : all))
        registerAchievement(achievement.name);
  }
  int getStat(const std::string& name) const override { return Saves().GetInt(name); }
  // A stat that several entries share is set to 0 more than once, which does no harm. What was
  // unlocked stays so, since that is stored under a key of its own.
  void resetOnlyStats() override {
    for (const Achievement& achievement : kAchievements)
      if (achievement.stat) Saves().SetInt(achievement.stat, 0);
  }

  // A lower value leaves the best as it is: 40 after 70 keeps 70.
  void UpdateLeaderboard(const std::string& name, int value) override {
    Saves().SetInt(Best(name), std::max(value, Saves().GetInt(Best(name))));
  }
  void ResetLeaderboard(const std::string& name) override { Saves().SetInt(Best(name), 0); }
  void RefreshLeaderboard(const std::string&) override {}
  int GetPlayerValueForLeaderboard(const std::string& name) const override {
    return Saves().GetInt(Best(name));
  }
  // With a single player, his rank and the number of entries are the same: 1 once he has a best
  // above 0, otherwise 0.
  int GetMyRankForLeaderboard(const std::string& name) const override { return Entered(name); }
  int GetNumberOfEntriesForLeaderboard(const std::string& name) const override {
    return Entered(name);
  }
  int GetMaxForLeaderboard(const std::string& name) const override {
    return GetPlayerValueForLeaderboard(name);
  }

 private:
  static int Entered(const std::string& board) { return Saves().GetInt(Best(board)) > 0 ? 1 : 0; }
};

}  // namespace

std::unique_ptr<AchievementEngine> MakeStoredAchievements() {
  return std::make_unique<StoredAchievements>();
}

bool IsAchievement(std::string_view key) {
  return key.starts_with(kUnlocked) || key.starts_with(kBest);
}

std::vector<std::string> AchievementEngine::getAllAchievementNames() const {
  return AchievementWrapper::getAllAchievementNames();
}
// The huge total keeps an entry without a threshold of its own, such as MG_ANTONYMIZER, from
// unlocking by counting up. Fixed thresholds still work: QUOTES_STAT going from 11 to 12 unlocks
// GEN_QUOT_1.
void AchievementEngine::incrementStat(const std::string& name) {
  setStat(name, getStat(name) + 1,
          std::numeric_limits<int>::max());  // nobody says how many it takes
}

// ---- the way to it -------------------------------------------------------------------------

AchievementWrapper& AchievementWrapper::getInstance() {
  static AchievementWrapper instance;
  return instance;
}

const std::vector<std::string>& AchievementWrapper::getAllAchievementNames() {
  // Built once, at the first call, so the returned reference stays valid for later callers.
  static const std::vector<std::string> names = [] {
    std::vector<std::string> all;
    for (const Achievement& achievement : kAchievements) all.emplace_back(achievement.name);
    return all;
  }();
  return names;
}

void AchievementWrapper::registerAchievement(const std::string& name) {
  if (mAchievementEngine) mAchievementEngine->registerAchievement(name);
}
bool AchievementWrapper::IsAchievementUnlocked(const std::string& name) const {
  return mAchievementEngine && mAchievementEngine->IsAchievementUnlocked(name);
}
std::string AchievementWrapper::GetUntold() const {
  return mAchievementEngine ? mAchievementEngine->GetUntold() : "";
}
void AchievementWrapper::Tell(const std::string& name) {
  if (mAchievementEngine) mAchievementEngine->Tell(name);
}

// Empty for an unknown name, for a deed and for what is already unlocked. With 12 quotes counted,
// GEN_QUOT_2 gives "12/23", while GEN_QUOT_1, unlocked at 12, gives nothing.
std::string AchievementWrapper::Progress(const std::string& name) const {
  auto sought = std::find_if(std::begin(kAchievements), std::end(kAchievements),
                             [&](const Achievement& one) { return name == one.name; });
  if (sought == std::end(kAchievements) || !sought->stat || IsAchievementUnlocked(name)) return "";
  // The table's 0 stands for the number of easter eggs here, as no caller passes a total.
  int needed = sought->needed ? sought->needed : VellixAchievement::NUMBER_OF_EASTEREGGS;
  return needed > 0 ? Log::Join(getStat(sought->stat), "/", needed) : "";
}

// The number goes into the save as well as to the engine, so it is there even if the engine keeps
// its numbers elsewhere. Which achievement unlocks depends on nameStat; nameAchivment just goes to
// the indicator.
void AchievementWrapper::setStatForAchievement(const std::string& nameAchivment,
                                               const std::string& nameStat, int newValue, int max,
                                               bool showIndicator) {
  if (!mAchievementEngine) return;
  Saves().SetInt(nameStat, newValue);
  mAchievementEngine->setStat(nameStat, newValue, max);
  if (showIndicator) mAchievementEngine->indicateProcess(nameAchivment, nameStat, max);
}
// Without an engine the number goes under the same key that the stored engine uses, and getStat
// reads it back from there.
void AchievementWrapper::setStat(const std::string& name, int value, int max) {
  if (mAchievementEngine) mAchievementEngine->setStat(name, value, max);
  else Saves().SetInt(name, value);
}
int AchievementWrapper::getStat(const std::string& name) const {
  return mAchievementEngine ? mAchievementEngine->getStat(name) : Saves().GetInt(name);
}

void AchievementWrapper::ResetEveryThing() {
  if (mAchievementEngine) mAchievementEngine->resetAllAchievements();
}
void AchievementWrapper::ResetOnlyStats() {
  if (mAchievementEngine) mAchievementEngine->resetOnlyStats();
}

void AchievementWrapper::UpdateLeaderboard(const std::string& name, int value) {
  if (mAchievementEngine) mAchievementEngine->UpdateLeaderboard(name, value);
}
void AchievementWrapper::ResetLeaderboard(const std::string& name) {
  if (mAchievementEngine) mAchievementEngine->ResetLeaderboard(name);
}
void AchievementWrapper::RefreshLeaderboard(const std::string& name) {
  if (mAchievementEngine) mAchievementEngine->RefreshLeaderboard(name);
}
// Without an engine this and the three below give 0, the same as for a board that nobody has
// entered.
int AchievementWrapper::GetPlayerValueForLeaderboard(const std::string& name) const {
  return mAchievementEngine ? mAchievementEngine->GetPlayerValueForLeaderboard(name) : 0;
}
int AchievementWrapper::GetPlayerRankForLeaderboard(const std::string& name) const {
  return mAchievementEngine ? mAchievementEngine->GetMyRankForLeaderboard(name) : 0;
}
int AchievementWrapper::GetNumberOfEntriesForLeaderboard(const std::string& name) const {
  return mAchievementEngine ? mAchievementEngine->GetNumberOfEntriesForLeaderboard(name) : 0;
}
int AchievementWrapper::GetMaxForLeaderboard(const std::string& name) const {
  return mAchievementEngine ? mAchievementEngine->GetMaxForLeaderboard(name) : 0;
}

void AchievementWrapper::LaunchUI() {
  if (mAchievementEngine) mAchievementEngine->LaunchUI();
}
void AchievementWrapper::ReInitialize() {
  if (mAchievementEngine) mAchievementEngine->ReInitialize();
}
