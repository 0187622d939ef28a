/*
 * Fills and shows the sheet at a chapter's end: deaths, quotations found out of all there are, and
 * a translated remark. Closing it takes the same path with false, so the texts are set once more
 * on the way out.
 */
#include "game/ui/result_panel.h"

#include "engine/log.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/switches.h"
#include "game/platform/game_stats_manager.h"
#include "game/platform/quotation_manager.h"
#include "game/play/menu.h"

COMPONENTS(ChapterResultPanel);

namespace {

// Each of its two sentences has a line.
std::string Remark(int chapter) {
  std::string remark = LanguageManager::TRANS(Log::Join("result.", chapter));
  // Only the first of each mark gets a break, and none where it ends the text. In "He fell. He
  // rose." the mark is found at 7, and the space at 8 becomes the break; the Chinese marks have no
  // space, so one is inserted behind them.
  for (std::string_view end : {". ", "。", "，"}) {
    size_t at = remark.find(end);
    if (at == remark.npos || at + end.size() == remark.size()) continue;
    at += end.size();
    if (remark[at - 1] == ' ') remark[at - 1] = '\n';
    else remark.insert(at, "\n");
  }
  return remark;
}

}  // namespace

void ChapterResultPanel::ShowResultPanel(bool condition) {
  Log::Game("SHOW CHAPTER RESULT PANEL");
  Game_Stats_Manager::CheckDeathCounterInChapterResultPanel();
  Switch(chapterResultPanel, condition);
  int chapter = Menu::chapterNumber;
  int deaths = Game_Stats_Manager::GetTotalDeathOfCurrentChapter();
  deathText->text = Log::Join("x", deaths);
  Switch(deathText->object(), deaths > 0);  // "x0" reads like a word
  if (remark) remark->text = Remark(chapter);
  quotesText->text = Log::Join(QuotationManager::GetNumberOfQuotationsFoundForChapter(chapter), "/",
                               QuotationManager::GetNumberOfQuotationsForChapter(chapter));
}

void ChapterResultPanel::ContinueButton() { ShowResultPanel(false); }
