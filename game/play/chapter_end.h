// From one chapter to the next. Scenes and clips count them from 1, which is the prologue.
#pragma once
#include "engine/object/object.h"

void FinishChapterBefore(int chapter);  // who comes to a chapter has achieved the last one

void LoadChapter(int scene);  // from its beginning
// The results hold the time, so the wait begins when the player has seen enough of them.
Routine LoadChapterAfterResults(int scene, float wait);
