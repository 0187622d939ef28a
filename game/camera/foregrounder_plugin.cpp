#include "engine/object/component.h"

namespace {

// Marks what stands between the play and the eye, for whoever looks through a scene.
class ForegrounderPlugin : public Component {
 public:
  bool first = true;  // of its place

 private:
  BOOST_DESCRIBE_CLASS(ForegrounderPlugin, (Component), (first), (), ())
};

COMPONENTS(ForegrounderPlugin);

}  // namespace
