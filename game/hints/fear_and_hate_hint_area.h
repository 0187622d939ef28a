// Where a hate and a fear wait at once. When a Lie has swallowed both, there is nothing left to ask
// for. A death brings the second one back, and the hint with it.
#pragma once
#include "game/hints/hint_area.h"

class FearAndHateHintArea : public HintArea {
 public:
  bool lieAbsorbedHate = false, lieAbsorbedFear = false;
  void ResetAbsorbationBools() { lieAbsorbedHate = lieAbsorbedFear = false; }

  int helps() const override;
  void ForgetHero() override;
  void Frame() override;

 private:
  bool hate_first_ = false;  // that one never comes back

  BOOST_DESCRIBE_CLASS(FearAndHateHintArea, (HintArea), (ResetAbsorbationBools), (), ())
};
