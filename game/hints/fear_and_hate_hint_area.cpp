/*
 * Withdraws the hint with -1 once both are absorbed, and remembers which went first, so that
 * ForgetHero undoes only the second.
 */
#include "game/hints/fear_and_hate_hint_area.h"

COMPONENTS(FearAndHateHintArea);

int FearAndHateHintArea::helps() const {
  return lieAbsorbedHate && lieAbsorbedFear ? -1 : HintArea::helps();
}

void FearAndHateHintArea::Frame() {
  HintArea::Frame();
  // Once both are set, the memory stays as it was.
  if (lieAbsorbedHate != lieAbsorbedFear) hate_first_ = lieAbsorbedHate;
}

void FearAndHateHintArea::ForgetHero() {
  HintArea::ForgetHero();
  if (!lieAbsorbedHate || !lieAbsorbedFear) return;
  lieAbsorbedHate = hate_first_;
  lieAbsorbedFear = !hate_first_;
}
