// A figure cut out of paper ("machines/paper_figure"), for whatever shoots. It folds when it is
// hit, and gets up again.
#pragma once
#include "engine/object/object.h"

class Collider;

class PaperFigure : public Component {
 public:
  // The nearest that stands so far to the side of a place, at the most, and lower by so much.
  static Ref<Transform> Near(vec2 place, float aside, float below);

  void StandUp() { stands_ = true; }  // for its clip

  void Enabled() override;
  void Disabled() override;
  void TriggerEnter(Collider& other) override;

 private:
  bool stands_ = true;

  BOOST_DESCRIBE_CLASS(PaperFigure, (Component), (StandUp), (), ())
};
