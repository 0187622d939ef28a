// A platform that goes away from under whoever is on it: a bridge that folds, a flap, a drawer.
// Its place is the edge of the shore. Its clip runs while its word stands, moves it, and says when
// it goes: then whoever is in one of its zones falls, and so does a hero who is in the air above
// it, or on a letter there. All others stay where they are. The one that folds like an accordion
// needs no zones (accordion.h).
#pragma once
#include <vector>

#include "engine/physics/collider.h"

class Hero;

class SpansPlatform : public Component {
 public:
  std::vector<Ref<Transform>> rangePositions;  // its left end, and its right one

  // ---- called by its clip
  virtual void PushObjectsOut();  // it goes, and from now on nobody counts who comes,
  void ResetPushOut() { pushed_out_ = false; }
  void AllowTriggerEnter(bool condition);  // until both of these say so
  void AllowTriggerExit(bool condition);   // false: whoever leaves now falls all the same

  // How fast somebody is thrown who stands there: he is the faster the nearer to its right end.
  vec2 PushOutForce(float x) const;

  // ---- told by its zones
  void Comes(Collider& guest);
  void Leaves(Collider& guest);
  bool stands_still() const;  // its word has gone

  void Check(Proof& proof) override;

 protected:
  virtual float left_end() const { return rangePositions.at(0)->position().x; }
  virtual float right_end() const { return rangePositions.at(1)->position().x; }
  void PushOut(Object& rider);

 private:
  Routine Falls(Ref<Hero> hero);

  std::vector<Ref<Collider>> guests_;  // in its zones
  bool pushed_out_ = false;

  BOOST_DESCRIBE_CLASS(SpansPlatform, (Component),
                       (rangePositions, PushObjectsOut, ResetPushOut, AllowTriggerEnter,
                        AllowTriggerExit),
                       (), ())
};
