// Switches the echoes of a chapter's rooms: a segment names the one that is heard in it.
#pragma once
#include <vector>

#include "engine/object/object.h"

class ReverbZonesManager : public Component {
 public:
  std::vector<Ref<Object>> reverbZones;

  void ActivateReverZone(int index);  // and none of the others; there may be none at the index

 private:
  BOOST_DESCRIBE_CLASS(ReverbZonesManager, (Component), (reverbZones, ActivateReverZone), (), ())
};
