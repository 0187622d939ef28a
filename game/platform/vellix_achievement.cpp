/*
 * Turns events of the game into achievements, stats and leaderboard entries, which all go through
 * the one achievement service. What has to be remembered between events, such as deaths, use of
 * the scrambler, the places of lies and the words that solved a puzzle, is kept in the save, and
 * later calls judge by it. The flags of one play must therefore be reset before a new play begins,
 * and not before the unlocks that read them have run.
 */
#include "game/platform/vellix_achievement.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/object/component.h"
#include "game/camera/main_camera.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/platform/achievement_engine.h"
#include "game/platform/quotation_manager.h"
#include "game/play/menu.h"
#include "game/play/rules.h"

namespace {

// The first three are keys of the save. FOUND_WORDS_STAT and SOLVED_WITH_NEW_WORD are stats of the
// service, and LIE_STAT and MINIGAME_EASTEREGG_STAT are used with both.
constexpr const char *kDied = "HERO_DIED", *kDiedInFire = "HERO_DIED_IN_FIRE_RUN",
                     *kScrambled = "WORD_SCRAMBLER_USED", *kWords = "FOUND_WORDS_STAT",
                     *kLies = "LIE_STAT", *kOtherWords = "SOLVED_WITH_NEW_WORD",
                     *kHiddenWords = "MINIGAME_EASTEREGG_STAT";
// Inclusive: with five deaths GEN_VELLIX is still given, with six it isn't.
constexpr int kFewDeaths = 5;
constexpr int kLiePlaces = 6;  // so many make a liar

AchievementWrapper& Service() { return AchievementWrapper::getInstance(); }

// Builds the save's key for one place: if Stored gives chapter 2, segment 7, "LIAR" becomes
// LIAR_2_7. The numbers are those that Stored returns, so a change to its mapping would lose sight
// of keys already saved.
std::string KeyAt(std::string_view what, int chapter, int segment) {
  story::Place place = story::Stored({chapter, segment});
  return Log::Join(what, "_", place.chapter, "_", place.segment);
}

}  // namespace

// ---- chapters ------------------------------------------------------------------------------

void VellixAchievement::UnlockProloge() { Service().registerAchievement("FINISH_C00"); }
void VellixAchievement::UnlockChapter1() { Service().registerAchievement("FINISH_C01"); }
void VellixAchievement::UnlockChapter2() { Service().registerAchievement("FINISH_C02"); }
void VellixAchievement::UnlockChapter3() {
  Service().registerAchievement("FINISH_C03");
  // The two achievements below judge a whole play, so they need the progression in the save to
  // equal the whole trail. FINISH_C03 is given without that.
  if (Saves().GetInt("sequentiellProgression") != story::WholeTrail()) return;
  if (Saves().GetInt(kScrambled) == 0) Service().registerAchievement("GEN_MANUALLY");
  if (Saves().GetInt(kDied) <= kFewDeaths) Service().registerAchievement("GEN_VELLIX");
}
bool VellixAchievement::IsChapter3Unlocked() {
  return Service().IsAchievementUnlocked("FINISH_C03");
}
void VellixAchievement::UnlockEpilog() { Service().registerAchievement("FINISH_EPILOGUE"); }

// ---- deeds ---------------------------------------------------------------------------------

void VellixAchievement::UnlockTheUnburned() {
  // HeroDied sets this flag during a fire run and it stays in the save, so ResetHeroDiedInFireRun
  // has to come before a new attempt, or an old death would still count.
  if (Saves().GetInt(kDiedInFire) == 0) Service().registerAchievement("C02_UNBURNT");
}
void VellixAchievement::UnlockFearFire() {
  if (MainCamera::FearEffectActive()) Service().registerAchievement("C02_FEARFIRE");
}
void VellixAchievement::UnlockTarget() { Service().registerAchievement("C03_TARGET"); }
void VellixAchievement::UnlockHypocrite() { Service().registerAchievement("C03_HYPOCRITE"); }
void VellixAchievement::UnlockSuitUp() { Service().registerAchievement("GEN_SUIT_UP"); }

// Each place counts once.
void VellixAchievement::CreatedLie(int chapter, int segment) {
  // Leaves before the place is marked, so a lie that doesn't count now can still count there
  // later.
  if (Menu::mMiniGame || !Holds(Rule::lies_count)) return;
  int known = Service().getStat(kLies), stored = Saves().GetInt(kLies);
  auto tell = [](int lies) {
    Service().setStatForAchievement("GEN_LIAR", kLies, std::min(lies, kLiePlaces), kLiePlaces,
                                    true);
  };
  // The save can be ahead of the service. With 3 known and 6 stored, the service is told 6 at
  // once, even when this place has been counted already.
  if (known < kLiePlaces && stored >= kLiePlaces) tell(stored);
  std::string key = KeyAt("LIAR", chapter, segment);
  if (Saves().HasKey(key)) return;
  Saves().SetInt(key, 1);
  // Goes on from the higher of the two counts: 2 known and 4 stored make 5. Past six places, tell
  // cuts the number down to six.
  tell(std::max(known, stored) + 1);
}

void VellixAchievement::SolvedPuzzle(const std::string& name, int chapter, int segment,
                                     const std::string& word) {
  std::string key = KeyAt(name, chapter, segment);
  // The first word is only remembered, as there is no other yet that it could differ from.
  if (!Saves().HasKey(key)) return Saves().SetString(key, word);
  std::string words = Saves().GetString(key);  // the newest first
  // Dashes around both sides make whole words match: with CAT-DOG stored, CA is new, because -CA-
  // isn't in -CAT-DOG-.
  if (("-" + words + "-").find("-" + word + "-") != words.npos) return;
  Saves().SetString(key, word + "-" + words);
  // The stat is one sum over all puzzles and places, and ten such words are needed.
  Service().setStatForAchievement("GEN_VERSATILE", kOtherWords, Service().getStat(kOtherWords) + 1,
                                  10, true);
}

// ---- of one play ---------------------------------------------------------------------------

void VellixAchievement::HeroDied() {
  if (Holds(Rule::fire_run)) Saves().SetInt(kDiedInFire, 1);
  Saves().SetInt(kDied, Saves().GetInt(kDied) + 1);
}
void VellixAchievement::WorldScramblerUsed() {
  if (!Menu::InScrambleTutSegment()) Saves().SetInt(kScrambled, 1);
}
void VellixAchievement::ResetHeroDiedInFireRun() { Saves().SetInt(kDiedInFire, 0); }
// Clears what the achievements for a whole play and for the fire run judge by. The keys of lies
// and solved puzzles stay, so a new play doesn't count the same ones again.
void VellixAchievement::ResetProgress() {
  for (const char* key : {kDied, kDiedInFire, kScrambled}) Saves().SetInt(key, 0);
}

// ---- what is collected ---------------------------------------------------------------------

void VellixAchievement::SetNumberOfCraftedWords(int numberOfWords) {
  struct Step {
    int above;
    const char* achievement;
    int needed;
  };
  // Highest step first, since the first match wins. The search ends before the last entry, which
  // is thus the answer when no other fits. 30 words still go to GEN_CRAFT_1 and complete it, 31 go
  // to GEN_CRAFT_2, and 101 to GEN_CRAFT_3.
  static constexpr Step kSteps[] = {
      {100, "GEN_CRAFT_3", 300}, {30, "GEN_CRAFT_2", 100}, {-1, "GEN_CRAFT_1", 30}};
  const Step& step = *std::find_if(std::begin(kSteps), std::end(kSteps) - 1,
                                   [&](const Step& s) { return numberOfWords > s.above; });
  // Progress is shown at the first word and at each full ten, while the stat and the leaderboard
  // get the number on every call.
  bool show = numberOfWords % 10 == 0 || numberOfWords == 1;
  Service().setStatForAchievement(step.achievement, kWords, numberOfWords, step.needed, show);
  Service().UpdateLeaderboard(GetCraftWordsLeaderboardName(), numberOfWords);
}
int VellixAchievement::GetNumberOfCraftedWords() { return Service().getStat(kWords); }

void VellixAchievement::SetNumberOfFoundQuotations(int numberOfWords) {
  constexpr int kMany = 12;
  // Twelve still belongs to GEN_QUOT_1 and completes it; from thirteen on GEN_QUOT_2 is meant. The
  // argument only makes this choice: the progress reported is QuotationManager's own count, which
  // must be up to date by then.
  bool all = numberOfWords > kMany;
  Service().setStatForAchievement(all ? "GEN_QUOT_2" : "GEN_QUOT_1", "QUOTES_STAT",
                                  QuotationManager::getNumberOfFoundQuotes(),
                                  all ? QuotationManager::staticQoutationsCount : kMany, true);
}

void VellixAchievement::SetNumberOfCraftedEasterEggsMG01(int value) {
  Saves().SetInt(kHiddenWords, value);
  Saves().SaveGameStorage();
  // The goal is 0 until somebody has set NUMBER_OF_EASTEREGGS, so that has to happen before the
  // first report.
  Service().setStatForAchievement("MG_ANTONYMIZER", kHiddenWords, value, NUMBER_OF_EASTEREGGS,
                                  false);
}
int VellixAchievement::GetNumberOfCraftedEasterEggsMG01() { return Saves().GetInt(kHiddenWords); }

void VellixAchievement::SetNumberOfWordHunterWords(int numberOfWords) {
  Service().UpdateLeaderboard(GetMg02WordHunterLeaderboardName(), numberOfWords);
  Saves().SaveGameStorage();  // nothing else is saved in a mini game
}

// The lists of found words, the counts and the leaderboard go together; if one were left out, the
// numbers would no longer fit the words.
void VellixAchievement::ResetWords() {
  Saves().SetDictionary("FoundWords", {});
  Saves().SetDictionary("mg01_foundwords", {});
  Service().setStat(kWords, 0, 0);
  Saves().SetInt(kHiddenWords, 0);
  Service().ResetLeaderboard(GetCraftWordsLeaderboardName());
}
void VellixAchievement::ResetEverything() {
  ResetProgress();
  ResetWords();
  Service().ResetEveryThing();
}

// ---- leaderboards --------------------------------------------------------------------------

std::string VellixAchievement::GetCraftWordsLeaderboardName() {
  // Whoever writes, reads, refreshes or resets this board takes its name from here, so that all of
  // them reach the same one on each platform.
  return DeveloperCfg::IsXBoxOne() ? "LEACRAFWORD" : "LEA_CRAF_WORD";
}
void VellixAchievement::RefreshFoundWordsLeaderboard() {
  Service().RefreshLeaderboard(GetCraftWordsLeaderboardName());
}
void VellixAchievement::RefreshWordHunterLeaderboard() {
  Service().RefreshLeaderboard(GetMg02WordHunterLeaderboardName());
}

// The number on the board, which SetNumberOfCraftedWords sends there. GetNumberOfCraftedWords
// reads the stat instead.
int VellixAchievement::GetPlayerNumberCraftedWords() {
  return Service().GetPlayerValueForLeaderboard(GetCraftWordsLeaderboardName());
}
int VellixAchievement::GetPlayerRankForNumberCraftedWords() {
  return Service().GetPlayerRankForLeaderboard(GetCraftWordsLeaderboardName());
}
int VellixAchievement::GetNumberOfEntitiesForNumberCraftedWords() {
  return Service().GetNumberOfEntriesForLeaderboard(GetCraftWordsLeaderboardName());
}
int VellixAchievement::GetMaxForNumberCraftedWords() {
  return Service().GetMaxForLeaderboard(GetCraftWordsLeaderboardName());
}

// This and the three below read the board that SetNumberOfWordHunterWords updates.
int VellixAchievement::GetPlayerNumberMg02WordHunter() {
  return Service().GetPlayerValueForLeaderboard(GetMg02WordHunterLeaderboardName());
}
int VellixAchievement::GetPlayerRankingMg02WordHunter() {
  return Service().GetPlayerRankForLeaderboard(GetMg02WordHunterLeaderboardName());
}
int VellixAchievement::GetNumberOfEntitiesMg02WordHunter() {
  return Service().GetNumberOfEntriesForLeaderboard(GetMg02WordHunterLeaderboardName());
}
int VellixAchievement::GetMaxForNumberMg02WordHunter() {
  return Service().GetMaxForLeaderboard(GetMg02WordHunterLeaderboardName());
}
