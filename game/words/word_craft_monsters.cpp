// Words that turn into monsters. Their letters glide into the figure that the word becomes, and are
// parked out of sight when it comes to life.
#include "engine/animation/animator.h"
#include "game/environment/moving_platform_parenting.h"
#include "game/foundation/special_prefabs.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/monster_build_up.h"
#include "game/words/own_word.h"
#include "game/words/word_craft.h"
#include "game/words/word_monster.h"
#include "game/world/simple_animation_events.h"

namespace {

constexpr float kGlideSpeed = 2;        // share of the way, a second
constexpr float kLettersParked = 1.8f;  // and from then on
constexpr float kMonsterColor = 0.5f;
constexpr float kStirs = 1.5f;  // seconds after the word that it sleeps in

// It sleeps until its letters have reached it.
Ref<Object> MakeSleeping(const WordMonster& monster, const WordCraft::Letters& letters) {
  // The figure is placed from one chosen letter of the word. `aside` counts in units, `above` in
  // that letter's `halfscale.y`: with 2 and a half scale of 0.5 it lies 1 unit higher.
  const LetterBehaviour& beside = *letters[monster.letter]->letterBehaviour;
  vec3 offset(monster.aside, monster.above * beside.halfscale.y, 0);
  Ref<Object> made = InstantiateInactive(SpecialPrefabs::Listed(monster.figure),
                                         beside.transform().position() + offset);
  if (!made) return nullptr;
  // Listed while it still sleeps, so the list already knows it if the hero dies before it wakes.
  World::destroyOnDeathAdditionalGameObjects.push_back(made);
  if (Ref<MovingPlatformParenting> rider = made->Get<MovingPlatformParenting>())
    rider->IniTialize();
  return made;
}

// Letter i goes to place i. Spare places stay unused, but with fewer places than letters `at`
// throws.
void Glide(const WordCraft::Letters& letters, const std::vector<Ref<Transform>>& places) {
  for (size_t i = 0; i < letters.size(); ++i)
    letters[i]->letterBehaviour->LerpToDefinedPosition(places.at(i), kGlideSpeed);
}

}  // namespace

// True doesn't prove that a `WordMonster` is registered: a word that `stands` passes without one.
bool WordCraft::TransformerWordcraft(const std::string& wordCraft) {
  const WordMonster* monster = Register<WordMonster>::Find(wordCraft);
  return OwnWord::Of(wordCraft).stands || (monster && SpecialPrefabs::Listed(monster->figure));
}

// The word must have a registered `WordMonster`, as the result of `Find` is used unchecked. Both
// early returns before the figure is made leave the word untouched.
void WordCraft::BuildMonster(const std::string& wordCraft, int hWcI) {
  if (Menu::IsWordHunt()) return;
  // A copy, so the steps below keep the same letters even when the entry at `hWcI` changes.
  const Letters letters = horizontalWordsLetters[hWcI];
  // One locked letter is enough to hold back the whole word.
  if (std::any_of(letters.begin(), letters.end(), [](const Ref<Letter>& letter) {
        return letter->letterBehaviour->monsterCraftingLocked;
      }))
    return;
  const WordMonster& monster = *Register<WordMonster>::Find(wordCraft);
  Ref<Object> made = MakeSleeping(monster, letters);
  if (!made) return;

  WordcraftMonsterLetters(letters, hWcI);
  // Without `places` of its own, the figure needs a `MonsterBuildUp` to say where the letters go.
  Glide(letters,
        monster.places ? monster.places(*made) : made->Get<MonsterBuildUp>()->buildUpLetters);
  // The waking runs on by itself; the letters leave the word at once, not when the figure stirs.
  Run(monster.wake ? monster.wake(made, letters)
                   : ActivateBuildUp(made, letters, monster.looks_at_hero));
  RemoveLettersFromWordCraft(hWcI, false, 0, true);
}

void WordCraft::WordcraftMonsterLetters(const Letters& monsterLetters, int hWcI) {
  DefineSpecialLetterWordCraftIndex(monsterLetters, specialWcIndex, true);
  // -1 means that the letter has no such index.
  for (const Ref<Letter>& letter : monsterLetters)
    if (letter->horizontalWCToFarIndex != -1 || letter->justWordsHorizontalIndex != -1)
      ResetLetter(*letter, "justWord");
  AnimateLetters(monsterLetters, "activate", kMonsterColor, false);
  PlayWordCraftSound("dark", WordCenter(hWcI));
}

// Whoever could come alive shines through a word that works: there is a LIE in RELIEF.
void WordCraft::ShowSleepers(const std::string& word, const Letters& letters) {
  for (const auto& [own, monster] : Register<WordMonster>::All()) {
    const size_t from = word.find(own);
    // Only the first occurrence counts, and a word isn't its own sleeper. In RELIEF, LIE is found
    // at 2, so letters 2, 3 and 4 light up.
    if (from == word.npos || own.size() == word.size() || !TransformerWordcraft(own)) continue;
    for (size_t i = from; i < from + own.size() && i < letters.size(); ++i)
      letters[i]->LightLetter(kStirs, "activate", kMonsterColor);
  }
}

// Both are taken by value because the routine outlives the caller's variables while it waits.
Routine WordCraft::ActivateBuildUp(Ref<Object> monsterBuildUp, Letters wsletters,
                                   bool hasMirrowedBuildUp) {
  co_await Seconds(WordMonster::kComesToLife);
  if (!monsterBuildUp) co_return;  // the hero died meanwhile
  monsterBuildUp->SetActive(true);
  HideLetters(wsletters);

  Ref<Hero> hero = World::myHeroController;
  // Judged after the wait, by where the hero is now: a figure at x = 5 with him at 3 looks to the
  // left.
  bool mirrored = hasMirrowedBuildUp && hero &&
                  monsterBuildUp->transform().position().x > hero->transform().position().x;
  Ref<SimpleAnimationEvents> events = monsterBuildUp->GetBelow<SimpleAnimationEvents>();
  events->doNotReplaceInstantiationAsset = true;
  if (mirrored) events->LookToTheLeft();
}

void WordCraft::HideLetters(const Letters& letters) {
  // A letter may have gone during the wait, so empty references are passed over.
  for (const Ref<Letter>& letter : letters) {
    if (!letter) continue;
    Ref<LetterBehaviour> body = letter->letterBehaviour;
    Run(ResetAllAnimations(letter, 0));
    Run(body->EnableLetterSprite(false, 0));
    Run(DisableLetterColliders(body, 0));
    Run(PositionToZero(letter, kLettersParked));
  }
}
