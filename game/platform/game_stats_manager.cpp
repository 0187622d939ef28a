/*
 * Counts deaths in the segment being played and keeps the lowest count of each segment in
 * Preferences. Three values describe the running count: the deaths, and the chapter and segment
 * they belong to. On entering a new segment the running count is first settled under its old place
 * and then begun anew for the new one; the other order would book the deaths to the wrong segment.
 * Totals are sums of the settled counts.
 */
#include "game/platform/game_stats_manager.h"

#include <algorithm>

#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/storage/preferences.h"
#include "engine/ui/text.h"
#include "game/play/menu.h"

COMPONENTS(Game_Stats_Manager);

namespace {

constexpr const char* kDeaths = "CurrentDeathCounter";
constexpr const char* kChapter = "CurrentDeathCounterChapter";
constexpr const char* kSegment = "CurrentDeathCounterSegment";
// A count stops at 99, so that 100 is above any real one: the first result of a segment is then
// always the lowest so far.
constexpr int kMost = 99, kNeverPlayed = 100;

void Begin(story::Place stored) {
  Preferences::SetInt(kDeaths, 0);
  Preferences::SetInt(kChapter, stored.chapter);
  Preferences::SetInt(kSegment, stored.segment);
}

std::string GetDeathNameForCurrent() {
  return Game_Stats_Manager::GetDeathNameForChSeg(Preferences::GetInt(kChapter, -1),
                                                  Preferences::GetInt(kSegment, -1));
}

// Keeps the smaller of the two: 3 deaths replace a stored 5, or the 100 of a segment not yet
// played, but not a stored 2. Settling the same count twice changes nothing, so the result panel
// may do it before the next segment does.
void CheckDeathCounterAfterEnteringNewSegment() {
  std::string key = GetDeathNameForCurrent();
  int deaths = Preferences::GetInt(kDeaths), fewest = Preferences::GetInt(key, kNeverPlayed);
  Log::Game("currentSegmentDeath: ", deaths, " oldDeathCount: ", fewest);
  if (deaths < fewest) Preferences::SetInt(key, deaths);
  Preferences::FlushSoon();
  Log::Game("deathCounterForSegment: ", Preferences::GetInt(key), " Key: ", key);
}

std::string KeyOf(story::Place place) {
  story::Place stored = story::Stored(place);
  return Game_Stats_Manager::GetDeathNameForChSeg(stored.chapter, stored.segment);
}

int TotalOf(int chapter) {
  int total = 0;
  for (int segment = 0; segment < std::ssize(story::Segments(chapter)); ++segment) {
    int deaths = Preferences::GetInt(KeyOf({chapter, segment}));
    if (deaths < kNeverPlayed) total += deaths;
  }
  return total;
}

// 7 gives "07", 12 gives "12" and -1 gives "-01". The comparison yields 0 or 1, which is how many
// zeros are put in front.
std::string TwoDigits(int number) {
  std::string digits = std::to_string(std::abs(number));
  return (number < 0 ? "-" : "") + std::string(digits.size() < 2, '0') + digits;
}

}  // namespace

// Chapter 1, segment 2 gives "0102 DeathCounter ". The space at the end belongs to the key;
// dropping it would lose the counts already stored.
std::string Game_Stats_Manager::GetDeathNameForChSeg(int chapter, int segment) {
  return TwoDigits(chapter) + TwoDigits(segment) + " DeathCounter ";
}

void Game_Stats_Manager::CreateDeathCounterPrefs() { Begin({-1, -1}); }

void Game_Stats_Manager::AddDeathCounter() {
  // Clamping to 98 before adding keeps the result from 1 to 99: 99 stays 99, and a negative count
  // becomes 1.
  Preferences::SetInt(kDeaths, std::clamp(Preferences::GetInt(kDeaths), 0, kMost - 1) + 1);
  Log::Game("COUNT: ", Preferences::GetInt(kDeaths));
}

void Game_Stats_Manager::NewSegmentWasEntered() {
  CheckDeathCounterAfterEnteringNewSegment();
  Log::Game("Set Key to current one chp: ", Menu::chapterNumber, " seg: ", Menu::segmentNumber);
  Begin(story::Stored(Menu::place()));
}

void Game_Stats_Manager::CheckDeathCounterInChapterResultPanel() {
  CheckDeathCounterAfterEnteringNewSegment();
}

int Game_Stats_Manager::GetTotalDeathOfCurrentChapter() {
  int total = TotalOf(Menu::chapterNumber);
  Log::Game("Total Death in Chapter + ", Menu::chapterNumber, " is ", total);
  return total;
}

int Game_Stats_Manager::GetTotalDeathOfStory() {
  // Once the segment has a settled count, TotalOf includes it, and adding the running deaths would
  // count the segment twice.
  bool counted = Preferences::GetInt(GetDeathNameForCurrent(), kNeverPlayed) < kNeverPlayed;
  int total = counted ? 0 : Preferences::GetInt(kDeaths);
  for (int chapter = 0; chapter < story::kEpilogue; ++chapter) total += TotalOf(chapter);
  return total;
}

// Writes 100 instead of 0, which would pass for a run without a death that nothing could beat.
void Game_Stats_Manager::ResetDeathValues() {
  for (int i = 0; i < story::Count(); ++i) Preferences::SetInt(KeyOf(story::At(i)), kNeverPlayed);
  CreateDeathCounterPrefs();
}

void Game_Stats_Manager::ShowDeathStats() {
  debugDeathInfo->text = Log::Join("CurrentDeathCounter: ", Preferences::GetInt(kDeaths),
                                   " Total Death: ", GetTotalDeathOfCurrentChapter());
}

void Game_Stats_Manager::PrintAllDeathValues() {
  for (int i = 0; i < story::Count(); ++i) {
    std::string key = KeyOf(story::At(i));
    Log::Game(key.substr(0, key.size() - 1), ": ", Preferences::GetInt(key));
  }
}
