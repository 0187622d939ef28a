// For whoever tunes a water: a click pushes its surface, or lets something fall there.
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/physics/body_3d.h"
#include "engine/random.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "game/environment/water.h"

namespace {

// What falls weighs as much as it is large.
constexpr float kSmallest = 0.5f;
constexpr float kLargest = 1.3f;
constexpr float kLightest = 0.1f;
constexpr float kHeaviest = 1;

// Turns a click's place on the screen into one in the world, and hands it either to the water's
// surface or to LetFall.
class WaterTester : public Component {
 public:
  Ref<Water2D> water;
  float force = -2;
  int size = 1;
  Loaded<Template> objectToInstantiate;  // none: it pushes

  void Frame() override {
    Ref<Camera> eye = Camera::Main();
    // The water has to be set even if something is to fall, though LetFall itself doesn't use it.
    if (!eye || !water || !Input::Pressed(Key::Mouse0)) return;
    vec3 place = eye->ToWorld(Input::mouse());
    if (objectToInstantiate) LetFall(place);
    else water->AplyForceToSprings(place, force, static_cast<float>(size), true);
  }

  void Check(Proof& proof) override { proof.Expect(bool(water), "water", "the one to test"); }

 private:
  void LetFall(vec3 place) {
    auto angle = static_cast<float>(Random::Int(0, 360));
    Ref<Object> thing = Instantiate(objectToInstantiate, place, angle);
    if (!thing) return;
    float scale = Random::Real(kSmallest, kLargest);
    thing->transform().SetLocalScale(vec3(scale));
    // One random scale settles the weight too: 0.9 lies halfway between smallest and largest,
    // which gives 0.1 + 0.9 * 0.5 = 0.55.
    float mass = Lerp(kLightest, kHeaviest, (scale - kSmallest) / (kLargest - kSmallest));
    // A Body3D goes first, and a Body gets the mass just where there is none. With neither, the
    // thing is merely scaled.
    if (Ref<Body3D> body = thing->Get<Body3D>()) body->mass = mass;
    else if (Ref<Body> flat = thing->Get<Body>()) flat->mass = mass;
  }

  BOOST_DESCRIBE_CLASS(WaterTester, (Component), (water, force, size, objectToInstantiate), (), ())
};

COMPONENTS(WaterTester);

}  // namespace
