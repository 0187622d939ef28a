// Crushers ("machines/crusher", "machines/hammer") go on by themselves. Words slow them down or
// stop them, and while one is held its red signs are gone and it shines.
#include "engine/animation/animator.h"
#include "engine/graphics/particles.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/environment/danger.h"
#include "game/world/activation_triggers.h"
#include "game/world/assets.h"

namespace {

constexpr float kSparksLast = 0.5f;  // seconds after a stroke

// ---- the words

constexpr float kSlow = 0.2f;  // times its speed
constexpr std::string_view kStops[] = {"wait", "halt", "stop", "still", "stall", "hold"};
constexpr std::string_view kSlows[] = {"slow", "slower", "sloth"};
constexpr size_t kSigns = 0, kShine = 1;  // of the things that it switches

void SlowDown(Assets& crusher, bool on, const std::string& word) {
  auto is_one_of = [&word](const auto& words) {
    return std::find(std::begin(words), std::end(words), word) != std::end(words);
  };
  if (is_one_of(kSlows)) crusher.SetSpeed(on ? kSlow : 1);
  if (!is_one_of(kStops)) return;
  crusher.SetSpeed(on ? 0 : 1);
  crusher.SwitchObject(kSigns, !on);
  crusher.SwitchObject(kShine, on);
}

const Register<ThingKind> kind{{"crush_chapter_2", {.act = SlowDown}}};

const Register<Death> death{{"crush_death",
                             {.animation = "crush_death",
                              .sound = "crushed",
                              .body = Death::Rests,
                              .breaksLift = true,
                              .letters = Death::Smash}}};

// ---- one with a rhythm of its own

// Each stroke is one state of its animator, down or up. Both have their speed, and a wait behind
// them.
class Crush : public Component {
 public:
  float startActivationWaitTime = 1;      // seconds
  vec2 waitTimes{1}, animationSpeeds{1};  // down, up

  void Create() override { animator_ = object().Get<Animator>(); }
  void Start() override { Run(Begin()); }

  void ActivateCrush() {
    animator_->SetTrigger("activate");
    stroke_ = 1 - stroke_;
    animator_->speed = animationSpeeds[stroke_];
    CallIn(waitTimes[stroke_] + animator_->length(), &Crush::ActivateCrush);
  }

  void Check(Proof& proof) override {
    proof.ExpectParameter(object().Get<Animator>(), "activate", "waitTimes");
  }

 private:
  Routine Begin() {
    co_await EndOfFrame();
    animator_->speed = animationSpeeds[stroke_];
    CallIn(startActivationWaitTime, &Crush::ActivateCrush);
  }

  Ref<Animator> animator_;
  int stroke_ = 0;

  BOOST_DESCRIBE_CLASS(Crush, (Component),
                       (startActivationWaitTime, waitTimes, animationSpeeds, ActivateCrush), (), ())
};

// Beside an ActivationTrigger: where the hero comes by, a crusher gets another rhythm. What it has
// begun it finishes.
class CrushConfiguration : public Component, public ActivationConfiguration {
 public:
  float startWaitTime = 1, downWaitTime = 1, upWaitTime = 1, downSpeed = 1, upSpeed = 1;

  void Configure(const std::vector<Ref<Object>>& things) override {
    Ref<Crush> crusher = things.empty() ? nullptr : things[0]->GetBelow<Crush>();
    if (!crusher) return;
    crusher->startActivationWaitTime = startWaitTime;
    crusher->waitTimes = {downWaitTime, upWaitTime};
    crusher->animationSpeeds = {downSpeed, upSpeed};
  }

 private:
  BOOST_DESCRIBE_CLASS(CrushConfiguration, (Component),
                       (startWaitTime, downWaitTime, upWaitTime, downSpeed, upSpeed), (), ())
};

// Sparks and dust, where its clip strikes.
class CrushAnimationEvents : public Component {
 public:
  std::vector<Ref<ParticleSystem>> funks;
  Ref<Object> dustParticles;

  void EmitParticles() {
    left_ = kSparksLast;
    Emit(true);
  }

  void Frame() override {
    if (left_ <= 0) return;
    left_ -= Time::delta();
    if (left_ <= 0) Emit(false);
  }

 private:
  void Emit(bool on) const {
    for (const Ref<ParticleSystem>& sparks : funks)
      if (sparks) sparks->emission = on;
    if (dustParticles) dustParticles->SetActive(on);
  }

  float left_ = 0;  // of the burst

  BOOST_DESCRIBE_CLASS(CrushAnimationEvents, (Component), (funks, dustParticles, EmitParticles), (),
                       ())
};

COMPONENTS(Crush, CrushConfiguration, CrushAnimationEvents);

}  // namespace
