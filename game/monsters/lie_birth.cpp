// How a Lie comes out of its word.
#include "game/monsters/lie.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/words/word_monster.h"

namespace {

// Seconds from the moment at which it comes to life:
constexpr float kStands = 0.1f;   // its letters no longer push it away,
constexpr float kIsKnown = 1.6f;  // and it has the tag by which others know it

bool IsWhole(const WordCraft::Letters& letters) {
  return std::all_of(letters.begin(), letters.end(), [](const Ref<Letter>& letter) {
    return letter && !letter->letterBehaviour->letterDestroyed;
  });
}

// Back into play, as if the word had never been found.
void Release(Letter& letter) {
  LetterBehaviour& body = *letter.letterBehaviour;
  body.SetBuildingLieFailed(true);
  body.SetShouldBePartOfLie(false);
  body.buildingMonster = false;
  body.LetGo(*WordCraft::Instance());
  body.object().SetLayer(World::letter);
  letter.WcTriggerEnabled(true);
  letter.letterActive = !body.letterDestroyed;  // a broken one must not spell the word again
  letter.AddLetterToWC();
}

// The Lie needs its letters until it lives: if one is destroyed before, there will be no Lie.
Routine Wake(Ref<Object> made, WordMonster::Letters lieLetters) {
  Ref<Lie> lieScript = made->Get<Lie>();
  lieScript->justMonsterSprites->SetActive(false);
  for (const Ref<Letter>& letter : lieLetters) {
    letter->letterBehaviour->SetBuildingLieFailed(false);
    letter->letterBehaviour->SetShouldBePartOfLie(true);
  }
  co_await Seconds(WordMonster::kComesToLife);
  if (lieScript) lieScript->object().SetActive(true);
  co_await EndOfFrame();
  if (lieScript && IsWhole(lieLetters)) {
    WordCraft::Instance()->HideLetters(lieLetters);
    lieScript->madeOf = lieLetters;
    lieScript->enableColliders = false;
    lieScript->MakeKinematic();
    lieScript->GoToBuildUp();
    if (!lieScript->lieDied) lieScript->justMonsterSprites->SetActive(true);
    lieScript->Run(lieScript->EnableAllColliders(true, kStands, false));
    co_await Seconds(kIsKnown);
    if (lieScript) lieScript->object().SetTag("lie_monster");
  } else if (lieScript) {
    lieScript->object().SetActive(false);
    for (const Ref<Letter>& letter : lieLetters)
      if (letter) {
        Ref<WordCraft> words = WordCraft::Instance();
        words->Run(words->ResetAllAnimations(letter, 0));
        Release(*letter);
      }
  }
}

const Register<WordMonster> word{
    {"lie",
     {.figure = "monsters/lie",
      .letter = 1,
      .above = -1,
      .eats_words = true,
      .way_on = Lie::WayOn,
      .places = [](const Object& figure) { return figure.Get<Lie>()->lieAnimatedLetters; },
      .wake = Wake}}};

}  // namespace
