// Gas that can be let in and out. It creeps in from its left end, its print rises and falls
// unevenly, and with it go the places that are poisoned, the letters that shine while it is there,
// and a page of it in the distance.
#include "engine/graphics/particles.h"
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/foundation/object_tree.h"
#include "game/play/world.h"
#include "game/words/word_switches.h"
#include "game/world/assets.h"

namespace {

// Its print comes and goes unevenly: by so much of all in a second.
constexpr float kSlowest = 0.05f;
constexpr float kSlowestOut = 0.5f;
constexpr float kFastest = 2;

class GasClouds : public Component {
 public:
  static constexpr int kOrder = 1;  // its letters start first

  vec2 size{0};       // of what it fills; none: as its parts say
  float creeps = 20;  // units in a second
  // The first is on while there is gas, the others while there is none.
  std::vector<Ref<BoxCollider>> gasTriggers;
  bool mActive = true;
  Ref<Object> GasCloudBackground;
  Ref<AudioSource> hiss;  // comes from where it is nearest to him

  void Start() override {
    for (const Ref<ParticleSystem>& gas : object().GetAllBelow<ParticleSystem>(Include::Everything))
      gas_.push_back({gas, gas->colors, gas->rate});
    front_ = mActive ? size.x : 0;
    Spread();
    GasActive(mActive);
  }

  void GasActive(bool condition) {
    if (mActive && !condition) front_ = 0;
    mActive = condition;
    for (const Gas& gas : gas_)
      if (gas.particles) gas.particles->emission = condition;
    SwitchGasTriggers(condition);
    if (Ref<ForceWCLetters> word = object().Get<ForceWCLetters>()) {
      if (condition) word->ForceWordcraft(false);
      else word->ResetWordCraftLetters();
    }
    if (GasCloudBackground) GasCloudBackground->SetActive(condition);
  }

  void SwitchGasTriggers(bool condition) {
    for (size_t i = 0; i < gasTriggers.size(); ++i)
      if (gasTriggers[i]) gasTriggers[i]->SetEnabled((i == 0) == condition);
  }

  void Frame() override {
    if (mActive && front_ < size.x) Creep();
    if (hiss) Hiss();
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
    float rate;  // in a unit of its width
    float owed = 0;
  };

  void Creep() {
    float from = std::exchange(front_, std::min(front_ + creeps * Time::delta(), size.x));
    for (Gas& gas : gas_) {
      if (!gas.particles) continue;
      // Where it has just come to there is at once as much of it as elsewhere.
      gas.owed += gas.rate * gas.particles->lifetime.most * (front_ - from);
      Cover(gas, from, front_);
      gas.particles->Emit(static_cast<int>(gas.owed));
      gas.owed -= std::floor(gas.owed);
    }
    Spread();
  }
  void Spread() {
    if (size.x <= 0) return;
    for (const Gas& gas : gas_)
      if (gas.particles) Cover(gas, 0, front_);
    if (gasTriggers.empty() || !gasTriggers[0]) return;
    gasTriggers[0]->SetSize({std::max(front_, 0.1f), size.y});
    gasTriggers[0]->SetOffset({(front_ - size.x) / 2, size.y / 2});
  }
  void Cover(const Gas& gas, float from, float to) const {
    gas.particles->area = {to - from, size.y * 0.7f};
    gas.particles->rate = gas.rate * (to - from);
    gas.particles->transform().SetLocalPosition(vec2((from + to - size.x) / 2, size.y * 0.4f));
  }

  void Hiss() const {
    hiss->volume = MoveTowards(hiss->volume, mActive ? 1 : 0, Time::delta());
    if (!World::hero) return;
    float left = transform().position().x - size.x / 2;
    float place = std::clamp(World::hero->transform().position().x, left, left + front_);
    hiss->transform().SetPosition(vec2(place, transform().position().y + size.y / 2));
  }

  void Fade(float& now, float full) const {
    if (now == (mActive ? full : 0)) return;
    float pace = Whim::Real(mActive ? kSlowest : kSlowestOut, kFastest);
    now = MoveTowards(now, mActive ? full : 0, pace * Time::delta() * full);
  }

  std::vector<Gas> gas_;
  float front_ = 0;  // how far it has come

  BOOST_DESCRIBE_CLASS(GasClouds, (Component),
                       (size, creeps, gasTriggers, mActive, GasCloudBackground, hiss, GasActive,
                        SwitchGasTriggers),
                       (), ())
};

COMPONENTS(GasClouds);

// ---- as a thing: it is there while its word stands

void Switch(Assets& cloud, bool on, const std::string&) {
  myClasses::TellFirst(cloud.object(), "GasActive", on);
  for (const Ref<Object>& object : cloud.triggerObjects)
    if (Ref<ParticleSystem> gas = object ? object->Get<ParticleSystem>() : nullptr)
      gas->emission = on;
}

void Begin(Assets& cloud) {
  cloud.SetSpeed(0);
  Switch(cloud, cloud.isActivatedAtStart, "");
}

const Register<ThingKind> kind{{"gas_cloud", {.act = Switch, .begin = Begin}}};

}  // namespace
