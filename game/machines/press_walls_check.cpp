#include "game/machines/press_walls_check.h"

#include "game/foundation/rays.h"
#include "game/machines/press_walls.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"

COMPONENTS(PressWallsCheck);

namespace {

constexpr float kHeroReach = 1, kHeroHeight = 0.8f;  // his ray's length, and where it begins
constexpr float kInside = 0.2f;                      // a letter's ray ends so far within its box

}  // namespace

void PressWallsCheck::Start() { myLetterBehaviour = object().Get<LetterBehaviour>(); }

void PressWallsCheck::Late() {
  if (assetType == hero && transformIsInWallPress) CheckPressWalls();
}

void PressWallsCheck::CheckPressWalls() {
  float right = kHeroReach, left = kHeroReach;
  if (assetType == letter) {
    const Letter& says = *myLetterBehaviour->letterScript;
    bool stands = !myLetterBehaviour->letterDestroyed && !myLetterBehaviour->letterLifted;
    float half = says.triggersHalfSize.empty() ? 0 : says.triggersHalfSize[0].x;
    float off = says.wcTriggers.empty() ? 0 : says.wcTriggers[0]->offset.x;
    right = stands ? half + off - kInside : 0;
    left = stands ? half - off - kInside : 0;
  }
  CheckWallConditions(WallHit(1, right), rightWallPressing, 1);
  CheckWallConditions(WallHit(-1, left), leftWallPressing, -1);
  if (!spikesTouchedLetter && !(leftWallPressing && rightWallPressing)) return;
  if (assetType == letter && SolidWordCraft()) return;
  transformIsInWallPress = false;
  object().Send("PressDestroy");
  if (assetType == hero && solidWallsScript) solidWallsScript->ResetLetters();
}

Ref<Transform> PressWallsCheck::WallHit(int direction, float rayDistance) const {
  if (rayDistance <= 0) return nullptr;
  vec3 from = transform().position() + vec3(0, assetType == hero ? kHeroHeight : 0, 0);
  vec3 ahead = from + vec3(direction, 0, 0);
  return myClasses::Rays::RayHit(from, ahead, rayDistance, World::staticGroundLayer);
}

void PressWallsCheck::CheckWallConditions(const Ref<Transform>& hit, bool& pressing, int side) {
  if (!hit) return;
  const std::string& tag = hit->object().tag();
  if (tag == SolidWalls::kPressing) {
    spikesTouchedLetter = spikesTouchedLetter || solidSteelPress;
    pressing = true;
    if (assetType == hero) return;
    if (SolidWordCraft()) ParentWordCraftLetters(hit);
    else myLetterBehaviour->ParentTo(hit);
  } else if (tag == World::letterTag || tag == World::movingLetterTag) {
    Ref<PressWallsCheck> neighbour = hit->object().Get<PressWallsCheck>();
    if (!neighbour || !(side > 0 ? neighbour->rightWallPressing : neighbour->leftWallPressing))
      return;
    pressing = true;
    if (assetType == letter && !SolidWordCraft()) myLetterBehaviour->ParentTo(hit);
  }
}

// ---- what withstands it --------------------------------------------------------------------

bool PressWallsCheck::SolidWordCraft() const {
  const Letter& says = *myLetterBehaviour->letterScript;
  if (says.horizontalWCIndex == -1 || says.horizontalWCIndex == WordCraft::heavyIndex) return false;
  if (!WordCraft::DoesIndexStillExist(says.horizontalListIndex)) return false;
  const std::string& word =
      WordCraft::horizontalWordCrafts[static_cast<size_t>(says.horizontalListIndex)];
  return word == "solid" || word == "steel";
}

void PressWallsCheck::ParentWordCraftLetters(const Ref<Transform>& wall) const {
  int word = myLetterBehaviour->letterScript->horizontalListIndex;
  for (const Ref<Letter>& letter : WordCraft::horizontalWordsLetters[static_cast<size_t>(word)]) {
    if (!letter || letter->letterBehaviour->keepAlienParenthood) continue;
    letter->letterBehaviour->ParentTo(wall);
    letter->letterBehaviour->keepAlienParenthood = letter->letterBehaviour->absoluteFixed = true;
  }
}
