#include "engine/log.h"
#include "engine/object/component.h"

namespace {

// Tells developers whether a finger reaches a collider, or something lies over it.
class TouchSpace : public Component {
 public:
  void PointerDown() override { Log::Game("TOUCH detected"); }

 private:
  BOOST_DESCRIBE_CLASS(TouchSpace, (Component), (), (), ())
};

COMPONENTS(TouchSpace);

}  // namespace
