/*
 * Takes each event and does nothing, so callers needn't ask first.
 */
#include "game/ui/vellix_achievement.h"

void VellixAchievement::SetNumberOfCraftedWords(int) {}
void VellixAchievement::UnlockSuitUp() {}
void VellixAchievement::HeroDied() {}
void VellixAchievement::WorldScramblerUsed() {}
