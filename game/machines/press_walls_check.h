// Tells whether walls press its owner, the hero or a letter, from both sides. Whom they do is sent
// "PressDestroy".
#pragma once
#include "engine/object/component.h"

class PressWallsCheck : public Component {
 public:
  enum AssetType { hero, letter };

  AssetType assetType = hero;
  bool transformIsInWallPress = false;  // it stands in a press: only then there is much to check

  void CheckPressWalls();  // letters call this themselves, with their own colliders off

 private:
  BOOST_DESCRIBE_NESTED_ENUM(AssetType, hero, letter)
  BOOST_DESCRIBE_CLASS(PressWallsCheck, (Component), (assetType), (), ())
};
