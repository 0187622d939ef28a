/*
 * Deals random letters to the machine, and removes words from the stage once they have counted or
 * failed. A found word is doubled: copies of its letters ride away on a Float_Animation, while the
 * originals stand a little longer and are then faded by a coroutine. The flags set on those
 * originals keep a general wipe from touching them in between. The derived games supply their own
 * start and frame steps, and call these helpers from there.
 */
#include "game/minigames/mini_game_base.h"

#include "engine/random.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "game/machines/use_machine.h"
#include "game/minigames/float_animation.h"
#include "game/minigames/lightshow.h"
#include "game/play/menu.h"
#include "game/scrambler/word_scrambler.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/made_letter.h"
#include "game/words/word_craft.h"

COMPONENTS(MiniGameBase);

namespace {

constexpr float kFloats = 5;       // seconds
constexpr float kFades = 0.5f;     // seconds after it has set off
constexpr float kStandsOn = 1.5f;  // seconds, while it fades
constexpr int kSwaps = 10;         // of two letters, each time that they are mixed

}  // namespace

// ---- letters by chance

std::string MiniGameBase::getRandomLettersFromString(std::string abc, int numberOfLetters,
                                                     const std::string& exclude) {
  // The exclusions go first, so they can't use up a draw.
  std::erase_if(abc, [&exclude](char letter) { return exclude.find(letter) != exclude.npos; });
  std::string letters;
  // Each letter drawn is taken out of the local copy, so an alphabet without duplicates gives
  // different letters. When it runs out the result is shorter than asked: six vowels wanted gives
  // five. A count of zero or less gives an empty string.
  while (numberOfLetters-- > 0 && !abc.empty()) {
    int place = Random::Int(0, static_cast<int>(abc.size()));
    letters += abc[place];
    abc.erase(place, 1);
  }
  return letters;
}

std::string MiniGameBase::getStringOfRandomVowels(int numberOfLetters) {
  return getRandomLettersFromString("ieauo", numberOfLetters, "");
}
std::string MiniGameBase::getStringOfRandomConsonants(int numberOfLetters,
                                                      const std::string& exclude) {
  return getRandomLettersFromString("bcdfghjklmnpqrstvwxyz", numberOfLetters, exclude);
}

std::string MiniGameBase::getStringOfRandomLetters(int numberOfLetters,
                                                   const std::string& exclude) {
  return getRandomLettersFromString("abcdefghijklmnopqrstuvwxyz", numberOfLetters, exclude);
}

void MiniGameBase::Shuffle(std::string& letters) {
  int count = static_cast<int>(letters.size());
  // Swapping only changes the order, so the letters on offer stay the same. Both places may
  // coincide, which leaves that swap without effect.
  for (int i = 0; i < kSwaps; ++i)
    std::swap(letters[Random::Int(0, count)], letters[Random::Int(0, count)]);
}

// ---- the play

// Whoever began here, and not in the menu, plays it as well.
void MiniGameBase::Create() {
  Menu::mMiniGame = true;
  Menu::mMiniGameSceneIndex = number();
}

void MiniGameBase::Start() {
  // Must come before ChildStart, where the derived games add their listeners to this object.
  mWordCraftScript = WordCraft::Instance();
  ChildStart();
}

void MiniGameBase::Offer(const std::string& letters) {
  mUsemachine->activeAtStart = true;
  // The letters are set before the reconfiguration that is to show them.
  mUsemachine->allowedWords = letters;
  mUsemachine->StartReconfiguration();
}

void MiniGameBase::findLettersPlayFloatAnimation(const std::string& word, float destroyLettertime,
                                                 float floatingSpeed) {
  // A negative index means that the word isn't among the horizontal ones; then nothing is
  // instantiated and its letters are left alone.
  int index = WordCraft::GetHWCI(word);
  Ref<Object> made = index < 0 ? nullptr : Instantiate(mFloatAnimationPrefab);
  if (!made) return;
  std::vector<Ref<Object>> copies;
  for (const Ref<Letter>& letter : WordCraft::horizontalWordsLetters[index]) {
    LetterBehaviour& body = *letter->letterBehaviour;
    // The copy starts exactly where the original stands, so the flight seems to begin from the
    // word itself.
    if (Ref<LetterBehaviour> copy =
            MakeLetter(letter->thisLetter[0], body.transform().position(), false)) {
      copy->Take(*this);
      copy->letterScript->horizontalWCIndex = WordCraft::specialWcIndex;  // it shines
      copy->letterScript->LightLetter(0, "activate", 0);
      copy->GoToFadeOutDelayed(kFades);
      copies.emplace_back(copy->originalParent->object());
    }
    // wipeAllLetters passes over letters with ignoreAllUpdates, so from here on FadeAfter has to
    // remove them.
    body.ignoreAllUpdates = body.taken = true;  // no Lie takes it
    body.Settle();
  }
  // The list is passed by value, so the coroutine keeps its own references while the shared one
  // may change.
  Run(FadeAfter(WordCraft::horizontalWordsLetters[index], destroyLettertime));
  Ref<Float_Animation> flight = made->Get<Float_Animation>();
  // PlayAnimation skips the clip if no objects were bound, hence this order.
  flight->BindObjects(copies);
  flight->PlayAnimation(true, kFloats, floatingSpeed);
}

// Until then the word stands, and does what it does.
Routine MiniGameBase::FadeAfter(std::vector<Ref<Letter>> letters, float seconds) {
  co_await Seconds(seconds);
  for (const Ref<Letter>& letter : letters) {
    // A letter may have gone during the wait, so each is checked again before it is touched.
    if (!IsThere(letter)) continue;
    letter->letterBehaviour->GoToFadeOutDelayed(0);
    letter->letterBehaviour->DestroyLetterAfter(kStandsOn, "");
  }
}

bool MiniGameBase::IsThere(const Ref<Letter>& letter) {
  return letter && letter->letterBehaviour && !letter->letterBehaviour->letterDestroyed;
}

// They are struck out, wherever they are. Those that float away, or are being eaten, go by
// themselves.
void MiniGameBase::wipeAllLetters(float stands_on) {
  if (WordScrambler::mInstanceMe) WordScrambler::mInstanceMe->CancelScramble();
  for (const Ref<LetterBehaviour>& letter : FindAll<LetterBehaviour>()) {
    if (letter->letterDestroyed || letter->ignoreAllUpdates || letter->letterScript->carved())
      continue;
    // The last argument grows with the time: 1.5 seconds give 0.5.
    letter->DestroyLetterAfter(stands_on, "censor", stands_on / 3);
  }
}

void MiniGameBase::StartLightShow() {
  // The lights are optional, and Check doesn't ask for them.
  if (mLightShow) mLightShow->StartLightShow();
}

void MiniGameBase::Check(Proof& proof) {
  proof.Expect(bool(mUsemachine), "mUsemachine", "the machine that deals the letters");
  proof.Expect(bool(mFloatAnimationPrefab), "mFloatAnimationPrefab",
               "a template with a Float_Animation");
}
