/*
 * Sets up the ParticleSystem on the same object and then varies it while it runs. Start puts it on
 * a sorting layer chosen by the flags and, where asked, sets off two independent timers. One
 * redraws gravity between forceMin and forceMax, the other growth within sizeGrowMinMax.
 */
#include "engine/graphics/particles.h"

#include "engine/object/object.h"
#include "engine/random.h"

namespace {

// Puts the particles beside it on a layer, and lets the air that moves them change now and then.
class Particles : public Component {
 public:
  bool rain = false, water = false, drain = false, assets = false, background = false;
  int sortingOrder = 0;
  bool prewarm = false;  // they begin a second ahead

  bool randomForce = false;
  vec2 forceMin{0}, forceMax{0};
  bool randomSizeGrow = false;
  vec2 sizeGrowMinMax{0};

  void Start() override {
    particleSystem = object().Get<ParticleSystem>();
    // Order and prewarm are applied only along with a layer; with no layer flag set, the system
    // keeps its own.
    if (const char* layer = Layer(); layer && particleSystem) {
      particleSystem->sortingLayer = layer;
      particleSystem->order = sortingOrder;
      if (prewarm) particleSystem->Simulate(1);
    }
    // The first call is due at once; from then on each method books its own next call after a
    // random pause, so one call here keeps it going.
    if (randomForce) CallIn(0, &Particles::RandomForce);
    if (randomSizeGrow) CallIn(0, &Particles::RandomSizeGrow);
  }

  void RandomForce() {
    vec2 force(Whim::Real(forceMin.x, forceMax.x), Whim::Real(forceMin.y, forceMax.y));
    if (particleSystem) particleSystem->gravity = force;
    CallIn(static_cast<float>(Whim::Int(2, 5)), &Particles::RandomForce);
  }
  void RandomSizeGrow() {
    if (particleSystem) particleSystem->growth = Whim::Real(sizeGrowMinMax.x, sizeGrowMinMax.y);
    CallIn(static_cast<float>(Whim::Int(3, 6)), &Particles::RandomSizeGrow);
  }

 private:
  const char* Layer() const {
    // The first match wins: water, rain or drain outrank assets, and assets outranks background.
    if (water || rain || drain) return "Water";
    return assets ? "Assets" : background ? "Background" : nullptr;
  }

  Ref<ParticleSystem> particleSystem;

  BOOST_DESCRIBE_CLASS(Particles, (Component),
                       (rain, water, drain, assets, background, sortingOrder, prewarm, randomForce,
                        forceMin, forceMax, randomSizeGrow, sizeGrowMinMax, RandomForce,
                        RandomSizeGrow),
                       (), ())
};

COMPONENTS(Particles);

}  // namespace
