// Words of the scenery that lack one letter. Whoever brings it changes what they do.
#include "engine/graphics/light.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/environment/rope.h"
#include "game/foundation/instantiation.h"
#include "game/foundation/object_switches.h"
#include "game/hero/just_head.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/world/assets.h"
#include "game/world/gap.h"

namespace {

// ---- GAS, and with a P it gasps: the gas stops, until the letter is blown out again. Its clip
// says how far it drives the gas away.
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
    if (!IsMissing(*letter)) BlowOut(letter);
    else if (!ObjectIsBetween()) Gasp(letter);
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
  static constexpr float kInBubble = 2, kBubbleCloses = 0.5f, kNoBubble = 0.2f, kBlown = 0.1f;
  static constexpr float kReach = 27, kSoftness = 3;
  static constexpr vec2 kForce{1300, 1300}, kForceOnO{1500, 3500};

  void Gasp(Ref<LetterBehaviour> letter) {
    triggerActive = false;
    TakeIn(letter, kCalmly);
    if (World::myHeroController)
      World::myHeroController->HeroInGaspBehaviour(transform().position());
    SwitchGas(false);
    Run(KickOut(letter, kInBubble));
  }

  void SwitchGas(bool on) {
    for (const Ref<Animator>& clips : {bubble, animator_})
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
      vec2 farthest = way / distance * (kReach / (distance + kSoftness));
      puff.place->SetPosition(vec2(puff.home) + farthest * lerpIndex);
    }
  }

  Routine StopExpanding() {
    co_await EndOfFrame();  // it has come back
    expandGas_ = false;
  }

  // One blow at a time: it stays in the gas for many steps.
  void BlowOut(Ref<LetterBehaviour> letter) {
    if (!blowing_) blowing_ = Run(KickOut(letter, kNoBubble));
  }
  Routine KickOut(Ref<LetterBehaviour> letter, float after) {
    co_await Seconds(after);
    if (after == kInBubble) {
      if (bubble) bubble->SetBool("activate", false);
      co_await Seconds(kBubbleCloses);
      if (!taken_) co_return;  // he has it again
      LetOut();
    }
    if (!letter || letter->letterLifted) co_return;
    letter->enableColliders = false;
    letter->CollidersEnabled(false);
    letter->ApplyGasForce(letter->letterScript->thisLetter == "o" ? kForceOnO : kForce);
    co_await Seconds(kBlown);
    if (!letter) co_return;
    letter->enableColliders = true;
    letter->CollidersEnabled(true);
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

// ---- RAIN, and with the D that hangs on a rope it drains: no water and no lightning for a while.
class DrainTrigger : public Gap {
 public:
  Ref<Animator> rain, clouds;  // falls; is told "stopRain"
  Ref<Assets> drain;
  Ref<Object> lightning;
  std::vector<Ref<Animator>> splashes;
  Ref<Renderer> water;  // lies behind everything while it comes back

  DrainTrigger() { shines_ = true; }

  void TriggerEnter(Collider& other) override {
    Ref<LetterBehaviour> letter = LetterIn(other);
    if (!triggerActive || !letter || !IsMissing(*letter)) return;
    triggerActive = false;
    TakeIn(letter, kCalmly);
    SwitchWeather(false);
    if (Ref<Audio> voice = object().Get<Audio>()) voice->Sound("rain");
    Run(HoldLetter(letter));
  }

  // The rain is back when the letter has swung out.
  void TriggerExit(Collider& other) override {
    if (triggerActive || taken_ || !LetterIn(other) || !IsMissing(*LetterIn(other))) return;
    CallIn(kRest, &DrainTrigger::ActivateTrigger);
    SwitchWeather(true);
    if (!water) return;
    using myClasses::ParticleManager::ChangeParticleSystemLayer;
    Run(ChangeParticleSystemLayer(water, "Water", kBehind, 0));
    Run(ChangeParticleSystemLayer(water, "Water", kInFront, kWaterComes));
  }

 private:
  static constexpr float kDry = 8, kRest = 5, kWaterComes = 3, kSplash = 0.5f;  // seconds
  static constexpr int kBehind = -10, kInFront = 8;
  static constexpr vec2 kThrow{-2000, 1200};  // of a hero who still swings

  // Once each time: the letter may swing in and out again before the word takes it anew.
  void SwitchWeather(bool on) {
    if (on == std::exchange(rains_, on)) return;
    if (drain) drain->ActivateAsset(!on, "", nullptr);
    if (lightning) lightning->SetActive(on);
    if (rain) rain->SetEnabled(on);
    for (const Ref<Animator>& splash : splashes) Run(Splash(splash, on));
  }
  static Routine Splash(Ref<Animator> splash, bool on) {
    co_await Seconds(Whim::Real(0.0f, kSplash));
    if (splash) splash->SetBool("activate", on);
  }

  Routine HoldLetter(Ref<LetterBehaviour> letter) {
    Ref<Rope> rope = letter->GetRopeIfLetterIsAttachedToOne();
    SwitchRope(rope, false);
    if (clouds) clouds->SetBool("stopRain", true);
    Ref<Hero> hero = World::myHeroController;
    if (hero && hero->Is(Hero::Way::Rope) && rope && hero->ropeID == rope->ropeID)
      hero->Jump(kThrow, true);
    // As long as it belongs to the word he goes through it, as through the others.
    int layer = letter->object().layer();
    letter->object().SetLayer(World::ignoreCollisions);
    co_await Seconds(kDry);
    if (letter) letter->object().SetLayer(layer);
    if (taken_) LetOut();
    SwitchRope(rope, true);
    if (clouds) clouds->SetBool("stopRain", false);
  }
  static void SwitchRope(Ref<Rope> rope, bool on) {
    if (rope) myClasses::ColliderManager::EnableAll2DColliders(rope->object(), on);
  }

  bool rains_ = true;

  BOOST_DESCRIBE_CLASS(DrainTrigger, (Gap), (rain, clouds, drain, lightning, splashes, water), (),
                       ())
};

// ---- END, and with a B it bends, and the letter with it.
class BendTrigger : public Gap {
 public:
  Ref<Object> bentLetter;  // is seen in its place then; none: it stays as it is

  void TriggerEnter(Collider& other) override {
    Ref<LetterBehaviour> letter = LetterIn(other);
    if (!triggerActive || !letter) return;
    if (IsMissing(*letter)) Run(Bend(letter));
    else if (letter->thisRigisbody2D) letter->thisRigisbody2D->fixedAngle = false;
  }

 private:
  static constexpr float kBends = 1.8f;  // seconds

  Routine Bend(Ref<LetterBehaviour> letter) {
    triggerActive = false;
    TakeIn(letter, kHurried);
    letter->taken = true;  // nobody lifts it out any more
    co_await Seconds(kBends);
    animator_->SetBool("activate", true);
    if (!bentLetter) co_return;
    bentLetter->SetActive(true);
    if (letter) letter->letterSprite->SetActive(false);
  }

  BOOST_DESCRIBE_CLASS(BendTrigger, (Gap), (bentLetter), (), ())
};

// ---- G, and the O that comes to rest against it is the hero's head.
class GoTrigger : public Trigger {
 public:
  void TriggerEnter(Collider& other) override {
    Ref<JustHead> head = other.object().Get<JustHead>();
    if (!head) return;
    Light(true);
    if (!triggerActive) return;
    triggerActive = false;
    head->Shine();
    Menu::playingMusic = true;
    Run(ActivateHeadControl(head));
  }
  void TriggerExit(Collider&) override { Light(false); }

 private:
  static constexpr float kWakes = 2.1f;  // seconds

  void Light(bool on) {
    if (animator_) animator_->SetBool("activate", on);
  }
  static Routine ActivateHeadControl(Ref<JustHead> head) {
    co_await Seconds(kWakes);
    if (head) head->PlayingIntro(false);
  }

  BOOST_DESCRIBE_CLASS(GoTrigger, (Trigger), (), (), ())
};

COMPONENTS(GaspTrigger, DrainTrigger, BendTrigger, GoTrigger);

}  // namespace
