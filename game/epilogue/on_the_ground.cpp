// Stands on whatever ground there is where a clip has put it.
#include "engine/object/object.h"
#include "engine/physics/physics.h"
#include "game/play/world.h"

namespace {

class OnTheGround : public Component {
 public:
  static constexpr int kLateOrder = -10;  // before anybody looks at it

  float above = 0;  // while it hops

  void Late() override {
    vec2 place(transform().position());
    RayHit ground =
        Physics::Ray({place.x, kFromAbove}, {0, -1}, kDeep, Layers::Only(World::ground));
    if (ground) transform().SetPosition(vec2(place.x, ground.point.y + above));
  }

 private:
  static constexpr float kFromAbove = 12;  // units: no ground is higher
  static constexpr float kDeep = 40;       // units

  BOOST_DESCRIBE_CLASS(OnTheGround, (Component), (above), (), ())
};

COMPONENTS(OnTheGround);

}  // namespace
