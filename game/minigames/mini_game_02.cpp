#include "game/minigames/mini_game_02.h"

#include <algorithm>

#include "engine/graphics/text_mesh.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/flow/scene_doors.h"
#include "game/foundation/language_manager.h"
#include "game/input/my_input.h"
#include "game/machines/display.h"
#include "game/machines/display_camera.h"
#include "game/machines/use_machine.h"
#include "game/minigames/stops_clock.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/game_flow.h"
#include "game/play/hero.h"
#include "game/play/hud.h"
#include "game/play/stage.h"
#include "game/sound/audio.h"
#include "game/words/lexicon.h"
#include "game/words/word_craft.h"

COMPONENTS(MiniGame02);

namespace {

constexpr Rect kCase{0.11f, 0.274f, 0.78f, 0.78f};  // of the picture
constexpr float kRareLetter = 0.3f;                 // how probable one is
constexpr float kCountsDown = 3.2f;                 // seconds
constexpr float kStays = 0.1f;                      // seconds that a word stands
constexpr float kFlies = 0.5f;                      // of its clip: it is seen to shine
constexpr float kMakesRoom = 0.5f;                  // seconds
constexpr float kIsNoWord = 1.5f;                   // seconds until it is swept away
constexpr float kSheetIsLaid = 1;                   // seconds until it can be answered
constexpr size_t kLine = 22;                        // letters in a line of the poem
constexpr const char* kGold = "<color=#b87a10ff>";

}  // namespace

void MiniGame02::ChildStart() {
  mWordCraftScript->mWordFoundDelegate.Add(this, &MiniGame02::checkIfNewWordHasBeenCreated);
  mUsemachine->mSpawnWordDelegate.Add(this, &MiniGame02::newWordSpawned);
  mUsemachine->mSpawnDelayTime = 0;
  mTimesUpObject->SetActive(false);
  DisplayCamera::setViewPort(kCase);
  Run(startGameWithDelay(0));
}

// ---- the letters

std::string MiniGame02::genAllowedLetters() {
  std::string letters;
  if (Random::Real(0, 1) < kRareLetter) letters = getRandomLettersFromString(kRareLetters, 1, "");
  letters += getStringOfRandomVowels(kOffered);
  letters += getStringOfRandomConsonants(kOffered - static_cast<int>(letters.size()), kRareLetters);
  Shuffle(letters);
  return letters;
}

// ---- the hunt

Routine MiniGame02::startGameWithDelay(float time) {
  mUsemachine->noInput = true;
  co_await Seconds(time);
  wipeAllLetters();
  HoldHero();
  Stage::bars.By(*this);
  Offer(genAllowedLetters());
  clock->Fill(static_cast<int>(mTimeInSec));
  mCountDownAnimator->SetTrigger("action");
  co_await Seconds(kCountsDown);
  startGame();
}

void MiniGame02::startGame() {
  mCreatedWords.clear();
  mCurrentSpawnedWord.clear();
  mTimePassed = 0;
  mScore = 0;
  updateGUI();
  HoldHero();
  mGameStarted = true;
  mUsemachine->noInput = false;
  mUsemachine->object().GetBelow<Display>()->ActivateDisplayUse();
  HoldHero();
}

void MiniGame02::HoldHero() { Hero::heroIsUsingDisplay = true; }

void MiniGame02::ChildUpdate() {
  // A HUD's back key presses the page's own button.
  if (mShowingRetryDialog && !Hud::Instance && MyInput::MenuActivationKeyDown()) return GoHome();
  if (!mGameStarted) return;
  mTimePassed += Time::delta();
  clock->Show(mTimeInSec - mTimePassed);
  if (mTimePassed > mTimeInSec) endOfGame();
}

// ---- words

bool MiniGame02::Counts(const std::string& word) const {
  return mWordCraftScript->mLexicon->Contains(word) && std::ranges::count(mCreatedWords, word) == 0;
}

// The line is empty before the next word comes down on it. Whoever is so quick that the last one
// hasn't been read yet loses nothing.
void MiniGame02::newWordSpawned(const std::string& word) {
  if (Counts(mCurrentSpawnedWord)) FoundNewWord(mCurrentSpawnedWord);
  mCurrentSpawnedWord = word;
  wipeAllLetters(kMakesRoom);
  if (!Counts(word)) Run(SweepAwayAfter(kIsNoWord, word));
}

// Unless another one is there by then.
Routine MiniGame02::SweepAwayAfter(float time, std::string word) {
  co_await Seconds(time);
  if (word == mCurrentSpawnedWord) wipeAllLetters();
}

// Heard at every check, for as long as the word stands.
void MiniGame02::checkIfNewWordHasBeenCreated(const std::string& word, bool) {
  if (mGameStarted && word == mCurrentSpawnedWord && Counts(word)) FoundNewWord(word);
}

void MiniGame02::FoundNewWord(const std::string& word) {
  mCreatedWords.push_back(word);
  StartLightShow();
  findLettersPlayFloatAnimation(word, kStays, kFlies);
  mScore += PointsFor(word);
  updateGUI();
  if (Ref<Audio> voice = object().Get<Audio>()) voice->Sound("set");
}

int MiniGame02::PointsFor(const std::string& word) {
  return static_cast<int>(2.5f * static_cast<float>(word.size()) + 0.5f);
}

// Nobody is to take "x0" for a word that he has to set.
void MiniGame02::updateGUI() {
  mSearchTextLabel->text = Log::Join("x", mCreatedWords.size());
  mSearchTextLabel->object().SetActive(!mCreatedWords.empty());
}

// ---- the end

void MiniGame02::endOfGame() {
  mGameStarted = false;
  wipeAllLetters();
  VellixAchievement::SetNumberOfWordHunterWords(mScore);
  mUsemachine->object().GetBelow<Display>()->Close();
  mUsemachine->StopWholeWordSpawn();
  mUsemachine->noInput = true;
  HoldHero();
  Stage::noMenu.By(*this);  // its key leads home
  auto say = [](const char* what, int number) {
    return Log::Join(LanguageManager::Label(what), " ", number);
  };
  mFoundWordLabel->text = say("minigame2.words", static_cast<int>(mCreatedWords.size())) + "\n" +
                          say("minigame2.score", mScore) + "      " +
                          say("minigame2.best", VellixAchievement::GetPlayerNumberMg02WordHunter());
  poem->text = Poem();
  if (Ref<Audio> voice = object().Get<Audio>()) voice->Sound("printed");
  Run(ShowResult());
}

Routine MiniGame02::ShowResult() {
  mTimesUpObject->SetActive(true);
  co_await Seconds(kSheetIsLaid);
  mShowingRetryDialog = true;
}

// All of them, as they came, but the longest has the last word. Those with a rare letter are gold.
std::string MiniGame02::Poem() const {
  std::vector<std::string> words = mCreatedWords;
  auto longest = std::ranges::max_element(words, {}, &std::string::size);
  if (longest != words.end()) std::rotate(longest, longest + 1, words.end());
  std::string text;
  size_t line = 0;
  for (const std::string& word : words) {
    bool breaks = line + word.size() > kLine || &word == &words.back();
    if (!text.empty()) text += breaks ? "\n" : " ";
    line = breaks ? word.size() : line + word.size() + 1;
    bool rare = word.find_first_of(kRareLetters) != word.npos;
    text += rare ? Log::Join(kGold, word, "</color>") : word;
  }
  return text;
}

void MiniGame02::Again() {
  if (!std::exchange(mShowingRetryDialog, false)) return;
  mTimesUpObject->SetActive(false);
  Stage::noMenu.LetGo(*this);
  Run(startGameWithDelay(0));
}

void MiniGame02::GoHome() {
  if (mTimesUpObject->active() && !std::exchange(mShowingRetryDialog, false)) return;
  if (Ref<GameFlow> menu = GameFlow::Instance()) menu->LoadMainMenu();
  else PreLoadMainMenu::Load();  // play has begun right here
}

void MiniGame02::Check(Proof& proof) {
  MiniGameBase::Check(proof);
  proof.Expect(mTimeInSec > 0, "mTimeInSec", "some seconds");
  proof.Expect(bool(clock), "clock", "a StopsClock");
  proof.Expect(bool(mSearchTextLabel), "mSearchTextLabel", "a TextMesh that counts the words");
  proof.Expect(mTimesUpObject && mFoundWordLabel && poem, "mTimesUpObject",
               "a page with the texts \"mFoundWordLabel\" and \"poem\"");
  proof.ExpectParameter(mCountDownAnimator, "action", "mCountDownAnimator");
}
