// The echo of a part of the level. While one is active, everything that has a place in the world
// sounds as in a room of that size; of several, the one counts that was switched on last.
#pragma once
#include "engine/object/component.h"

class ReverbZone : public Component {
 public:
  float seconds = 1.5f;  // until the echo has died away
  float gain = 0.3f;     // how loud it comes back, 0 to 1

  void Enabled() override;
  void Disabled() override;

 private:
  BOOST_DESCRIBE_CLASS(ReverbZone, (Component), (seconds, gain), (), ())
};
