// Water behind the play: it rises and sinks with a thing that has some, and stays when that has
// gone.
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "game/environment/water.h"
#include "game/world/thing.h"

namespace {

class FarWater : public Component {
 public:
  ThingRef near;
  float higher = 2.4f;  // its horizon

  void Frame() override {
    Ref<Object> there = near.In(*this);
    Ref<Water2D> water = there ? there->GetBelow<Water2D>() : nullptr;
    if (!water) return;
    Transform& place = transform();
    place.SetPosition(vec2(place.position().x, water->RestHeight() + higher));
  }

  void Check(Proof& proof) override {
    Ref<Object> there = near.In(*this);
    proof.Expect(there && there->GetBelow<Water2D>(Include::Everything), "near",
                 "the name of a thing of its segment that has a Water2D");
  }

 private:
  BOOST_DESCRIBE_CLASS(FarWater, (Component), (near, higher), (), ())
};

COMPONENTS(FarWater);

}  // namespace
