// Hidden words: the world changes while they stand, or the hero beside them reacts or changes.
#include "game/hero/hero_easter_eggs.h"
#include "game/play/hero.h"
#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/own_word.h"
#include "game/words/word_craft.h"
#include "game/world/hidden_word.h"
#include "game/world/world_easter_eggs.h"

namespace {

// The letters of a word that acts have its number as a mark, counted on through the three lists.
constexpr int kTransforms = 20;  // the first of these; before it come his reactions
constexpr int kWorld = 40;
constexpr float kShines = 1.5f;  // seconds
constexpr float kGlowsOn = 1;    // second
constexpr float kBeside = 5.5f;  // from the end of a word to the hero

// By their places in the lists: words that have acted and still stand. They act once.
std::vector<bool> reactions_active, world_active;
bool acting = false;  // a hidden word shines, and all of them hold together

bool HeroIsBesidesWord(int hWcI) {
  if (Holds(Rule::on_a_stage)) return true;
  const WordCraft::Letters& letters = WordCraft::horizontalWordsLetters[hWcI];
  const Letter &first = *letters.front(), &last = *letters.back();
  float width = std::abs(last.masterTransform->position().x - first.masterTransform->position().x) +
                first.triggersHalfSize.at(0).x + last.triggersHalfSize.at(0).x;
  Ref<Hero> hero = World::myHeroController;
  return hero && std::abs(hero->transform().position().x - WordCraft::WordCenter(hWcI).x) <
                     width / 2 + kBeside;
}

bool IsAnswered(const std::string& word, int hWcI) {
  auto answered = OwnWord::Of(word).answered;
  return !answered || answered(hWcI);
}

// Hidden words that nobody answers everywhere.
const Register<OwnWord> own_words{
    {"run", {.answered = [](int) { return false; }}},  // he does that anyway
    {"pen", {.answered = [](int) { return !Holds(Rule::teaches_lie); }}},
    {"urn", {.answered = HeroIsBesidesWord}},
};

}  // namespace

void WordCraft::InitializeEasterEggs() {
  heroEasterEggReactionsWords = GetWordsFromTxt("EasterEggs/EasterEggWords/heroReactions");
  heroEasterEggTransformWords = GetWordsFromTxt("EasterEggs/EasterEggWords/heroTransforms");
  worldEasterEggWords = HiddenWord::All();
  worldEasterEggsScript = object().Add<WorldEasterEggs>();
  ResetEasterEggsActivationBools();
  acting = false;
}

void WordCraft::ResetEasterEggsActivationBools() {
  reactions_active.assign(heroEasterEggReactionsWords.size(), false);
  world_active.assign(worldEasterEggWords.size(), false);
}

void WordCraft::CheckWorldEasterEggs(int hWcI) {
  const std::string& word = horizontalWordCrafts[hWcI];
  int egg = worldEasterEggWords.IndexOf(word);
  if (egg < 0 || !IsAnswered(word, hWcI)) return;
  if (acting) HoldTogether(horizontalWordsLetters[hWcI]);
  if (world_active[egg]) return;
  world_active[egg] = true;
  worldEasterEggsScript->SwitchEasterEggs(egg, horizontalWordsLetters[hWcI]);
  ShowEasterEgg(hWcI, kWorld + egg);
}

void WordCraft::CheckHeroEasterEggs(int hWcI) {
  const std::string& word = horizontalWordCrafts[hWcI];
  int reaction = heroEasterEggReactionsWords.IndexOf(word);
  int shape = heroEasterEggTransformWords.IndexOf(word);
  if ((reaction < 0 && shape < 0) || !IsAnswered(word, hWcI)) return;
  // Whoever opens his way with a word isn't held beside it.
  if (DrivesAThing(word) || !HeroIsBesidesWord(hWcI)) return;
  if (acting) HoldTogether(horizontalWordsLetters[hWcI]);

  Ref<HeroEasterEggs> hero = World::myHeroEasterEggs;
  if (!hero) return;
  if (reaction >= 0 && !reactions_active[reaction]) {
    reactions_active[reaction] = true;
    hero->PlayReaction(reaction);
    ShowEasterEgg(hWcI, reaction);
  }
  if (shape < 0) return;
  int worn = hero->heroTransformsIndex;
  int worn_word = worn < 0 ? -1 : GetHWCI(heroEasterEggTransformWords[worn]);
  // Between two such words he would change for ever.
  if (shape == worn || (worn_word >= 0 && HeroIsBesidesWord(worn_word))) return;
  hero->TransformHero(shape);
  ShowEasterEgg(hWcI, kTransforms + shape);
}

void WordCraft::ResetBrokenEasterEggs() {
  auto broken = [](const std::vector<bool>& active, const WordList& words, int egg) {
    return active[egg] && GetHWCI(words[egg]) < 0;
  };
  for (int egg = 0; egg < std::ssize(reactions_active); ++egg)
    if (broken(reactions_active, heroEasterEggReactionsWords, egg)) reactions_active[egg] = false;
  for (int egg = 0; egg < std::ssize(world_active); ++egg)
    if (broken(world_active, worldEasterEggWords, egg)) {
      world_active[egg] = false;
      worldEasterEggsScript->ResetEasterEggs(egg);
    }
}

void WordCraft::ResetEasterEggsIndexes(int hWcI) {
  for (const Ref<Letter>& letter : horizontalWordsLetters[hWcI]) letter->easterEggIndex = -1;
}

// ---- how they show

void WordCraft::ShowEasterEgg(int hWcI, int mark) {
  const Letters& letters = horizontalWordsLetters[hWcI];
  acting = true;
  for (const Ref<Letter>& letter : letters) letter->easterEggIndex = mark;
  AnimateLetters(letters, "activate", 0, false);
  Run(EasterEggToJustWords(letters, mark));
}

// The light turns into the glow of a plain word, and that fades. Letters that have become part of
// another word meanwhile are left to it.
Routine WordCraft::EasterEggToJustWords(Letters wordLetters, int easterEggIndex) {
  co_await Seconds(kShines);
  int fading = -2 - easterEggIndex;  // no number of a plain word
  Letters glowing;
  for (const Ref<Letter>& letter : wordLetters) {
    if (!letter || letter->easterEggIndex != easterEggIndex) continue;
    letter->easterEggIndex = -1;
    Darken(*letter);
    if (letter->justWordsHorizontalIndex != -1) continue;
    letter->justWordsHorizontalIndex = fading;
    glowing.push_back(letter);
  }
  AnimateLetters(glowing, "justWord", 0, false);
  co_await Seconds(kGlowsOn);
  acting = false;
  for (const Ref<Letter>& letter : glowing) {
    if (!letter || letter->justWordsHorizontalIndex != fading) continue;
    letter->justWordsHorizontalIndex = -1;
    Darken(*letter);
  }
}
