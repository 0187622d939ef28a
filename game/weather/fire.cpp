// Fire bars his way on a bed of glowing letters, which carry nobody. Rain puts it out, and then
// they are firm ground.
#include "engine/animation/animator.h"
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/particles.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/resources/limits.h"
#include "engine/resources/proof.h"
#include "engine/resources/template.h"
#include "engine/time/time.h"
#include "game/environment/danger.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/weather/flames.h"

namespace {

constexpr float kSmokes = 5;               // seconds after that
constexpr vec2 kSmokeBrakes{0.05f, 0.7f};  // of its gravity, in a second
constexpr float kBurns = 0.55f;            // of its height: the tips of its flames do no harm
constexpr float kBelowBrim = 1;            // units down there he burns, too
constexpr float kFlareAbove = 1.2f;        // his feet
constexpr float kSole = 0.2f, kDeep = 20;  // from above his soles he feels for the ground,
constexpr float kFalls = 30;               // and falls there, in units a second each second
constexpr float kEdges = 0.4f;             // of the pit are rough: its bed reaches below them
constexpr float kGlow = 0.9f;              // of its width,
constexpr float kGlowAround = 3;           // and so many units more,
constexpr float kGlowAbove = 2.2f;         // times as high as it is

void Flare(vec2 place) { Instantiate(Load<Template>("weather/flare"), vec3(place, 0)); }

class Fire : public Component {
 public:
  float width = 6, height = 4;
  bool triggerActive = true;  // it still minds the rain
  float dampened = 2;         // seconds from the rain until it is out

  Ref<BoxCollider> floorCollider;  // is firm once it is out
  Ref<Flames> flames;
  std::vector<Ref<LineRenderer>> bed;  // what it burns on
  Ref<Transform> glow;
  Ref<ParticleSystem> embers;
  Ref<Object> smoke;  // comes when it goes out

  void Create() override { Spread(); }
  void Enabled() override {  // also when it was put to sleep while it went out
    if (wet_) CallIn(dampened, &Fire::KillFire);
  }

  void TriggerEnter(Collider& other) override {
    if (other.object().tag() == "rain") GetWet();
    else if (other.object().tag() == World::letterTag) Flare(other.bounds().center());
  }

  void KillFire() {
    wet_ = false;
    Show("out");
    if (embers) embers->Stop();
    if (Ref<BoxCollider> burns = object().Get<BoxCollider>()) burns->SetEnabled(false);
    ActivateSmoke();
    ActivateFloorCollider();
    CallIn(kSmokes, &Fire::DeactivateSmoke);
  }
  void DeactivateSmoke() {
    for (const Ref<ParticleSystem>& puffs : smoke_) puffs->Stop();
    smoke_.clear();
  }

  void Frame() override {
    for (const Ref<ParticleSystem>& puffs : smoke_)
      puffs->gravity = glm::min(puffs->gravity + kSmokeBrakes * Time::delta(), vec2(0));
  }

  void Check(Proof& proof) override {
    proof.Expect(static_cast<bool>(floorCollider), "floorCollider", "what is firm when it is out");
  }

 private:
  // All of it is as wide as it is said to be.
  void Spread() {
    if (Ref<BoxCollider> burns = object().Get<BoxCollider>()) {
      burns->SetSize({width, height * kBurns + kBelowBrim});
      burns->SetOffset({0, burns->size.y / 2 - kBelowBrim});
    }
    if (floorCollider) floorCollider->SetSize({width, floorCollider->size.y});
    if (flames) flames->width = width, flames->height = height;
    for (const Ref<LineRenderer>& layer : bed)
      if (layer) layer->points = {{-width / 2 - kEdges, 0, 0}, {width / 2 + kEdges, 0, 0}};
    if (embers) embers->area.x = width, embers->rate *= width;
    if (glow) glow->SetLocalScale(vec2(width * kGlow + kGlowAround, height * kGlowAbove));
  }

  void GetWet() {
    if (!std::exchange(triggerActive, false)) return;
    wet_ = true;
    Show("wet");
    if (Ref<Audio> voice = object().Get<Audio>()) voice->Sound("hiss");
    CallIn(dampened, &Fire::KillFire);
  }
  void Show(const char* state) {
    if (Ref<Animator> animator = object().Get<Animator>()) animator->SetBool(state, true);
  }

  void ActivateSmoke() {
    if (!smoke) return;
    smoke->SetActive(true);
    smoke_ = smoke->GetAllBelow<ParticleSystem>();
    for (const Ref<ParticleSystem>& puffs : smoke_) puffs->area.x = width;
  }
  void ActivateFloorCollider() {
    if (!floorCollider) return;
    floorCollider->SetTrigger(false);
    floorCollider->object().SetTag(World::groundTag);
    floorCollider->object().SetLayer(World::ground);
  }

  bool wet_ = false;  // and going out
  std::vector<Ref<ParticleSystem>> smoke_;

  BOOST_DESCRIBE_CLASS(Fire, (Component),
                       (width, height, triggerActive, dampened, floorCollider, flames, bed, glow,
                        embers, smoke, KillFire, DeactivateSmoke),
                       (), ())
};

COMPONENTS(Fire);
const Limits<Fire> limits{{"width", 0, 1000}, {"height", 0, 1000}};

// The flames are higher than he jumps: what they leave of him falls down to their bed.
Routine FallToAshes(Hero& hero) {
  Transform& his = hero.transform();
  RayHit ground =
      Physics::Ray(vec2(his.position()) + vec2(0, kSole), {0, -1}, kDeep, World::staticJustGround);
  if (!ground) co_return;
  for (float speed = 0; his.position().y > ground.point.y;) {
    co_await NextFrame();
    speed += kFalls * Time::delta();
    float left = his.position().y - ground.point.y;
    his.Translate({0, -std::min(speed * Time::delta(), left)});
  }
}

void CatchFire(Hero& hero, Object&) {
  Flare(vec2(hero.transform().position()) + vec2(0, kFlareAbove));
  hero.Run(FallToAshes(hero));
}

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
