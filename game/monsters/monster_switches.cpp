#include "game/monsters/monster_switches.h"

#include "engine/resources/proof.h"

COMPONENTS(InkularityCheck, MonsterReactionSwitch);

void MonsterReactionSwitch::Check(Proof& proof) {
  bool shield = monsterReaction == Doom_MuseShield;
  proof.Expect(!shield || !instantiationObjects.empty(), "instantiationObjects", "a shield");
  proof.Expect(!shield || !instantiationPositions.empty(), "instantiationPositions", "its place");
  bool one_way = monsterReaction == Doom_Ram_Reaction || monsterReaction == Doom_Agro_Reaction ||
                 monsterReaction == Doom_Boss_Reactions;
  proof.Expect(!one_way || triggerSide != Irelevant, "triggerSide",
               "the way that the monster goes, left or Right");
}
