// The region of a level in which a hint helps. It stands on the segment, beside the Intervall that
// says where:
//
//   "Intervall": {"min": [0, -6], "max": [88, 24]}, "HintArea": {"id": 14}
#pragma once
#include "engine/object/object.h"
#include "game/play/hold.h"  // what is solved asks

class Hero;
class Intervall;

class HintArea : public Component {
 public:
  int id = -1;         // of its hint; -1: none
  int next = -1;       // of the one that helps once that is solved
  bool above = false;  // it stands at the top of the picture: the bottom is needed
  bool heroIsInside = false;

  static Ref<HintArea> Around(const Object& thing);  // of its segment; none: no hint helps there
  Asked<int> instead;  // another one helps, for as long as what has solved the first is there
  virtual int helps() const;

  bool ContainsHero() const;
  // Whoever is inside comes in again, a moment later.
  virtual void ForgetHero();

  void Start() override;
  void Frame() override;
  void Check(Proof& proof) override;

 private:
  Ref<Intervall> intervall;
  double closed_until_ = 0;

  BOOST_DESCRIBE_CLASS(HintArea, (Component), (id, next, above), (), ())
};
