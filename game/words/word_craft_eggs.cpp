#include "game/words/word_craft.h"

void WordCraft::InitializeEasterEggs() {}
void WordCraft::CheckWorldEasterEggs(int) {}
void WordCraft::CheckHeroEasterEggs(int) {}
void WordCraft::ResetBrokenEasterEggs() {}
void WordCraft::ResetEasterEggsIndexes(int) {}
void WordCraft::ResetEasterEggsActivationBools() {}
