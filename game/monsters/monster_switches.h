// What all monsters share: whether a Lie may swallow them, and the places in a level that tell them
// what to do.
#pragma once
#include <vector>

#include "engine/object/object.h"
#include "engine/resources/template.h"

class InkularityCheck : public Component {
 public:
  bool inkularityPossible = true;

  void SetInkularityPossible(bool condition) { inkularityPossible = condition; }
  bool InkularityIsPossible() const { return inkularityPossible; }

 private:
  BOOST_DESCRIBE_CLASS(InkularityCheck, (Component), (), (), ())
};

// Stands on a trigger tagged "monster_reaction".
class MonsterReactionSwitch : public Component {
 public:
  enum TriggerSide { left, Right, Irelevant };
  enum MonsterReaction {
    Stop,
    Flip,
    Doom_Jumpaway,
    Doom_MuseShield,
    Doom_Fall,
    Doom_Boss_Reactions,
    Doom_BreakWall_Reaction,
    Doom_Ram_Reaction,
    Doom_Agro_Reaction
  };

  TriggerSide triggerSide = left;  // for who goes that way
  MonsterReaction monsterReaction = Stop;
  std::vector<Loaded<Template>> instantiationObjects;  // what the reaction brings, and where
  std::vector<Ref<Transform>> instantiationPositions;

  bool TriggerIsOnRight() const { return triggerSide == Right; }
  bool TriggerIsOnLeft() const { return triggerSide == left; }
  float TriggerPositionX() const { return transform().position().x; }

  void Check(Proof& proof) override;

 private:
  BOOST_DESCRIBE_NESTED_ENUM(TriggerSide, left, Right, Irelevant)
  BOOST_DESCRIBE_NESTED_ENUM(MonsterReaction, Stop, Flip, Doom_Jumpaway, Doom_MuseShield, Doom_Fall,
                             Doom_Boss_Reactions, Doom_BreakWall_Reaction, Doom_Ram_Reaction,
                             Doom_Agro_Reaction)
  BOOST_DESCRIBE_CLASS(MonsterReactionSwitch, (Component),
                       (triggerSide, monsterReaction, instantiationObjects, instantiationPositions),
                       (), ())
};
