// Tells whether walls press its owner, the hero or a letter, from both sides. Whom they do is sent
// "PressDestroy". Pressure goes on along a row of letters that touch, and the letters of "solid"
// and "steel" withstand it: the wall that reaches them takes them along.
#pragma once
#include "engine/object/object.h"

class LetterBehaviour;
class SolidWalls;

class PressWallsCheck : public Component {
 public:
  enum AssetType { hero, letter };

  AssetType assetType = hero;
  Ref<SolidWalls> solidWallsScript;     // the press that the hero has come into
  bool transformIsInWallPress = false;  // it stands in a press: only then there is much to check
  bool solidSteelPress = false;         // in one that kills at the first touch
  bool leftWallPressing = false, rightWallPressing = false;
  bool spikesTouchedLetter = false;

  void CheckPressWalls();

  void Start() override;
  void Late() override;

 private:
  Ref<Transform> WallHit(int direction, float rayDistance) const;
  void CheckWallConditions(const Ref<Transform>& hit, bool& pressing, int side);
  bool SolidWordCraft() const;
  bool IsBetweenWallAndWord() const;
  void ParentWordCraftLetters(const Ref<Transform>& wall) const;

  Ref<LetterBehaviour> myLetterBehaviour;

  BOOST_DESCRIBE_NESTED_ENUM(AssetType, hero, letter)
  BOOST_DESCRIBE_CLASS(PressWallsCheck, (Component), (assetType), (), ())
};
