// Gas that can be let in and out: its print rises and falls unevenly, and with it go the places
// that are poisoned, the letters that shine while it is there, and a page of it in the distance.
#include "engine/graphics/particles.h"
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/words/word_switches.h"

namespace {

constexpr float kSlowest = 0.05f, kSlowestOut = 0.5f, kFastest = 2;  // of all, in a second

class GasClouds : public Component {
 public:
  // The first is on while there is gas, the second and the third while there is none.
  std::vector<Ref<BoxCollider>> gasTriggers;
  bool mActive = true;
  Ref<Object> GasCloudBackground;

  void Start() override {
    for (const Ref<ParticleSystem>& gas : object().GetAllBelow<ParticleSystem>(Include::Everything))
      gas_.push_back({gas, gas->colors});
    GasActive(mActive);
  }

  void GasActive(bool condition) {
    mActive = condition;
    if (!gas_.empty()) {
      for (const Gas& gas : gas_)
        if (gas.particles) gas.particles->emission = condition;
      SwitchGasTriggers(condition);
    }
    if (Ref<ForceWCLetters> word = object().Get<ForceWCLetters>()) {
      if (condition) word->ForceWordcraft(false);
      else word->ResetWordCraftLetters();
    }
    if (GasCloudBackground) GasCloudBackground->SetActive(condition);
  }

  void Frame() override {
    for (const Gas& gas : gas_) {
      if (!gas.particles) continue;
      std::vector<Gradient::Key>& keys = gas.particles->colors.keys;
      for (size_t i = 0; i < keys.size(); ++i) Fade(keys[i].color.a, gas.full.keys[i].color.a);
    }
  }

 private:
  struct Gas {
    Ref<ParticleSystem> particles;
    Gradient full;
  };

  void SwitchGasTriggers(bool on) {
    if (gasTriggers.size() < 3) return;
    for (size_t i = 0; i < 3; ++i)
      if (gasTriggers[i]) gasTriggers[i]->SetEnabled((i == 0) == on);
  }
  void Fade(float& now, float full) const {
    if (now == (mActive ? full : 0)) return;
    float pace = Whim::Real(mActive ? kSlowest : kSlowestOut, kFastest);
    now = MoveTowards(now, mActive ? full : 0, pace * Time::delta() * full);
  }

  std::vector<Gas> gas_;

  BOOST_DESCRIBE_CLASS(GasClouds, (Component),
                       (gasTriggers, mActive, GasCloudBackground, GasActive), (), ())
};

COMPONENTS(GasClouds);

}  // namespace
