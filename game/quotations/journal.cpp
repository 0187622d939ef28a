/*
 * Builds the journal's page as one string of rich text: a marked entry for each saying, then the
 * achievements. RefreshJournalText puts it together anew on each call. Entry gives the saying once
 * it is found and otherwise a row of dots, whose length is drawn at random, so the rows may change
 * from one refresh to the next.
 */
#include "game/quotations/journal.h"

#include <array>

#include "engine/object/object.h"
#include "engine/random.h"
#include "game/foundation/language_manager.h"
#include "game/platform/achievement_engine.h"
#include "game/platform/quotation_manager.h"
#include "game/quotations/quote_panel.h"

COMPONENTS(JournalManagerNew);

namespace {

// No line ends between the mark and its saying.
constexpr const char* kMark = "<color=#8a5f2cff><sprite=0></color>\u00a0\u00a0";
constexpr std::array<int, 4> kDots{35, 24, 8, 14};  // of a saying that is still to be found
constexpr int kFirstDots = 24;

// Below the sayings: what he has achieved stands in ink, and what is left to do beside it.
std::string Achievements() {
  const AchievementWrapper& achievements = AchievementWrapper::getInstance();
  std::string text = "\n";
  for (const std::string& name : AchievementWrapper::getAllAchievementNames()) {
    std::string key = "achievement." + name, progress = achievements.Progress(name);
    text +=
        achievements.IsAchievementUnlocked(name) ? "\n<color=#1b1a15ff>" : "\n<color=#1b1a1570>";
    text += LanguageManager::TRANS(key) + (progress.empty() ? "" : "  " + progress);
    text +=
        "</color>  <color=#75592aff>" + LanguageManager::TRANS(key + ".description") + "</color>";
  }
  return text;
}

// The first dot is there before the loop, so 3 gives ". . ." and 0 still gives one.
std::string Dots(int count) {
  std::string dots = ".";
  while (--count > 0) dots += " .";
  return dots;
}

}  // namespace

void JournalManagerNew::RefreshJournalText() {
  if (scrollContent) scrollContent->transform().SetLocalPosition(vec3(0));
  quotesText->font = LanguageManager::GetInstance().FontLike(quotesText->font);
  std::string text;
  for (int i = 0; i < QuotationManager::GetQuotationsCount(); ++i)
    text += (i > 0 ? "  " : "") + std::string(kMark) + Entry(i);
  quotesText->text = text + Achievements();
}

std::string JournalManagerNew::Entry(int quotation) {
  if (QuotationManager::IsQuoteFound(quotation))
    return OneLine(QuotationManager::GetQuotation(quotation));
  int number = Whim::Int(0, kDots.size());
  // A repeated length is drawn once more, which makes equal neighbours rarer but doesn't rule them
  // out. The field starts at 5, which is no index of kDots, so the very first draw stands.
  if (number == oldRandomNumber) number = Whim::Int(0, kDots.size());
  oldRandomNumber = number;
  // The first saying ignores the draw and has 24 dots, though its number is remembered all the
  // same.
  return "<color=#1b1a1590>" + Dots(quotation == 0 ? kFirstDots : kDots[number]) + "</color>";
}
