/*
 * Tests whether the hero or a letter is squeezed, in each Late while SolidWalls has it marked. A
 * ray goes to either side; a pressing wall counts, and so does a letter that is itself pressed
 * from that side, which hands the pressure along a row. Pressure from both sides ends in
 * PressDestroy, unless the letter's word withstands the walls: then the whole word is hung on the
 * wall. The hero is also lost between a wall and such a word.
 */
#include "game/machines/press_walls_check.h"

#include "game/foundation/rays.h"
#include "game/machines/press_walls.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/own_word.h"
#include "game/words/word_craft.h"

COMPONENTS(PressWallsCheck);

namespace {

constexpr float kHeroReach = 1, kHeroHeight = 0.8f;  // his ray's length, and where it begins
constexpr float kBesideHim = 0.7f;                   // he fills what is left there
constexpr float kInside = 0.2f;                      // a letter's ray ends so far within its box

}  // namespace

void PressWallsCheck::Start() { myLetterBehaviour = object().Get<LetterBehaviour>(); }

void PressWallsCheck::Late() {
  // The order matters: myLetterBehaviour is looked at only for a letter, since the hero need not
  // have one.
  if (!transformIsInWallPress || (assetType == letter && myLetterBehaviour->ignoreAllUpdates))
    return;
  CheckPressWalls();
}

void PressWallsCheck::CheckPressWalls() {
  float right = kHeroReach, left = kHeroReach;
  if (assetType == letter) {
    const Letter& says = *myLetterBehaviour->letterScript;
    bool stands = !myLetterBehaviour->letterDestroyed && !myLetterBehaviour->letterLifted;
    float half = says.triggersHalfSize.empty() ? 0 : says.triggersHalfSize[0].x;
    float off = says.wcTriggers.empty() ? 0 : says.wcTriggers[0]->offset.x;
    // With a half width of 1 and an offset of 0.25, the ray goes 1.05 to the right and 0.55 to the
    // left. A wall has to come 0.2 into the box before it counts. Length 0, for a letter that is
    // lifted or destroyed, means no ray at all.
    right = stands ? half + off - kInside : 0;
    left = stands ? half - off - kInside : 0;
  }
  CheckWallConditions(WallHit(1, right), rightWallPressing, 1);
  CheckWallConditions(WallHit(-1, left), leftWallPressing, -1);
  bool pressed = leftWallPressing && rightWallPressing;
  if (!spikesTouchedLetter && !pressed && !IsBetweenWallAndWord()) return;
  // The mark stays set for such a letter, so it is tested again in the next frame and can still be
  // lost if its word breaks.
  if (assetType == letter && SolidWordCraft()) return;
  // Cleared before the message, so that the next Late does not send it again.
  transformIsInWallPress = false;
  object().Send("PressDestroy");
  if (assetType == hero && solidWallsScript) solidWallsScript->ResetLetters();
}

Ref<Transform> PressWallsCheck::WallHit(int direction, float rayDistance) const {
  if (rayDistance <= 0) return nullptr;
  vec3 from = transform().position() + vec3(0, assetType == hero ? kHeroHeight : 0, 0);
  vec3 ahead = from + vec3(direction, 0, 0);
  return myClasses::Rays::RayHit(from, ahead, rayDistance, World::staticGroundLayer, &object());
}

// What withstands the walls is as hard as they are for whoever stands beside it, not on it.
bool PressWallsCheck::IsBetweenWallAndWord() const {
  if (assetType != hero) return false;
  // Both ways round are tried: the wall on his left and the word on his right, then the reverse.
  for (int side : {-1, 1}) {
    Ref<Transform> wall = WallHit(side, kBesideHim), beyond = WallHit(-side, kBesideHim);
    if (!wall || wall->object().tag() != SolidWalls::kPressing || !beyond) continue;
    Ref<PressWallsCheck> says = beyond->object().Get<PressWallsCheck>();
    // A letter at his own height counts as beside him; only a lower one is taken for his footing.
    bool on_it = beyond->position().y < transform().position().y;
    if (says && says->myLetterBehaviour && !on_it && says->SolidWordCraft()) return true;
  }
  return false;
}

void PressWallsCheck::CheckWallConditions(const Ref<Transform>& hit, bool& pressing, int side) {
  if (!hit) return;
  const std::string& tag = hit->object().tag();
  if (tag == SolidWalls::kPressing) {
    // For whoever a heavySolid took in, one wall is enough: this flag stands in for pressure from
    // the other side.
    spikesTouchedLetter = spikesTouchedLetter || solidSteelPress;
    pressing = true;
    if (assetType == hero) return;
    if (SolidWordCraft()) ParentWordCraftLetters(hit);
    else myLetterBehaviour->ParentTo(hit);
  } else if (tag == World::letterTag || tag == World::movingLetterTag) {
    Ref<PressWallsCheck> neighbour = hit->object().Get<PressWallsCheck>();
    // If a wall presses letter B from the right, then A, to the left of B, hits B with its right
    // ray, finds rightWallPressing set, and is pressed from the right as well.
    if (!neighbour || !(side > 0 ? neighbour->rightWallPressing : neighbour->leftWallPressing))
      return;
    pressing = true;
    if (assetType == letter && !SolidWordCraft()) myLetterBehaviour->ParentTo(hit);
  }
}

// ---- what withstands it --------------------------------------------------------------------

static const Register<OwnWord> words{{"solid", {.heavy = true, .withstands_walls = true}},
                                     {"steel", {.heavy = true, .withstands_walls = true}}};

// Only for letters, as it reads myLetterBehaviour untested; callers make sure of that first. A
// letter without a horizontal word, or at heavyIndex, withstands nothing.
bool PressWallsCheck::SolidWordCraft() const {
  const Letter& says = *myLetterBehaviour->letterScript;
  if (says.horizontalWCIndex == -1 || says.horizontalWCIndex == WordCraft::heavyIndex) return false;
  std::optional<int> word = WordCraft::WordOf(says);
  return word && OwnWord::Of(WordCraft::horizontalWordCrafts[*word]).withstands_walls;
}

// To be called only when SolidWordCraft has said yes, because the word's number is taken without a
// test. One touched letter is enough to hang the others on the wall too.
void PressWallsCheck::ParentWordCraftLetters(const Ref<Transform>& wall) const {
  int word = *WordCraft::WordOf(*myLetterBehaviour->letterScript);
  for (const Ref<Letter>& letter : WordCraft::horizontalWordsLetters[word]) {
    if (!letter) continue;
    LetterBehaviour& body = *letter->letterBehaviour;
    if (body.carrier || body.letterLifted) continue;  // he has just taken it
    body.ParentTo(wall);
    body.taken.By(*wall);
  }
}
