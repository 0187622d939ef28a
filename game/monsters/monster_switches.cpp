/*
 * Lists both components, and holds a switch against the flags of the reaction it names: brings
 * needs both lists filled, one_way needs a side.
 */
#include "game/monsters/monster_switches.h"

#include "engine/resources/proof.h"

COMPONENTS(InkularityCheck, MonsterReactionSwitch);

void MonsterReactionSwitch::Check(Proof& proof) {
  bool brings = monsterReaction->brings;
  proof.Expect(!brings || !instantiationObjects.empty(), "instantiationObjects", "a shield");
  proof.Expect(!brings || !instantiationPositions.empty(), "instantiationPositions", "its place");
  proof.Expect(!monsterReaction->one_way || triggerSide != Irelevant, "triggerSide",
               "the way that the monster goes, left or Right");
}
