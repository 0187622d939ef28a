// What the clips of a thing in the level can make happen: a monster's build-up makes the monster.
#pragma once
#include <string>

#include "engine/animation/animator.h"
#include "engine/object/event.h"
#include "engine/object/object.h"
#include "game/words/letter_source.h"
#include "game/world/thing.h"

class SimpleAnimationEvents : public Component, public LetterSource {
 public:
  // ---- a letter that flies off
  Ref<Transform> letterToReplace;
  vec2 letterForce{0};
  float letterTorque = 0;
  void ReplaceLetter();
  void DisableReplacedLetter();  // or it is only gone
  std::string letters_to_come() const override;

  // ---- what is made, and where; none: where this stands
  Loaded<Template> prefab;
  Ref<Transform> instantiationPosition;
  bool mirrowedInstantiation = false;  // it looks to the left
  void InstantiatePrefab() { InstantiatePrefabWithBoolParam(true); }
  // These wait far away until they are put there.
  void InstantiatePrefabWithoutPosition() { InstantiatePrefabWithBoolParam(false); }
  void InstantiateFear() { InstantiatePrefabWithBoolParam(false); }
  void InstantiateDoom();
  void RepositionNewObject();
  void RepositionDoom();
  void RepositionFear();
  void InstantiateHate();
  void LookToTheLeft();     // from its first letter on
  Event<Object&> mHasMade;  // it is there
  Ref<Object> NewObject() const { return newObject; }

  // ---- from now on a death brings it in place of another thing, which a letter or a hate is at
  // once
  ThingRef replacedThing;
  bool resetNewAssetOnDeath = false;
  bool doNotReplaceInstantiationAsset = false;
  void ReplaceInstantiationAsset();
  void ReplaceInstantiationAssetIfHeroIsAliveInSeconds(float seconds);

  // ---- the hero
  float knockOutHeroDirection = 0, knockOutReactionTimeAfter = 0;
  void KnockOutHero(float force);
  void KnockHeroBack(float force);  // he stays on his feet
  void BlockHeroJump_BitCondition(int bitCondition);

  // ---- others
  void StairsAlreadyCraftedToSolidarity();  // nothing is missing there any more
  void SetAllParentedLettersKinematic_bitCondition(int bitCondition);
  void ResetTrigger_Parameter(std::string parameter);
  void HideLettersInTutorial();
  void ShowLettersInTutorial();
  void HideMenuButton();
  // Which clip it is, as that one says: for whoever has to know how far the thing has come.
  void SetAnimationName_Name(std::string name) { animationName = std::move(name); }
  const std::string& GetAnimationName() const { return animationName; }

 private:
  vec3 Place() const;
  void TakePlace(Ref<Object> made) const;
  void InstantiatePrefabWithBoolParam(bool setPositionNow);
  void FinishBuildUp();
  Routine ActivateHate();
  Routine ReplaceLater(float seconds);

  Ref<Object> newObject;
  std::string animationName;

  BOOST_DESCRIBE_CLASS(
      SimpleAnimationEvents, (Component),
      (letterToReplace, letterForce, letterTorque, prefab, instantiationPosition,
       mirrowedInstantiation, replacedThing, resetNewAssetOnDeath, doNotReplaceInstantiationAsset,
       knockOutHeroDirection, knockOutReactionTimeAfter, ReplaceLetter, DisableReplacedLetter,
       InstantiatePrefab, InstantiatePrefabWithoutPosition, InstantiateFear, InstantiateDoom,
       RepositionNewObject, RepositionDoom, RepositionFear, InstantiateHate,
       ReplaceInstantiationAsset, ReplaceInstantiationAssetIfHeroIsAliveInSeconds, KnockOutHero,
       KnockHeroBack, BlockHeroJump_BitCondition, SetAllParentedLettersKinematic_bitCondition,
       ResetTrigger_Parameter, StairsAlreadyCraftedToSolidarity, HideLettersInTutorial,
       ShowLettersInTutorial, HideMenuButton, SetAnimationName_Name),
      (), ())
};
