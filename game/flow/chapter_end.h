// From one chapter to the next. They are counted by their scenes: the prologue is 1.
#pragma once
#include "engine/object/object.h"

void LoadChapter(int scene);  // from its beginning
// The results hold the time, so the wait begins when the player has seen enough of them.
Routine LoadChapterAfterResults(int scene, float wait);
