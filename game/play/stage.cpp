/*
 * Passes on to time and sound what is asked for at this moment.
 */
#include "game/play/stage.h"

#include "engine/sound/loudspeaker.h"
#include "engine/time/time.h"

void Stage::Settle() {
  Time::SetScale(still ? 0 : pace);
  Loudspeaker::SetPaused(silent);
  Loudspeaker::SetFaint(faint);
}

// Setting false removes only the scenes' own entry: whoever else asks still holds it.
void Stage::EndScenes() {
  still = silent = faint = covered = bars = hushed = noMenu = false;
  shot = beside = false;
}
