#include "game/hints/fear_and_hate_hint_area.h"

COMPONENTS(FearAndHateHintArea);

void FearAndHateHintArea::Frame() {
  HintArea::Frame();
  if (lieAbsorbedHate != lieAbsorbedFear) hate_first_ = lieAbsorbedHate;
}

int FearAndHateHintArea::helps() const {
  return lieAbsorbedHate && lieAbsorbedFear ? next : HintArea::helps();
}

void FearAndHateHintArea::ForgetHero() {
  HintArea::ForgetHero();
  if (!lieAbsorbedHate || !lieAbsorbedFear) return;
  lieAbsorbedHate = hate_first_;
  lieAbsorbedFear = !hate_first_;
}
