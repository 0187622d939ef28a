// Where a hate and a fear wait at once. When a Lie has swallowed both, there is nothing left to ask
// for. A death brings them back, and the hint with them.
#pragma once
#include "game/hints/hint_area.h"

class FearAndHateHintArea : public HintArea {
 public:
  bool lieAbsorbedHate = false, lieAbsorbedFear = false;
  void ResetAbsorbationBools() { lieAbsorbedHate = lieAbsorbedFear = false; }

  int helps() const override;
  void ForgetHero() override;

 private:
  BOOST_DESCRIBE_CLASS(FearAndHateHintArea, (HintArea), (ResetAbsorbationBools), (), ())
};
