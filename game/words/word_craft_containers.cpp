// Words that leave play: things take them in, letter by letter, or they stay where they are as
// part of the level.
#include "game/foundation/special_prefabs.h"
#include "game/play/hero.h"
#include "game/play/rules.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/own_word.h"
#include "game/words/word_craft.h"
#include "game/world/letter_easter_egg.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kIntoSlot = 2;      // share of the way, a second
constexpr float kGlideAndRest = 1;  // seconds until a letter has found its place

void Activate(Ref<Object> container) {
  if (Ref<Animator> animator = container->GetBelow<Animator>()) animator->SetTrigger("activate");
}

// Puts a letter, with the object that it belongs to, into the slot of its place in the word.
void ParentLetterToContainer(WordCraft& words, LetterBehaviour& letter, Ref<Object> container,
                             int place, bool glides, bool disableColliders) {
  // A slot is found as first child, then place, then first child again, so the container needs a
  // place for each letter of the word.
  Ref<Transform> slot = &container->Child(0)->Child(place)->Child(0)->transform();
  letter.letterIsInAnimationContainer = true;
  letter.keepOriginalParent.By(words);
  letter.taken.By(words);
  if (disableColliders) letter.passable.By(words);
  letter.Settle();
  // With its gravity left on, the body would be pulled down out of the slot.
  if (letter.thisRigisbody2D) letter.thisRigisbody2D->gravityScale = 0;

  // The letter goes back under its own parent before that parent goes into the slot, so both are
  // carried along together.
  letter.object().SetParent(letter.originalParent->object());
  letter.originalParent->object().SetParent(slot->object());
  if (World::letterBeingTouched == &letter.transform() && World::myHeroController)
    World::myHeroController->ClearLetter();
  if (glides) letter.LerpToDefinedPosition(slot, kIntoSlot);
}

// ---- words that rise

Ref<Object> AnimationContainer(int hWcI, std::string_view name) {
  Ref<Object> container = Instantiate(SpecialPrefabs::Named(name), WordCraft::WordCenter(hWcI));
  World::GiveToSegment(*container);
  return container;
}

void FloatingLoopHole(WordCraft& words, int hWcI) {
  Ref<Object> hole = AnimationContainer(hWcI, "Escape_Float_Container");
  World::destroyOnDeathAdditionalGameObjects.push_back(hole);  // the word stands there again then
  const WordCraft::Letters& letters = WordCraft::horizontalWordsLetters[hWcI];
  // It shines all the way.
  WordCraft::DefineSpecialLetterWordCraftIndex(letters, WordCraft::specialWcIndex, false);
  words.AnimateLetters(letters, "activate", 0, false);
  for (size_t i = 0; i < letters.size(); ++i)
    ParentLetterToContainer(words, *letters[i]->letterBehaviour, hole, static_cast<int>(i), false,
                            true);
  // The hole starts when the last letter is in its slot, so no letter joins a movement that is
  // already under way.
  Activate(hole);
}

// ShowReach calls this through own_words when the word starts in reach. The letters leave play
// even where words don't rise; they then stay where they are, and their colliders are dealt with
// after one second.
void Escape(WordCraft& words, int hWcI) {
  if (Holds(Rule::words_rise)) FloatingLoopHole(words, hWcI);
  // This comes last, because FloatingLoopHole looks the letters up by hWcI and the removal may
  // change what that number stands for.
  words.RemoveLettersFromWordCraft(hWcI, true, 1, false);
}

// Three records are changed so that the word outlasts a death: the letter's mark for this life
// only, the list of things to destroy, and the reset kept by the segment. The last two go by the
// letter's original parent, not by the letter itself.
void AvoidResetOnDeath(int hWcI) {
  for (const Ref<Letter>& letter : WordCraft::horizontalWordsLetters[hWcI]) {
    Ref<Object> owner = &letter->letterBehaviour->originalParent->object();
    letter->letterBehaviour->origin.thisLifeOnly = false;
    World::destroyOnDeathAdditionalGameObjects.Remove(owner);
    if (Ref<WorldTriggers> segment = World::segment)
      if (SegmentThing* thing = segment->Thing(*owner)) thing->reset = false;
  }
}

void BecomeCloud(WordCraft& words, int hWcI) {
  if (!Holds(Rule::words_rise)) return;
  Ref<Object> cloud = AnimationContainer(hWcI, "Rain_Cloud_CH_2");
  World::additionalGameObjects.push_back(cloud);
  AvoidResetOnDeath(hWcI);
  words.WordCraftAndParentToAnimationContainers(cloud, hWcI, 0.3f, true, true, true);
}

const Register<OwnWord> own_words{{"escape", {.works = Escape}},
                                  {"rain", {.stands = BecomeCloud}},
                                  {"rains", {.stands = BecomeCloud}}};

}  // namespace

// ---- things that take words in

void WordCraft::WordCraftAndParentToAnimationContainers(Ref<Object> animationContainer, int hWcI,
                                                        float removeFromWCTimeOffset,
                                                        bool lerpToAnimationContainers,
                                                        bool disableColliders, bool removeFromWC) {
  Activate(animationContainer);
  const Letters& letters = horizontalWordsLetters.at(hWcI);
  DefineSpecialLetterWordCraftIndex(letters, specialWcIndex, false);
  AnimateLetters(letters, "activate", 0, false);
  for (size_t i = 0; i < letters.size(); ++i) {
    Ref<LetterBehaviour> body = letters[i]->letterBehaviour;
    // The letters don't become passable at once: disableColliders goes to the removal below, which
    // waits for removeFromWCTimeOffset, 0.3 seconds for the cloud. Without removeFromWC the flag
    // has no effect.
    ParentLetterToContainer(*this, *body, animationContainer, static_cast<int>(i),
                            lerpToAnimationContainers, false);
    if (removeFromWC)
      RemoveLetterFromWordCraft(*letters[i], disableColliders, removeFromWCTimeOffset, false);
    Run(LetterIgnoreAllUpdates(body));
  }
}

Routine WordCraft::LetterIgnoreAllUpdates(Ref<LetterBehaviour> letter) {
  // The wait leaves the letter its updates until it has found its place. It may be gone by then,
  // hence the check.
  co_await Seconds(kGlideAndRest);
  if (letter) letter->ignoreAllUpdates.By(*this);
}

// ---- letters that stay as they are

void WordCraft::RemoveLettersFromWordCraft(int hwcI, bool disableColliders,
                                           float secondsUntilDisabled, bool changeLayerToGround) {
  RemoveLettersFromWordCraft(horizontalWordsLetters.at(hwcI), disableColliders,
                             secondsUntilDisabled, changeLayerToGround);
}

void WordCraft::RemoveLettersFromWordCraft(const Letters& letters, bool disableColliders,
                                           float secondsUntilDisabled, bool changeLayerToGround) {
  for (const Ref<Letter>& letter : letters)
    if (letter)
      RemoveLetterFromWordCraft(*letter, disableColliders, secondsUntilDisabled,
                                changeLayerToGround);
}

// Takes one letter out of play for good. It is marked as taken, leaves its words, gives up its
// easter eggs and has its triggers switched off at once; the colliders alone can wait. Its object
// must carry a LetterEasterEgg, since the result of Get is used directly.
void WordCraft::RemoveLetterFromWordCraft(Letter& letter, bool disableColliders,
                                          float secondsUntilDisabled, bool changeLayerToGround) {
  LetterBehaviour& body = *letter.letterBehaviour;
  body.taken.By(*this);
  body.Settle();
  if (disableColliders) Run(DisableLetterColliders(body, secondsUntilDisabled));
  if (changeLayerToGround) body.object().SetLayer(World::ground);
  letter.RemoveFromWCForEver();
  letter.object().Get<LetterEasterEgg>()->DeparentAllEasterEggs();
  for (const Ref<BoxCollider>& trigger : letter.wcTriggers) trigger->SetEnabled(false);
}

// The letter comes as a Ref by value, because the routine goes on after its caller has returned.
// If GetBuildingLieFailed is true once the wait is over, the letter isn't made passable.
Routine WordCraft::DisableLetterColliders(Ref<LetterBehaviour> letter, float waitTime) {
  co_await Seconds(waitTime);
  if (letter && !letter->GetBuildingLieFailed()) letter->passable.By(*this);
}

Routine WordCraft::PositionToZero(Ref<Letter> letter, float waitTime) {
  co_await Seconds(waitTime);
  Ref<LetterBehaviour> body = letter ? letter->letterBehaviour : nullptr;
  // This is asked after the wait, since the answers can change during it. A letter that has gone,
  // has no body or has GetBuildingLieFailed true isn't moved.
  if (!body || body->GetBuildingLieFailed()) co_return;
  body->transform().SetPosition(vec3(0));
}
