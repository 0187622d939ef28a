/*
 * Finds the one menu object, turns the player's place into a number within the whole story,
 * restarts or resets that place, and fades the music frame by frame.
 */
#include "game/flow/menu.h"

#include <algorithm>
#include <numeric>

#include "engine/resources/scenes.h"
#include "game/quotations/quotation_manager.h"

COMPONENTS(Menu);

const std::array<std::string, 26> Menu::letterStrings = [] {
  std::array<std::string, 26> letters;
  for (char letter = 'a'; std::string & text : letters) text = letter++;
  return letters;
}();

Ref<Menu> Menu::Instance() {
  if (!instance)
    if (Ref<Object> object = FindTagged("menu")) instance = object->Get<Menu>();
  return instance;
}

int Menu::TotalSegmentCount() {
  // The table holds last indices counted from 0, so the sum starts with one more per chapter: last
  // indices 2 and 3 would give 2 + 2 + 3 = 7.
  return std::accumulate(chapterSegmentMaxIndex.begin(), chapterSegmentMaxIndex.end(),
                         static_cast<int>(chapterSegmentMaxIndex.size()));
}
int Menu::ActualSegmentIndex() {
  int index = segmentNumber;
  // Stops at the table's end, however high the chapter number is.
  for (int chapter = 0; chapter < std::min<int>(chapterNumber, chapterSegmentMaxIndex.size());
       ++chapter)
    index += chapterSegmentMaxIndex[chapter] + 1;
  return index;
}

void Menu::ActivateMenu(bool condition, bool) { menuActive = condition; }
void Menu::TouchChapterButtonClicked() {}
void Menu::TouchMiddleButtonClicked() { RestartMObile(); }
void Menu::RestartMObile() {
  // Set before the reload, because the scene begins at startSegment.
  startSegment = segmentNumber;
  Scenes::Load(Scenes::name());
}
void Menu::ResetAllProgress() {
  chapterNumber = segmentNumber = startSegment = segmentsAchieved = 0;
  QuotationManager::ResetFoundQuotations();
}

void Menu::Start() { StartMusic(); }

void Menu::Frame() {
  if (!menuActive && gameStarted) StopMenuMusic();
  if (MenuIsGameMenu()) FadeMusic();
}
