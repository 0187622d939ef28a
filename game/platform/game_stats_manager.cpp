#include "game/platform/game_stats_manager.h"

#include <algorithm>

#include "engine/storage/preferences.h"
#include "game/play/menu.h"

namespace {

constexpr const char* kDeaths = "CurrentDeathCounter";
constexpr const char* kChapter = "CurrentDeathCounterChapter";
constexpr const char* kSegment = "CurrentDeathCounterSegment";
constexpr int kMost = 99, kNeverPlayed = 100;

void Begin(int chapter, int segment) {
  Preferences::SetInt(kDeaths, 0);
  Preferences::SetInt(kChapter, chapter);
  Preferences::SetInt(kSegment, segment);
}

std::string CountedSegment() {
  return Game_Stats_Manager::GetDeathNameForChSeg(Preferences::GetInt(kChapter, -1),
                                                  Preferences::GetInt(kSegment, -1));
}

void RecordCurrentSegment() {
  std::string key = CountedSegment();
  int deaths = Preferences::GetInt(kDeaths);
  if (deaths < Preferences::GetInt(key, kNeverPlayed)) Preferences::SetInt(key, deaths);
  Preferences::Flush();
}

int TotalOf(int chapter) {
  if (chapter < 0 || chapter >= std::ssize(Menu::chapterSegmentMaxIndex)) return 0;
  int total = 0;
  for (int segment = 0; segment <= Menu::chapterSegmentMaxIndex[chapter]; ++segment) {
    int deaths = Preferences::GetInt(Game_Stats_Manager::GetDeathNameForChSeg(chapter, segment));
    if (deaths < kNeverPlayed) total += deaths;
  }
  return total;
}

std::string TwoDigits(int number) {
  std::string digits = std::to_string(std::abs(number));
  return (number < 0 ? "-" : "") + std::string(digits.size() < 2, '0') + digits;
}

}  // namespace

std::string Game_Stats_Manager::GetDeathNameForChSeg(int chapter, int segment) {
  return TwoDigits(chapter) + TwoDigits(segment) + " DeathCounter ";
}

void Game_Stats_Manager::CreateDeathCounterPrefs() { Begin(-1, -1); }

void Game_Stats_Manager::AddDeathCounter() {
  Preferences::SetInt(kDeaths, std::clamp(Preferences::GetInt(kDeaths) + 1, 0, kMost));
}

int Game_Stats_Manager::GetDeathCounter() { return Preferences::GetInt(kDeaths); }

void Game_Stats_Manager::NewSegmentWasEntered() {
  RecordCurrentSegment();
  Begin(Menu::chapterNumber, Menu::segmentNumber);
}

void Game_Stats_Manager::CheckDeathCounterInChapterResultPanel() { RecordCurrentSegment(); }

int Game_Stats_Manager::GetTotalDeathOfCurrentChapter() { return TotalOf(Menu::chapterNumber); }

int Game_Stats_Manager::GetTotalDeathOfStory() {
  bool counted = Preferences::GetInt(CountedSegment(), kNeverPlayed) < kNeverPlayed;
  int total = counted ? 0 : Preferences::GetInt(kDeaths);
  for (int chapter = 0; chapter < std::ssize(Menu::chapterSegmentMaxIndex); ++chapter)
    total += TotalOf(chapter);
  return total;
}

void Game_Stats_Manager::ResetDeathValues() {
  for (int chapter = 0; chapter < std::ssize(Menu::chapterSegmentMaxIndex); ++chapter)
    for (int segment = 0; segment <= Menu::chapterSegmentMaxIndex[chapter]; ++segment)
      Preferences::SetInt(GetDeathNameForChSeg(chapter, segment), kNeverPlayed);
  CreateDeathCounterPrefs();
}
