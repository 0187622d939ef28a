// Words that need no thing: plain ones, which only light up, and found ones, which are kept for
// good.
#include <array>

#include "engine/time/time.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/lexicon.h"
#include "game/words/own_word.h"
#include "game/words/word_craft.h"

namespace {

constexpr float kGetsThere = 2;  // seconds after he has come in, unless he touches a letter earlier
constexpr size_t kShort = 3;     // letters: such words have too many neighbours

}  // namespace

// Of several copies only one is lit; when it breaks, it is another one's turn.
void WordCraft::CompareJustWord(int index) {
  const std::string word = justWords[index];
  for (int i = 0; DoesIndexStillExist(i); ++i) {
    if (horizontalWordCrafts[i] != word) continue;
    int mark = horizontalWordsLetters[i][0]->justWordsHorizontalIndex;
    if (mark < -1 || (mark >= 0 && mark < justWords.size() && justWords[mark] == word)) return;
  }
  if (just_words_lit_[index]) ForgetJustWord(index);
  int number = GetHWCI(word);
  just_words_lit_[index] = number >= 0;
  if (number >= 0) LightJustWord(index, number);
}

// Its letters go dark with the end of the check, unless another word has them by then.
void WordCraft::ForgetJustWord(int index) {
  for (const Ref<Letter>& letter : letterScripts)
    if (letter && letter->justWordsHorizontalIndex == index) letter->justWordsHorizontalIndex = -1;
}

void WordCraft::LightJustWord(int index, int hWcI) {
  const Letters& letters = horizontalWordsLetters[hWcI];
  for (const Ref<Letter>& letter : letters) {
    letter->justWordsHorizontalIndex = index;
    letter->horizontalWCToFarIndex = -1;
  }
  AnimateLetters(letters, "justWord", 0, false);
  PlayWordCraftSound("plain", WordCenter(hWcI));
}

// ---- found words

bool WordCraft::CountsAsFound(const std::string& word) const {
  return mLexicon->Contains(word) && !already_crafted_.contains(word);
}

bool WordCraft::IsWordCrafted(const std::string& word) const {
  return GetHWCI(word) >= 0 && CountsAsFound(word);
}

bool WordCraft::IsWord(const std::string& word) const {
  return mLexicon->Contains(word) || DrivesAThing(word);
}

// What stands there before he touches a letter is nobody's find.
void WordCraft::LeaveOutScenery() {
  const Ref<Transform> touched =
      World::letterLifted ? World::letterLifted : World::letterBeingTouched;
  auto is_touched = [&](const Ref<Letter>& letter) { return letter->masterTransform == touched; };
  for (int i = 0; DoesIndexStillExist(i); ++i)
    if (std::ranges::none_of(horizontalWordsLetters[i], is_touched))
      already_crafted_.insert(horizontalWordCrafts[i]);
  if (touched) began_ = -kGetsThere;
}

// Tells of each word once for every allowed word; that only matters to those who listen.
void WordCraft::OfferFoundWords() {
  if (World::segment && Time::now() < began_ + kGetsThere) LeaveOutScenery();
  int times = std::max(allowedWords.size(), 1);
  for (int time = 0; time < times && (time == 0 || !mWordFoundDelegate.empty()); ++time)
    for (int i = 0; DoesIndexStillExist(i); ++i) {
      const std::string& word = horizontalWordCrafts[i];
      const Letters& letters = horizontalWordsLetters[i];
      if (IsScenery(letters) || std::ranges::any_of(letters, &Letter::frail)) continue;
      const char* instead = OwnWord::Of(word).counts_as;
      const bool refused = IsRefused(i);
      if (!refused && CountsAsFound(word)) AddToCreatedWords(word);
      else if (!refused && instead && !allowedWords.empty()) AddToCreatedWords(instead);
      else if (refused || IsBackwards(word)) mWordFoundDelegate(word, false);
    }
}

bool WordCraft::ActsAnywhere(const std::string& word) {
  const std::array lists{&goldenWords, &whiteBubbleWords, &worldEasterEggWords,
                         &heroEasterEggReactionsWords, &heroEasterEggTransformWords};
  return TransformerWordcraft(word) ||
         std::ranges::any_of(lists, [&word](const WordList* list) { return list->Contains(word); });
}

bool WordCraft::ActsHere(const std::string& word) {
  return DrivesAThing(word) || ActsAnywhere(word);
}

bool WordCraft::IsBackwards(const std::string& word) {
  return !DrivesAThing(word) && DrivesAThing({word.rbegin(), word.rend()});
}

int WordCraft::OutOfPlace(const std::string& row, const std::string& aside) {
  if (row.size() <= kShort || ActsHere(row)) return -1;
  auto without = [](std::string word, size_t letter) { return word.erase(letter, 1); };
  for (const std::string& entry : allowedWordsBackup)
    for (const std::string& wanted : Alternatives(entry))
      for (size_t i = 0; i < wanted.size(); ++i) {
        const std::string rest = without(wanted, i);
        if (size_t left = aside.find(wanted[i]); row == rest && left != aside.npos)
          return static_cast<int>(row.size() + left);
        for (size_t at = 0; at < row.size(); ++at)
          if (row[at] == wanted[i] && without(row, at) == rest) return static_cast<int>(at);
      }
  return -1;
}

void WordCraft::AddToCreatedWords(const std::string& name) {
  if (WORLD_BUILDING_UP) return;
  // Such a build shows every found word in the player's language too.
  if (DeveloperCfg::ShouldUseAsiaTranslations()) {
    const LanguageManager& language = LanguageManager::GetInstance();
    if (language.IsAsianLanguage() && language.GetAllWordTranslation(name).empty()) return;
  }
  bool newWord = mCreatedWords.insert(name).second;
  if (newWord) {
    VellixAchievement::SetNumberOfCraftedWords(static_cast<int>(mCreatedWords.size()));
    SaveGameWrapper::getInstance().SetDictionary("FoundWords", mCreatedWords);
  }
  mWordFoundDelegate(name, newWord);
}

void WordCraft::SetWordsAlreadyCraftedInScene(const std::vector<std::string>& words) {
  already_crafted_ = {words.begin(), words.end()};
}

// ---- words that change their kind

void WordCraft::RemoveFromJustWords(const std::string& word) {
  int index = justWords.IndexOf(word);
  if (index < 0) return;
  justWords.RemoveAt(index);
  just_words_lit_.erase(just_words_lit_.begin() + index);
  ForgetJustWord(index);
  for (const Ref<Letter>& letter : letterScripts)  // the words behind it have moved up
    if (letter && letter->justWordsHorizontalIndex > index) --letter->justWordsHorizontalIndex;
}

// Puts another entry in the place of an allowed one; says which, or -1 when there was none.
int WordCraft::SwitchEntry(const std::string& word, const std::string& toWord,
                           bool keepSwitchAfterDeath) {
  int entry = allowedWords.IndexOf(word);
  if (entry < 0) return -1;
  allowedWords[entry] = toWord;
  if (keepSwitchAfterDeath) savedAllowedWords.at(entry) = toWord;
  return entry;
}

void WordCraft::SwitchAllowedToJustWord(const std::string& word, const std::string& toWord,
                                        bool keepSwitchAfterDeath) {
  if (SwitchEntry(word, toWord, keepSwitchAfterDeath) < 0) return;
  for (const std::string& alternative : Alternatives(word)) {
    if (alternative == toWord) continue;
    justWords.push_back(alternative);
    just_words_lit_.push_back(false);
  }
}

// Its entry stays, so that all others keep their things, and no word matches it.
void WordCraft::RemoveWcWordFromWc(const std::string& word) {
  int entry = allowedWords.IndexOf(word);
  if (entry < 0) return;
  SwitchAllowedToJustWord(word, "", false);
  DarkenEntry(entry);
}

void WordCraft::SwitchJustWordToAllowed(const std::string& word, const std::string& toWord,
                                        bool keepSwitchAfterDeath) {
  int entry = SwitchEntry(word, toWord, keepSwitchAfterDeath);
  if (entry < 0) return;
  DarkenEntry(entry);
  for (const std::string& alternative : Alternatives(toWord)) RemoveFromJustWords(alternative);
}
