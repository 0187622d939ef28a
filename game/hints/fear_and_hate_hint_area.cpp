#include "game/hints/fear_and_hate_hint_area.h"

COMPONENTS(FearAndHateHintArea);

int FearAndHateHintArea::helps() const {
  return lieAbsorbedHate && lieAbsorbedFear ? -1 : HintArea::helps();
}

void FearAndHateHintArea::ForgetHero() {
  HintArea::ForgetHero();
  ResetAbsorbationBools();
}
