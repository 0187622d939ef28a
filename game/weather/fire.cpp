// Fire bars his way on a bed of glowing letters, which carry nobody. Rain puts it out, and then
// they are firm ground.
#include "engine/graphics/light.h"
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/environment/danger.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/weather/flames.h"

namespace {

constexpr float kDampened = 2, kSmokes = 5;  // seconds
constexpr float kCowers = 0.45f;             // what is left of it in the rain
constexpr float kGoesOut = 1.2f;             // of its strength, in a second
constexpr float kLightFades = 4;             // of a light's intensity, in a second
constexpr float kCools = 0.4f;               // of the heat in its bed, in a second
constexpr vec2 kSmokeBrakes{0.05f, 0.7f};    // of its gravity, in a second
constexpr float kReach = 0.55f;              // of its height burns
constexpr float kFlicker = 0.16f;

void Flare(vec2 place) {
  if (Ref<Object> flare = Instantiate(Load<Template>("weather/flare"), vec3(place, 0)))
    World::additionalGameObjects.push_back(flare);
}

class Fire : public Component {
 public:
  static constexpr const char* kRain = "rain";

  float width = 6, height = 3.4f;
  float depth = 3;            // of the pit that its bed fills
  bool triggerActive = true;  // it still minds the rain

  Ref<BoxCollider> floorCollider;  // is firm once it is out
  Ref<Flames> flames;
  Ref<LineRenderer> bed, coals;  // what it burns on, and what glows of it
  Ref<SpriteRenderer> glow;
  Ref<ParticleSystem> embers;
  Ref<Object> smoke;  // comes when it goes out

  void Create() override {
    for (const Ref<Light>& light : object().GetAllBelow<Light>(Include::Everything))
      lights_.push_back({light, light->intensity});
    Spread();
  }

  void TriggerEnter(Collider& other) override {
    if (other.object().tag() == kRain) GetWet();
    else if (burns_ && other.object().tag() == World::letterTag) Flare(other.bounds().center());
  }

  void KillFire() {
    burns_ = false;
    if (embers) embers->Stop();
    if (Ref<BoxCollider> danger = object().Get<BoxCollider>()) danger->SetEnabled(false);
    ActivateSmoke();
    ActivateFloorCollider();
    CallIn(kSmokes, "DeactivateSmoke");
  }
  void DeactivateSmoke() {
    for (const Ref<ParticleSystem>& puff : smoke_) puff->Stop();
    smoke_.clear();
  }

  void Frame() override {
    float goal = burns_ ? (triggerActive ? 1 : kCowers) : 0;
    float pace = burns_ ? (1 - kCowers) / kDampened : kGoesOut;
    strength_ = MoveTowards(strength_, goal, pace * Time::delta());
    if (!burns_) heat_ = MoveTowards(heat_, 0, kCools * Time::delta());
    if (flames) flames->strength = strength_;
    Shine();
    for (const Ref<ParticleSystem>& puff : smoke_)
      puff->gravity = glm::min(puff->gravity + kSmokeBrakes * Time::delta(), vec2(0));
  }

  void Check(Proof& proof) override {
    proof.Expect(width > 0 && height > 0, "width", "room for a flame");
    proof.Expect(static_cast<bool>(floorCollider), "floorCollider", "what is firm when it is out");
  }

 private:
  // Its parts are as wide as itself.
  void Spread() {
    if (Ref<BoxCollider> danger = object().Get<BoxCollider>()) {
      danger->size = {width, height * kReach + 1};
      danger->offset = {0, danger->size.y / 2 - 1};
    }
    if (floorCollider) floorCollider->size.x = width;
    if (flames) flames->width = width, flames->height = height;
    for (const Ref<LineRenderer>& layer : {bed, coals})
      if (layer) layer->points = {{-width / 2, 0, 0}, {width / 2, 0, 0}};
    if (bed) {
      bed->startWidth = bed->endWidth = depth;
      bed->transform().SetLocalPosition(vec2(0, -depth / 2));
    }
    if (embers) embers->area.x = width, embers->rate *= width;
    if (glow) {
      glow_ = glow->color;
      glow->transform().SetLocalScale(vec2(width * 0.9f + 3, height * 2.2f));
    }
  }

  void GetWet() {
    if (!std::exchange(triggerActive, false)) return;
    if (Ref<Audio> voice = object().Get<Audio>()) voice->Sound("hiss");
    CallIn(kDampened, "KillFire");
  }

  void Shine() {
    auto now = static_cast<float>(std::fmod(Time::now(), 1000.0));
    float flicker =
        1 - kFlicker * (std::sin(now * 13) * std::sin(now * 7.3f + 1) + std::sin(now * 29) / 3);
    for (Lamp& lamp : lights_) {
      if (!lamp.light) continue;
      if (burns_) lamp.light->intensity = lamp.bright * strength_ * flicker;
      else
        lamp.light->intensity = std::max(lamp.light->intensity - kLightFades * Time::delta(), 0.0f);
    }
    if (glow) glow->color.a = glow_.a * strength_ * flicker;
    if (coals)
      coals->startColor = coals->endColor = Lerp(kCold, kHot, heat_ * (0.8f + 0.2f * flicker));
  }

  void ActivateSmoke() {
    if (!smoke) return;
    smoke->SetActive(true);
    smoke_ = smoke->GetAllBelow<ParticleSystem>();
  }
  void ActivateFloorCollider() {
    if (!floorCollider) return;
    floorCollider->SetTrigger(false);
    floorCollider->object().SetTag(World::groundTag);
    floorCollider->object().SetLayer(World::ground);
  }

  static constexpr Color kCold{0.106f, 0.102f, 0.082f, 1}, kHot{0.75f, 0.19f, 0.07f, 1};

  struct Lamp {
    Ref<Light> light;
    float bright;
  };
  std::vector<Lamp> lights_;
  std::vector<Ref<ParticleSystem>> smoke_;
  Color glow_;
  bool burns_ = true;
  float strength_ = 1, heat_ = 1;

  BOOST_DESCRIBE_CLASS(Fire, (Component),
                       (width, height, depth, triggerActive, floorCollider, flames, bed, coals,
                        glow, embers, smoke, KillFire, DeactivateSmoke),
                       (), ())
};

COMPONENTS(Fire);

void CatchFire(Hero& hero, Object&) { Flare(hero.transform().position()); }

const Death kBurned{.animation = "spikes_death",
                    .sound = "pierced",
                    .body = Death::Freezes,
                    .arms = 0.2f,
                    .coverHelps = true,
                    .deadToo = true,
                    .letters = Death::Destroy,
                    .also = CatchFire};
const Register<Death> deaths{{"fire_death", kBurned}, {"firerun", kBurned}};

}  // namespace
