// Water behind the play: it rises and sinks with a thing that has some, and stays when that has
// gone.
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "game/environment/water.h"
#include "game/world/thing.h"

namespace {

constexpr float kHigher = 2.4f;  // units: its horizon lies above the near one

class FarWater : public Component {
 public:
  ThingRef near;

  void Frame() override {
    Ref<Water2D> water = near.In<Water2D>(*this);
    if (!water) return;
    Transform& place = transform();
    place.SetPosition(vec2(place.position().x, water->RestHeight() + kHigher));
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(near.In<Water2D>(*this, Include::Everything)), "near",
                 "the name of a thing of its segment that has a Water2D");
  }

 private:
  BOOST_DESCRIBE_CLASS(FarWater, (Component), (near), (), ())
};

COMPONENTS(FarWater);

}  // namespace
