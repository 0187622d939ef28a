// The places where the letters of a segment come back: its children, one after the other.
#pragma once
#include "engine/object/object.h"

class RespawnContainer : public Component {
 public:
  vec3 FixedRespawnPosition();

 private:
  int positionIndex = 0;

  BOOST_DESCRIBE_CLASS(RespawnContainer, (Component), (), (), ())
};
