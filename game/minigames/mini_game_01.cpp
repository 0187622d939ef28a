#include "game/minigames/mini_game_01.h"

#include <algorithm>

#include "engine/graphics/text_mesh.h"
#include "engine/input/input.h"
#include "engine/resources/proof.h"
#include "game/foundation/part_of.h"
#include "game/foundation/random_tools.h"
#include "game/machines/use_machine.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/hero.h"
#include "game/sound/audio.h"
#include "game/words/other_word.h"
#include "game/words/word_craft.h"
#include "game/world/hidden_word.h"

namespace {

// What a finger touches in order to be asked for another word.
class Cloth : public PartOf<MiniGame01> {
 public:
  void PointerDown() override { whole().Pass(); }

 private:
  BOOST_DESCRIBE_CLASS(Cloth, (Component), (), (), ())
};

COMPONENTS(MiniGame01, Cloth);

// What is stored.
constexpr const char* kFound = "mg01_foundwords";
constexpr const char* kAllFound = "PlayerUnlockedMG01";
constexpr int kYes = 111;

// Seconds until the next word, and what happens then, one after the other.
constexpr float kAtOnce = 0.1f;
constexpr float kApplause = 3;
constexpr float kSignUnfolds = 0.1f;
constexpr float kOldLettersGo = 0.4f;
constexpr float kRests = 0.5f;

// The first words of a visit are short and can be spelled with what is offered, or the machine
// seems broken. Whoever has found so many knows what the Lie is there for.
constexpr int kEasyOnes = 3;
constexpr size_t kShort = 5;
constexpr int kTries = 200;

constexpr float kWordStands = 2.5f;  // seconds, once it is found
constexpr float kCloth = 25;         // units: whatever is longer is written smaller

}  // namespace

void MiniGame01::ChildStart() {
  mEasterEggsFound = SaveGameWrapper::getInstance().GetDictionary(kFound);
  CollectWords();
  checkIfAllWordAreFound();
  mUsemachine->activeAtStart = true;
  mWordCraftScript->mWordFoundDelegate.Add(this, &MiniGame01::HearOf);
  mGenNewWord_CoRoutine = Run(generateNewSearchWordAfter(kAtOnce));
}

void MiniGame01::CollectWords() {
  mEasterEggWords = HiddenWord::Collection();
  VellixAchievement::NUMBER_OF_EASTEREGGS = static_cast<int>(mEasterEggWords.size());
  std::erase_if(mEasterEggWords,
                [&](const std::string& word) { return mEasterEggsFound.contains(word); });
}

// ---- the next word

Routine MiniGame01::generateNewSearchWordAfter(float time) {
  mUsemachine->noInput = true;
  co_await Seconds(time);
  generateNewSearchWord();
  co_await Seconds(kSignUnfolds);
  mUsemachine->noInput = false;
  co_await Seconds(kOldLettersGo);
  wipeAllLetters();
  co_await Seconds(kRests);
  mGenNewWord_CoRoutine = {};
}

void MiniGame01::generateNewSearchWord() {
  if (mEasterEggWords.empty()) CollectWords();
  if (mEasterEggWords.empty()) return;
  std::string letters;
  for (int tries = found_here_ < kEasyOnes ? kTries : 1; tries > 0; --tries) {
    mSearchWord = myClasses::MyRandom::RandomElement(mEasterEggWords);
    letters = genAllowedLetters(mSearchWord);
    bool spelled = mSearchWord.find_first_not_of(letters) == mSearchWord.npos;
    bool patient = tries > kTries / 2;  // only long ones may be left to find
    if (spelled && (mSearchWord.size() <= kShort || !patient)) break;
  }
  mSolutionFound = false;
  // A whole word sweeps away what was tried before it, and single letters are put before that.
  mUsemachine->letterSelectionCount = static_cast<int>(mSearchWord.size());
  Offer(letters);
  Ask();
  if (Ref<OtherWord> asked = object().GetBelow<OtherWord>()) asked->awaited = mSearchWord;
}

void MiniGame01::Ask() {
  TextMesh& label = *mSearchTextLabel;
  label.text = mSearchWord;
  for (char& letter : label.text) letter = static_cast<char>(letter - 'a' + 'A');
  float width = Measure(label.text, label.style()).x;
  label.transform().SetLocalScale(vec2(std::min(1.0f, kCloth / width)));
}

std::string MiniGame01::genAllowedLetters(const std::string& word) {
  std::string letters, rest = word, exclude = kRareLetters;
  for (char rare : exclude)
    if (word.find(rare) != word.npos) letters += rare;
  letters += getStringOfRandomVowels(kOffered);
  std::erase_if(rest, [&](char letter) { return letters.find(letter) != letters.npos; });
  if (!rest.empty()) {
    char one = myClasses::MyRandom::RandomElement(rest);
    letters += one;
    exclude += one;
  }
  letters += getStringOfRandomConsonants(kOffered - static_cast<int>(letters.size()), exclude);
  Shuffle(letters);
  return letters;
}

// ---- one frame

void MiniGame01::ChildUpdate() {
  if (Input::Pressed(Key::N) || Input::Pressed(Key::PadLeft)) Pass();
}

// As soon as it stands there, before the Lie sees it.
void MiniGame01::HearOf(const std::string& word, bool) {
  if (!mSolutionFound && word == mSearchWord && mWordCraftScript->IsWordCrafted(word))
    solutionFound();
}

void MiniGame01::Pass() {
  if (!mSearchWord.empty() && !mGenNewWord_CoRoutine && !Hero::heroIsUsingDisplay)
    mGenNewWord_CoRoutine = Run(generateNewSearchWordAfter(kAtOnce));
}

void MiniGame01::solutionFound() {
  mSolutionFound = true;
  ++found_here_;
  findLettersPlayFloatAnimation(mSearchWord, kWordStands, 1);
  StartLightShow();
  if (Ref<Audio> voice = object().Get<Audio>()) voice->Sound("found");
  mGenNewWord_CoRoutine.Stop();
  mGenNewWord_CoRoutine = Run(generateNewSearchWordAfter(kApplause));
  std::erase(mEasterEggWords, mSearchWord);
  mEasterEggsFound.insert(mSearchWord);
  checkIfAllWordAreFound();
}

// Then it begins anew.
void MiniGame01::checkIfAllWordAreFound() {
  int found = static_cast<int>(mEasterEggsFound.size());
  VellixAchievement::SetNumberOfCraftedEasterEggsMG01(found);
  SaveGameWrapper& saves = SaveGameWrapper::getInstance();
  if (mEasterEggWords.empty()) {
    mEasterEggsFound.clear();
    saves.SetInt(kAllFound, kYes);
  }
  saves.SetDictionary(kFound, mEasterEggsFound);
  saves.SaveGameStorage();
}

void MiniGame01::Check(Proof& proof) {
  MiniGameBase::Check(proof);
  proof.Expect(bool(mSearchTextLabel), "mSearchTextLabel", "a TextMesh that asks for the word");
}
