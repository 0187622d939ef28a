// The region of a level in which a hint helps. It stands on the segment, beside the Intervall that
// says where:
//
//   "Intervall": {"min": [0, -6], "max": [88, 24]}, "HintArea": {"id": 14}
#pragma once
#include "engine/object/object.h"

class Hero;
class HintSystem;
class Intervall;

class HintArea : public Component {
 public:
  int id = -1;  // of its hint; play may move on to the next. -1: none
  bool heroIsInside = false;

  static Ref<HintArea> Around(const Object& thing);  // of its segment; none: no hint helps there
  void MoveOn(int to);                               // from now on another one helps

  bool ContainsHero() const;
  // Whoever is inside comes in again, a moment later.
  virtual void ForgetHero();

  void Start() override;
  void Frame() override;
  void Check(Proof& proof) override;

 protected:
  int sentence_ = -1;  // that its segment gave it

 private:
  Ref<HintSystem> theHintSystem;
  Ref<Intervall> intervall;
  double closed_until_ = 0;

  BOOST_DESCRIBE_CLASS(HintArea, (Component), (id), (), ())
};
