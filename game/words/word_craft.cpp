/*
 * Sorts the letters in segmentLetters into words at every check and tries each word against what
 * it may do. GetWords fills horizontalWordCrafts and horizontalWordsLetters side by side, so one
 * index is a word's number in both; the comparisons go by these numbers, and only after them are
 * letters put out that no mark calls for. Create has to come first, since it empties the static
 * lists and starts the repeated check. Frame moves letters in between, from what the last check
 * left.
 */
#include "game/words/word_craft.h"

#include <stdexcept>

#include "engine/resources/text.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/lexicon.h"
#include "game/words/own_word.h"
#include "game/words/word_grouping.h"
#include "game/words/word_monster.h"

COMPONENTS(WordCraft);

namespace {

constexpr float kFirstCheck = 1;        // second: letters have come to rest
constexpr float kCheckInterval = 0.3f;  // seconds

PlacedLetter Place(const Letter& letter) {
  return {letter.transform().position().x, letter.TriggerBounds(),
          letter.letterActive && !letter.pulledOut && letter.active(),
          static_cast<bool>(letter.letterBehaviour), letter.settled};
}

// What he holds over his head may touch a word that lies up there.
bool HeroCarriesSome(const WordCraft::Letters& letters) {
  return World::letterLifted &&
         std::ranges::find(letters, World::letterLifted, &Letter::masterTransform) != letters.end();
}

// Keeps the letters from "from" up to, but without, "end". Both lists are cut at the same places,
// so each letter has to stand for exactly one character; the callers check that. Those cut off get
// -1, so WordOf finds no word for them: of "rhope" with 1 and 5, the r loses its number and "hope"
// stays.
void KeepOnly(size_t from, size_t end, std::string& word, WordCraft::Letters& letters) {
  for (size_t i = 0; i < letters.size(); ++i)
    if (i < from || i >= end) letters[i]->horizontalListIndex = -1;
  letters = WordCraft::Letters(letters.begin() + from, letters.begin() + end);
  word = word.substr(from, end - from);
}

}  // namespace

Ref<WordCraft> WordCraft::Instance() {
  Ref<Object> world = FindTagged("world");
  Ref<WordCraft> words = world ? world->Get<WordCraft>() : nullptr;
  if (!words)
    throw std::runtime_error("nobody reads words here: give the scene a {\"template\": \"world\"}");
  return words;
}

void WordCraft::Create() {
  segmentLetters.clear();
  letterScripts.clear();
  horizontalWordCrafts.clear();
  horizontalWordsLetters.clear();
  // The entries are static and may still be those of the engine before; empty lists put them out
  // and drop them.
  ConfigureSegment({}, {}, {});
  wordcraftCached = usingScrambler = false;
  CallEvery(kFirstCheck, kCheckInterval, &WordCraft::CheckWordCrafts);

  World::inactiveSonarPositions = {-200, -700, 0};
  GetLightCircles();
  InitializeEasterEggs();

  mCreatedWords = SaveGameWrapper::getInstance().GetDictionary("FoundWords");
  // A scene that was opened without the menu leaves its own to the next ones.
  if (!Menu::mLexicon) Menu::mLexicon = std::make_shared<Lexicon>();
  mLexicon = Menu::mLexicon;
}

// The old entries and plain words go dark first, while the lists that their indexes point into are
// still the old ones.
void WordCraft::ConfigureSegment(List<std::string> allowed, List<Ref<Object>> things,
                                 List<std::string> just) {
  began_ = Time::now();
  strays.clear();
  for (int i = 0; i < std::ssize(entries_); ++i) DarkenEntry(i);
  for (int i = 0; i < std::ssize(just_words_lit_); ++i)
    if (just_words_lit_[i]) ForgetJustWord(i);
  // These are copies, taken before the move below empties the parameter; later changes to the
  // shared list don't reach them.
  allowedWordsBackup = savedAllowedWords = {allowed.begin(), allowed.end()};
  allowedWords = std::move(allowed);
  staticWCAssets = std::move(things);
  justWords = std::move(just);
  entries_.assign(allowedWords.size(), {});
  just_words_lit_.assign(justWords.size(), false);
}

void WordCraft::Frame() {
  if (!usingScrambler && keepTogetherAllowed) KeepWordsTogether();
  if (!usingScrambler) DrawNearWord();
}

// ---- one check, from top to bottom

void WordCraft::CheckWordCrafts() {
  // While the play stands still, the words and their numbers stay as they were.
  if (Time::scale() == 0) return;
  held_count_ = 0;
  GetWords();
  FindNearWord();
  CompareWords();
  for (const Ref<Letter>& letter : letterScripts) {
    if (!letter) continue;
    Darken(*letter);
    if (letter->letterBehaviour && letter->is_in_known_word()) letter->letterBehaviour->ComeLoose();
  }
  wordcraftCached = true;
}

void WordCraft::GetWords() {
  // Letters that are gone have to leave first, since Place looks into each one.
  std::erase_if(segmentLetters, [](const Ref<Letter>& letter) { return !letter; });
  static std::vector<PlacedLetter> placed;  // they all keep their memory: this runs all the time
  placed.clear();
  // Each letter gets a place here, even one that can't take part now, so that an index in the
  // grouping is also an index in segmentLetters.
  for (const Ref<Letter>& letter : segmentLetters) placed.push_back(Place(*letter));
  const WordGrouping& grouping = GroupWords(placed);

  letterScripts.clear();
  for (int i : grouping.order) {
    letterScripts.push_back(segmentLetters[i]);
    letterScripts.back()->horizontalListIndex = grouping.word_of[i];
  }
  horizontalWordCrafts.assign(grouping.words.size(), "");
  // Unlike the assign above, this keeps the old letters in the inner lists, so each of them is
  // cleared before it is filled.
  horizontalWordsLetters.resize(grouping.words.size());
  for (size_t word = 0; word < grouping.words.size(); ++word) {
    horizontalWordsLetters[word].clear();
    for (int i : grouping.words[word]) {
      // A letter may add more than one character, which is why the two cuts below compare the
      // sizes first.
      horizontalWordCrafts[word] += segmentLetters[i]->thisLetter;
      horizontalWordsLetters[word].push_back(segmentLetters[i]);
    }
    DropStrays(horizontalWordCrafts[word], horizontalWordsLetters[word]);
    ReadApart(horizontalWordCrafts[word], horizontalWordsLetters[word]);
  }
  // The sorted order comes last: the indexes of the grouping count in the old one.
  segmentLetters = letterScripts;
}

// RHOPE is a HOPE where an r is left over, if HOPE is waited for. A FAIR hides no AIR.
void WordCraft::DropStrays(std::string& word, Letters& letters) {
  if (strays.empty() || letters.size() != word.size() || ActsHere(word)) return;
  // Only strays at the two ends may go. In a word of nothing but strays both are npos, the inner
  // loop never runs, and the word stays whole.
  const size_t first = word.find_first_not_of(strays), last = word.find_last_not_of(strays);
  // The longest rest is tried first for each beginning. With "r" as a stray, "rhope" gives first 1
  // and last 4: "rhope" is tried, then "hope". "fair" gives 0 and 2, so "fair" and "fai" are
  // tried, but never "air".
  for (size_t from = 0; from < word.size() && from <= first; ++from)
    for (size_t end = word.size(); end > last; --end) {
      const std::string rest = word.substr(from, end - from);
      if (DrivesAThing(rest) || TransformerWordcraft(rest))
        return KeepOnly(from, end, word, letters);
    }
}

// NOLIE is a LIE beside a NO, which is read again as soon as that has come to life.
void WordCraft::ReadApart(std::string& word, Letters& letters) const {
  for (const auto& [own, monster] : Register<WordMonster>::All()) {
    // A row that is a word itself is never split, and the word inside it has to be one that comes
    // alive here.
    if (!monster.eats_words || word.size() <= own.size() || letters.size() != word.size() ||
        IsWord(word) || !TransformerWordcraft(own))
      continue;
    // For "nolie" and "lie" this is 2: "no" is looked up as an antonym, and the letters from 2 to
    // 5 stay. In "lieno" the same rest stands behind, and 0 to 3 stay.
    const size_t rest = word.size() - own.size();
    if (word.ends_with(own) && mLexicon->ContainsAntonym(word.substr(0, rest)))
      return KeepOnly(rest, word.size(), word, letters);
    if (word.starts_with(own) && mLexicon->ContainsAntonym(word.substr(own.size())))
      return KeepOnly(0, own.size(), word, letters);
  }
}

void WordCraft::CompareWords() {
  CompareSpecialWords();
  OfferFoundWords();
  // The list of allowed words is shared and may have grown or shrunk since the last check; new
  // entries begin empty.
  entries_.resize(allowedWords.size());
  for (int i = 0; i < allowedWords.size(); ++i) CompareAllowedWord(i);
  // Waits until every entry has been compared.
  DestroyCopies();
  just_words_lit_.resize(justWords.size());
  for (int i = 0; i < justWords.size(); ++i) CompareJustWord(i);
}

void WordCraft::CompareSpecialWords() {
  Ref<Hero> hero = World::myHeroController;
  // The end is asked for anew in each round, not counted beforehand.
  for (int i = 0; DoesIndexStillExist(i); ++i) {
    const std::string& word = horizontalWordCrafts[i];
    // A word with the letter that he holds up is passed over for this check only; once he lets go,
    // a later one can bring it to life.
    if (TransformerWordcraft(word) && !HeroCarriesSome(horizontalWordsLetters[i]))
      SwitchSpecialWordCrafts(word, i);
    CheckLightWord(i);
    CheckWorldEasterEggs(i);
    if (hero && hero->heroIsgrounded) CheckHeroEasterEggs(i);
  }
  // What is broken can be told only after the loop has shown every word.
  DarkenBrokenLightWords();
  ResetBrokenEasterEggs();
}

void WordCraft::SwitchSpecialWordCrafts(const std::string& word, int hWcI) {
  // A word with a handler of its own goes there instead of becoming a monster in the usual way.
  if (auto leave = OwnWord::Of(word).stands) leave(*this, hWcI);
  else BuildMonster(word, hWcI);
}

// ---- words by number

int WordCraft::GetHWCI(const std::string& word) {
  // If a word is spelled twice, the one with the lower number is found.
  auto found = std::find(horizontalWordCrafts.begin(), horizontalWordCrafts.end(), word);
  return found == horizontalWordCrafts.end()
             ? -1
             : static_cast<int>(found - horizontalWordCrafts.begin());
}

std::optional<int> WordCraft::WordOf(const Letter& letter) {
  int word = letter.horizontalListIndex;
  // The sign has to be checked here, because DoesIndexStillExist looks at the upper end only and
  // says yes to -1.
  return word >= 0 && DoesIndexStillExist(word) ? std::optional(word) : std::nullopt;
}

// Works on copies, so the lists of the check keep the carved letter. A number out of range throws.
// Only the first letter is ever taken off, with as many characters as it stands for.
std::pair<std::string, WordCraft::Letters> WordCraft::LooseWord(int index) {
  std::string word = horizontalWordCrafts.at(index);
  Letters letters = horizontalWordsLetters.at(index);
  if (Ref<Letter> first = letters.front(); first && first->carved() && !first->is_in_shown_word()) {
    word.erase(0, first->thisLetter.size());
    letters.erase(letters.begin());
  }
  return {word, letters};
}

// The word itself stays in both lists, so the numbers of the others don't shift before the next
// check.
void WordCraft::ResetHorizontalListIndexes(int hwci) {
  for (const Ref<Letter>& letter : horizontalWordsLetters.at(hwci))
    if (letter) letter->horizontalListIndex = -1;
}

WordList WordCraft::GetWordsFromTxt(const std::string& path) {
  Loaded<TextFile> file = Load<TextFile>(path);
  // A file that can't be loaded gives an empty list, not an error.
  return file ? WordList(file->text) : WordList();
}
