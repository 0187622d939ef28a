/*
 * Loads the sayings, translates them and keeps track of which were found. Each has two flags in
 * the save: one that a reset clears, and one that lasts and feeds the achievement. Create has to
 * run first, as it fills the static lists that the other methods read; finding one then updates
 * the save, the lists and the achievement together.
 */
#include "game/platform/quotation_manager.h"

#include <algorithm>
#include <array>
#include <numeric>

#include "engine/resources/template.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/foundation/text_tools.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/hud.h"

COMPONENTS(QuotationManager);

namespace {

// The chapters follow one another without gaps, so these add up to 23, the default of
// qoutationsCount.
constexpr std::array<int, 4> kInChapter{4, 7, 7, 5};
constexpr int kMost = 30;  // that any build has ever kept account of

std::string Found(int index) { return "quotes_" + std::to_string(index); }
std::string EverFound(int index) { return "quotes_achievement_" + std::to_string(index); }

// The key function chooses which of the two sets of flags is read. A negative count gives an empty
// list.
std::vector<bool> Stored(std::string (*key)(int), int count) {
  std::vector<bool> flags(std::max(count, 0));
  for (int i = 0; i < count; ++i) flags[i] = SaveGameWrapper::getInstance().GetInt(key(i)) != 0;
  return flags;
}

int Count(const std::vector<bool>& flags) {
  return static_cast<int>(std::count(flags.begin(), flags.end(), true));
}

}  // namespace

void QuotationManager::Create() {
  quotePrefab = Load<Template>("Quotes/Quote_Prefab");
  myQuotes =
      MyTextManager::MyXmlManager::GetTextByElement("Quotes", Load<TextFile>("Quotes/Quotes"));
  for (std::string& quote : myQuotes) quote = LanguageManager::TRANS(quote);
  // Has to come before SetFoundQuotations, which takes its size from this copy.
  staticQoutationsCount = qoutationsCount;
  staticInstantiateQuotesAlways = instantiateQuotesAlways;
  SetFoundQuotations();
}

std::string QuotationManager::GetQuotation(int index) {
  return index >= 0 && index < GetQuotationsCount() ? myQuotes[index] : "";
}

// False for an index out of range, and so for any index before Create. The developer's setting is
// asked before the debug mode, which would otherwise show every saying as found.
bool QuotationManager::IsQuoteFound(int quoteIndex) {
  if (quoteIndex < 0 || quoteIndex >= std::ssize(foundQuotations)) return false;
  if (staticInstantiateQuotesAlways && DeveloperCfg::ShouldQoutesBeAlwaysNotFound()) return false;
  return foundQuotations[quoteIndex] || (Hud::Instance && Hud::Instance->isInDebugMode);
}

void QuotationManager::SetQuoteFound(int quoteIndex) {
  if (quoteIndex < 0 || quoteIndex >= std::ssize(foundQuotations)) return;
  SaveGameWrapper& store = SaveGameWrapper::getInstance();
  store.SetInt(Found(quoteIndex), 1);
  store.SetInt(EverFound(quoteIndex), 1);
  foundQuotations[quoteIndex] = foundQuotationsAchivement[quoteIndex] = true;
  // Passes on the number of flags, not of calls, so finding the same saying twice doesn't count
  // twice.
  VellixAchievement::SetNumberOfFoundQuotations(getNumberOfFoundQuotesAchievement());
  store.SaveGameStorage();
}

int QuotationManager::getNumberOfFoundQuotes() { return Count(foundQuotations); }
int QuotationManager::getNumberOfFoundQuotesAchievement() {
  return Count(foundQuotationsAchivement);
}

int QuotationManager::GetNumberOfQuotationsForChapter(int chapter) {
  return chapter >= 0 && chapter < std::ssize(kInChapter) ? kInChapter[chapter] : 0;
}

// The chapter's first index is the sum of those before it: for chapter 2 that is 4 + 7 = 11, and
// its 7 sayings are 11 to 17.
int QuotationManager::GetNumberOfQuotationsFoundForChapter(int chapter) {
  int count = GetNumberOfQuotationsForChapter(chapter), found = 0;
  if (count == 0) return 0;
  int first = std::accumulate(kInChapter.begin(), kInChapter.begin() + chapter, 0);
  for (int i = first; i < first + count; ++i) found += IsQuoteFound(i);
  return found;
}

void QuotationManager::SetFoundQuotations() {
  foundQuotations = Stored(Found, staticQoutationsCount);
  foundQuotationsAchivement = Stored(EverFound, staticQoutationsCount);
}

// Goes up to 30 and not just to the current count, so that flags beyond it are cleared too. HasKey
// avoids creating keys that were never there. The lasting flags aren't touched.
void QuotationManager::ResetFoundQuotations() {
  SaveGameWrapper& store = SaveGameWrapper::getInstance();
  for (int i = 0; i < kMost; ++i)
    if (store.HasKey(Found(i))) store.SetInt(Found(i), 0);
  store.SaveGameStorage();
  SetFoundQuotations();
}
