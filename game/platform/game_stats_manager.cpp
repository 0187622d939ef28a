#include "game/platform/game_stats_manager.h"

#include <algorithm>

#include "engine/storage/preferences.h"
#include "game/play/menu.h"

COMPONENTS(Game_Stats_Manager);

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

void Game_Stats_Manager::NewSegmentWasEntered() {
  RecordCurrentSegment();
  Begin(Menu::chapterNumber, Menu::segmentNumber);
}

void Game_Stats_Manager::RecordCurrentSegment() {
  std::string key =
      GetDeathNameForChSeg(Preferences::GetInt(kChapter), Preferences::GetInt(kSegment));
  int deaths = Preferences::GetInt(kDeaths);
  if (deaths < Preferences::GetInt(key, kNeverPlayed)) Preferences::SetInt(key, deaths);
  Preferences::Flush();
}

int Game_Stats_Manager::GetTotalDeathOfCurrentChapter() const {
  int chapter = Menu::chapterNumber, total = 0;
  if (chapter < 0 || chapter >= std::ssize(Menu::chapterSegmentMaxIndex)) return 0;
  for (int segment = 0; segment <= Menu::chapterSegmentMaxIndex[chapter]; ++segment) {
    int deaths = Preferences::GetInt(GetDeathNameForChSeg(chapter, segment));
    if (deaths < kNeverPlayed) total += deaths;
  }
  return total;
}

void Game_Stats_Manager::ResetDeathValues() {
  for (int chapter = 0; chapter < std::ssize(Menu::chapterSegmentMaxIndex); ++chapter)
    for (int segment = 0; segment <= Menu::chapterSegmentMaxIndex[chapter]; ++segment)
      Preferences::SetInt(GetDeathNameForChSeg(chapter, segment), kNeverPlayed);
  CreateDeathCounterPrefs();
}
