#include "engine/animation/animator.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/list.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/sound/loud_clip.h"

namespace {

constexpr float kTooth = 45;    // degrees from one to the next
constexpr float kUpright = 90;  // degrees: at each of these its stair has level steps
constexpr float kBack = 60;     // of them it sinks back to where that stands
constexpr float kSpeed = 45;    // degrees a second
constexpr float kSink = 0.15f;  // units that his soles may be in a step that carries him
constexpr float kToes = 0.2f;   // units from his middle, less than half his width
constexpr float kRise = 1;      // from one step to the next
constexpr float kTall = 2.7f;   // units: as he is
constexpr float kRuns = 2;      // units a second
constexpr float kTakesUp = 16;  // units a second
constexpr float kPale = 0.55f;  // how much one sees of a stair that carries nobody
constexpr float kInks = 4;      // shares of that in a second

// A wheel ("prologue/engine") that turns while its word stands, and knocks at each tooth. Whoever
// stops it goes on from there: it holds at the next tooth. Only who sees its stair stand before him
// is late by a moment, and it sinks back to that.
class Ratchet : public Component {
 public:
  Ref<Transform> wheel;
  Ref<Object> stair;             // on its rim; it carries nobody while it moves
  Ref<Object> fire;              // whatever goes on while the wheel is driven
  std::vector<LoudClip> knocks;  // one after the other
  Loaded<AudioClip> halt;
  std::string word;  // a flag of its animator

  void Start() override {
    angle_ = wheel->local_angle();
    steps_ = List(stair->GetAllBelow<BoxCollider>());
    type_ = stair->GetAllBelow<SpriteRenderer>();
    Carry();
  }

  void Frame() override {
    bool driven = object().Get<Animator>()->GetBool(word);
    if (fire->active() != driven) fire->SetActive(driven);
    if (!turns_) set_out_ = angle_;
    turns_ = turns_ || driven;
    if (turns_) Turn(driven);
    Carry();
    ink_ = MoveTowards(ink_, turns_ ? kPale : 1, kInks * Time::delta());
    for (const Ref<SpriteRenderer>& step : type_) step->color.a = ink_;
  }

  void Step() override {
    if (World::hero) TakeUp(*World::hero);
  }

  void Check(Proof& proof) override {
    proof.ExpectParameter(object().Get<Animator>(), word, "word");
    proof.Expect(bool(wheel), "wheel", "what turns");
    proof.Expect(stair && stair->GetBelow<BoxCollider>(Include::Everything), "stair",
                 "steps that carry him");
    proof.Expect(bool(fire), "fire", "what goes on while it is driven");
  }

 private:
  void Turn(bool driven) {
    float before = angle_, step = kSpeed * Time::delta();
    if (driven) angle_ -= step;
    else angle_ = MoveTowards(angle_, Place(), step);
    if (!driven && angle_ == Place()) Rest();
    else if (std::floor(angle_ / kTooth) != std::floor(before / kTooth) && !knocks.empty())
      object().Get<AudioSource>()->PlayOver(knocks.at(knocked_++ % knocks.size()).clip);
    wheel->SetLocalAngle(angle_);
  }

  float Place() const {  // where it will rest
    float last = std::ceil(angle_ / kUpright) * kUpright;
    bool has_stood = Stands(last) && last <= set_out_ && last - angle_ < kBack;
    return has_stood ? last : std::floor(angle_ / kTooth) * kTooth;
  }

  // On the ground to the right of the boiler, or to its left.
  static bool Stands(float angle) {
    float turn = std::remainder(angle, 360.0f);
    return turn == 0 || turn == -kUpright;
  }
  bool leads_up() const { return !turns_ && Stands(angle_); }

  void Rest() {
    turns_ = false;
    object().Get<AudioSource>()->PlayOver(halt);
  }

  // Where it stands on the ground it is solid for whoever comes from the left; whom it came down
  // over can leave. Elsewhere it hangs before the wall: he walks by, and steps onto it from above.
  // From each step the next one is in his way, so that he runs up and never through it.
  void Carry() const {
    bool stands = std::fmod(angle_, 360.0f) == 0;
    vec2 he = World::hero ? vec2(World::hero->transform().position()) : vec2(-INFINITY, 0);
    for (const Ref<BoxCollider>& step : steps_) {
      Bounds type = step->bounds();
      float soles = he.y + kSink - type.max.y;
      bool before = (type.center().x - he.x) * Rises() > type.size().x / 2 + kToes;
      bool carries = soles > 0 || (before && (stands || soles > -kRise));
      step->SetEnabled(leads_up() && carries);
    }
  }

  float Rises() const {  // to which side
    vec2 way = vec2(steps_.back()->bounds().center()) - steps_[0]->bounds().center();
    return way.x * way.y > 0 ? 1 : -1;
  }

  // Whoever jumps up it from among its steps would pass below them all: it takes him up.
  void TakeUp(Object& he) const {
    Ref<Body> body = he.Get<Body>();
    if (!leads_up() || !body || body->kinematic || body->velocity.x * Rises() < kRuns) return;
    vec2 soles = he.transform().position();
    bool jumps = false, before = false;
    for (const Ref<BoxCollider>& step : steps_) {
      Bounds type = step->bounds();
      float in = (soles.x - type.center().x) * Rises() + type.size().x / 2;  // from its edge
      jumps |= soles.y > type.min.y;
      before |=
          in > 0 && in < type.size().x && !step->enabled() && type.max.y + in < soles.y + kTall;
    }
    if (!jumps || !before) return;
    body->velocity.y = 0;
    he.transform().Translate({0, kTakesUp * Time::kStep});
  }

  List<Ref<BoxCollider>> steps_;
  std::vector<Ref<SpriteRenderer>> type_;  // on them
  float ink_ = 1;
  float angle_ = 0, set_out_ = 0;
  bool turns_ = false;
  size_t knocked_ = 0;  // times

  BOOST_DESCRIBE_CLASS(Ratchet, (Component), (wheel, stair, fire, knocks, halt, word), (), ())
};

COMPONENTS(Ratchet);

}  // namespace
