// GAS, and with a P it gasps: the gas stops, until the letter is blown out again. Its clip says how
// far it drives the gas away.
#include "engine/graphics/particles.h"
#include "engine/physics/collider.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/world/gap.h"

namespace {

class GaspTrigger : public Gap {
 public:
  Ref<Object> gas;       // what hangs there is driven away, and what streams there stops
  Ref<Animator> bubble;  // closes around the letter
  float lerpIndex = 0;   // how far away the gas is, 0 to 1

  void ExpandGas() { expandGas_ = true; }  // it goes with `lerpIndex` from now on
  void ResetExpandGas() { Run(StopExpanding()); }

  GaspTrigger() { shines_ = true; }

  void Start() override {
    Gap::Start();
    if (gas)
      for (Object* puff : gas->children())
        puffs_.push_back({puff->transform(), puff->transform().position()});
  }

  void Late() override {
    if (expandGas_) PlaceGas();
  }

  void TriggerEnter(Collider&) override {}  // it waits until nothing is between
  void TriggerStay(Collider& other) override {
    Ref<LetterBehaviour> letter = LetterIn(other);
    if (!triggerActive || !letter) return;
    if (IsMissing(*letter)) {
      if (!ObjectIsBetween()) Gasp(letter);
    } else if (!blowing_) {  // one blow at a time: it stays in the gas for many steps
      blowing_ = Run(TurnAway(letter));
    }
  }

  // Only then can it come in again.
  void TriggerExit(Collider& other) override {
    Ref<LetterBehaviour> letter = LetterIn(other);
    if (letter && IsMissing(*letter) && !taken_) triggerActive = true;
  }

 protected:
  void LetOut() override {
    Gap::LetOut();
    SwitchGas(true);
  }

 private:
  // ---- seconds
  static constexpr float kInBubble = 1;         // that the P stays
  static constexpr float kBubbleCloses = 0.5f;  // until it is blown out then
  static constexpr float kNoBubble = 0.2f;      // that another letter stays
  static constexpr float kBlown = 0.1f;         // in which it hits nothing

  // ---- how far gas is driven: kDriven / (distance + kSoftness) units, so the nearest goes
  // farthest
  static constexpr float kDriven = 27;
  static constexpr float kSoftness = 3;

  static constexpr vec2 kForce{1300, 1300};     // of the blow
  static constexpr vec2 kForceOnO{1500, 3500};  // it flies higher

  void Gasp(Ref<LetterBehaviour> letter) {
    triggerActive = false;
    TakeIn(letter, kCalmly);
    if (World::myHeroController) World::myHeroController->HeroInGaspBehaviour();
    SwitchGas(false);
    Run(Hold(letter));
  }

  void SwitchGas(bool on) {
    for (const Ref<Animator>& clips : {bubble, animator})
      if (clips) clips->SetBool("activate", !on);
    if (Ref<Hero> hero = World::myHeroController; hero && on) hero->gasp = false;
    if (!gas) return;
    for (const Ref<ParticleSystem>& stream : gas->GetAllBelow<ParticleSystem>())
      stream->emission = on;
  }

  // What is near is driven farther.
  void PlaceGas() {
    for (const Puff& puff : puffs_) {
      vec2 way = puff.home - transform().position();
      float distance = glm::length(way);
      if (!puff.place || distance == 0) continue;
      vec2 farthest = way / distance * (kDriven / (distance + kSoftness));
      puff.place->SetPosition(vec2(puff.home) + farthest * lerpIndex);
    }
  }

  Routine StopExpanding() {
    co_await EndOfFrame();  // it has come back
    expandGas_ = false;
  }

  // Its own letter, until that is blown out again.
  Routine Hold(Ref<LetterBehaviour> letter) {
    co_await Seconds(kInBubble);
    if (bubble) bubble->SetBool("activate", false);
    co_await Seconds(kBubbleCloses);
    if (!taken_) co_return;  // he has it again
    LetOut();
    Blow(letter);
  }
  // Any other one.
  Routine TurnAway(Ref<LetterBehaviour> letter) {
    co_await Seconds(kNoBubble);
    Blow(letter);
    co_await Seconds(kBlown);
  }
  static void Blow(const Ref<LetterBehaviour>& letter) {
    if (!letter || letter->letterLifted) return;
    letter->passable.By(Seconds(kBlown));
    letter->Settle();
    letter->ApplyGasForce(letter->letterScript->thisLetter == "o" ? kForceOnO : kForce);
  }

  struct Puff {
    Ref<Transform> place;
    vec3 home;
  };
  std::vector<Puff> puffs_;
  bool expandGas_ = false;
  Running blowing_;

  BOOST_DESCRIBE_CLASS(GaspTrigger, (Gap), (gas, bubble, lerpIndex, ExpandGas, ResetExpandGas), (),
                       ())
};

COMPONENTS(GaspTrigger);
const Register<TriggerKind> kind{{"gasp", {.begin = Bring<GaspTrigger>}}};

}  // namespace
