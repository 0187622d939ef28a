// What all monsters share: whether a Lie may swallow them, and the places in a level that tell them
// what to do.
#pragma once
#include <vector>

#include "engine/object/object.h"
#include "engine/resources/template.h"
#include "game/foundation/register.h"

class DoomMonster;

class InkularityCheck : public Component {
 public:
  bool inkularityPossible = true;

  void SetInkularityPossible(bool condition) { inkularityPossible = condition; }
  bool InkularityIsPossible() const { return inkularityPossible; }

 private:
  BOOST_DESCRIBE_CLASS(InkularityCheck, (Component), (), (), ())
};

// Stands on a trigger tagged "monster_reaction":  {"monsterReaction": "Doom_Jumpaway"}
class MonsterReactionSwitch : public Component {
 public:
  // What a monster does there: lie.cpp and doom_reactions.cpp enter what there is.
  struct MonsterReaction {
    static constexpr const char* kWhat = "reaction";
    void (DoomMonster::*doom)() = nullptr;  // none: it walks on
    bool one_way = false;                   // it minds from which side
    bool brings = false;                    // something into play
    bool rages = false;                     // and strikes only its hardest blows
    bool stops_lies = false;                // that walk ahead of him
  };
  enum TriggerSide { left, Right, Irelevant };

  TriggerSide triggerSide = left;  // for who goes that way
  Entered<MonsterReaction> monsterReaction{"Stop"};
  std::vector<Loaded<Template>> instantiationObjects;  // what the reaction brings, and where
  std::vector<Ref<Transform>> instantiationPositions;

  bool TriggerIsOnRight() const { return triggerSide == Right; }
  bool TriggerIsOnLeft() const { return triggerSide == left; }
  float TriggerPositionX() const { return transform().position().x; }

  void Check(Proof& proof) override;

 private:
  BOOST_DESCRIBE_NESTED_ENUM(TriggerSide, left, Right, Irelevant)
  BOOST_DESCRIBE_CLASS(MonsterReactionSwitch, (Component),
                       (triggerSide, monsterReaction, instantiationObjects, instantiationPositions),
                       (), ())
};
