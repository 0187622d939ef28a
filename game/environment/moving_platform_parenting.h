// Lets an object ride on moving ground: while there is some below it, it hangs under that ground,
// and else where the segment's other things hang.
#pragma once
#include <vector>

#include "game/environment/rider.h"

class MovingPlatformParenting : public Component, public Rider {
 public:
  // Where it looks for ground: from here straight down, and from some places in between.
  std::vector<Ref<Transform>> rayPositions;  // the left and the right end of its foot
  int inBitweenRays = 0;

  void IniTialize() { CheckFloor(); }  // for an object that sleeps yet
  void Frame() override { CheckFloor(); }
  void GetOff() override;

 private:
  void CheckFloor();
  Ref<Object> MovingGround() const;

  BOOST_DESCRIBE_CLASS(MovingPlatformParenting, (Component), (rayPositions, inBitweenRays), (), ())
};
