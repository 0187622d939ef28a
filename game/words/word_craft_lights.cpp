#include "game/words/word_craft.h"

void WordCraft::GetLightCircles() {}
void WordCraft::CheckLightWord(int) {}
void WordCraft::DarkenBrokenLightWords() {}

bool WordCraft::GoldenLightIntersectsWithPoint(vec2) { return false; }
bool WordCraft::GoldenLightIntersectsWithCollider(const Collider&) { return false; }
bool WordCraft::WhiteBubblesIntersectWithCollider(const Collider&) { return false; }
bool WordCraft::OtherGoldenLightIntersects(vec2) { return false; }
bool WordCraft::IsGoldenSonarAssigned(int) { return false; }

void WordCraft::ResetGoldenSonarWithLetter(Letter&) {}
void WordCraft::ResetWhiteBubbleSonarWithLetter(Letter&) {}
void WordCraft::ResetGoldenSonar(int) {}
void WordCraft::ResetWhiteBubbleSonar(int) {}
void WordCraft::ResetGoldenSonars() {}
void WordCraft::ResetWhiteBubbleSonars() {}
void WordCraft::ResetBubbleIndexes() {}
