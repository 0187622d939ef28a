// On a segment: the places where its letters come back, one for each in their order.
#pragma once
#include <vector>

#include "engine/object/object.h"

struct SegmentThing;

class RespawnContainer : public Component {
 public:
  std::vector<vec3> places;  // seen from the segment

  // A letter that is a thing of the segment, or hangs on one, has the same place in every life.
  vec3 FixedRespawnPosition(const Object& letter);
  void Check(Proof& proof) override;
  void BeginAnew() { made_in_play_ = 0; }

 private:
  size_t NumberOf(const Object& letter);

  std::vector<const SegmentThing*> owners_;  // of the first places
  size_t made_in_play_ = 0;                  // letters that have the next ones

  BOOST_DESCRIBE_CLASS(RespawnContainer, (Component), (places), (), ())
};
