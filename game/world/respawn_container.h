// On a segment: the places where its letters come back, one after the other.
#pragma once
#include <vector>

#include "engine/object/object.h"

class RespawnContainer : public Component {
 public:
  std::vector<vec3> places;  // seen from the segment

  vec3 FixedRespawnPosition();  // the next one
  void Check(Proof& proof) override;
  void BeginAnew() { positionIndex = 0; }  // so that each letter has the same one in every life

 private:
  int positionIndex = 0;

  BOOST_DESCRIBE_CLASS(RespawnContainer, (Component), (places), (), ())
};
