// Words of the scenery that lack one letter. Whoever brings it changes what they do.
#include "engine/graphics/light.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "game/environment/rope.h"
#include "game/flow/menu.h"
#include "game/foundation/instantiation.h"
#include "game/foundation/object_switches.h"
#include "game/hero/hero_controller.h"
#include "game/hero/just_head.h"
#include "game/sound/audio.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/word_craft.h"
#include "game/world/assets.h"
#include "game/world/trigger.h"
#include "game/world/world.h"

namespace {

void Hold(LetterBehaviour& letter, bool still) {
  letter.forceKinematic = still;
  if (still) letter.MakeKinematic();
  else letter.MakeDynamic();
}

// ---- GAS, and with a P it gasps: the gas stops, until the letter is blown out again.
class GaspTrigger : public Trigger {
 public:
  Ref<Animator> bubble;               // closes around the letter
  Ref<Transform> gasCenter;           // where the hero gasps
  std::vector<Ref<Transform>> puffs;  // of gas: what hangs below them is driven away
  std::vector<Ref<ParticleSystem>> tubes;
  float lerpIndex = 0;  // how far away, 0 to 1; for the clip
  bool expandGas = false;

  void Start() override {
    Trigger::Start();
    Run(Light(false));
  }

  void TriggerStay(Collider& other) override {
    Ref<LetterBehaviour> letter = LetterIn(other);
    if (!triggerActive || !letter) return;
    if (!IsP(*letter)) BlowOut(letter, kNoBubble);
    else if (!ObjectIsBetween()) Gasp(letter);
  }

  void TriggerExit(Collider& other) override {
    Ref<LetterBehaviour> letter = LetterIn(other);
    if (!letter || !IsP(*letter)) return;
    Hold(*letter, false);
    triggerActive = true;
    StopPull();
    SwitchGas(true);
    ResetWordCraftLetters();
    Fill(kP, nullptr);
    ActivateWordCraft(0, kP, true);
  }

  void ExpandGas() {
    if (!expandGas || lerpIndex == 1) return;
    vec2 center = gasCenter->position();
    for (const Ref<Transform>& puff : puffs) {
      vec2 place = puff->position(), way = place - center;
      float distance = glm::length(way);
      if (distance == 0 || puff->object().children().empty()) continue;
      vec2 away = way / distance * (kReach / (distance + kSoftness));
      puff->object().Child(0)->transform().SetPosition(place + away * Clamp01(lerpIndex));
    }
  }
  Routine ResetExpandGas() {
    co_await EndOfFrame();
    expandGas = false;
  }

 private:
  static constexpr int kP = 3;  // its place in the word
  static constexpr float kInBubble = 2, kBubbleCloses = 0.5f, kNoBubble = 0.2f, kBlown = 0.1f;
  static constexpr float kReach = 27, kSoftness = 3;
  static constexpr vec2 kForce{1300, 1300}, kForceOnO{1500, 3500};

  static bool IsP(const LetterBehaviour& letter) { return letter.letterScript->thisLetter == "p"; }

  Routine Light(bool sound) {
    co_await EndOfFrame();
    ActivateWordCraft(0, kP, sound);
  }

  void SwitchGas(bool on) {
    if (bubble) bubble->SetBool("activate", !on);
    if (Ref<HeroController> hero = World::myHeroController; hero && on) hero->gasp = false;
    for (const Ref<ParticleSystem>& tube : tubes)
      if (on) tube->Play();
      else tube->Stop();
  }

  void Gasp(Ref<LetterBehaviour> letter) {
    if (Ref<WordCraft> engine = words()) engine->AddToCreatedWords("gasp");
    triggerActive = false;
    Hold(*letter, true);
    Pull(letter, 1);
    Fill(kP, letter->letterScript);
    for (const Ref<Letter>& one : wordCraftLetters)
      if (one) {
        one->justWordsHorizontalIndex = -1;
        if (one->animator) one->animator->SetBool("justWord", false);
      }
    ActivateWordCraft(0, word_length(), true);
    if (World::myHeroController)
      World::myHeroController->HeroInGaspBehaviour(gasCenter->position());
    SwitchGas(false);
    expandGas = true;
    BlowOut(letter, kInBubble);
  }

  // One blow at a time: it stays in the gas for many steps.
  void BlowOut(Ref<LetterBehaviour> letter, float after) {
    if (!blowing_) blowing_ = Run(KickOut(letter, after));
  }
  Routine KickOut(Ref<LetterBehaviour> letter, float after) {
    co_await Seconds(after);
    if (after == kInBubble) {
      if (bubble) bubble->SetBool("activate", false);
      co_await Seconds(kBubbleCloses);
    }
    StopPull();
    if (!letter) co_return;
    Hold(*letter, false);
    letter->enableColliders = false;
    letter->CollidersEnabled(false);
    letter->ApplyGasForce(letter->letterScript->thisLetter == "o" ? kForceOnO : kForce);
    co_await Seconds(kBlown);
    if (!letter) co_return;
    letter->enableColliders = true;
    letter->CollidersEnabled(true);
    if (after == kNoBubble) ActivateWordCraft(0, kP, false);
  }
  Running blowing_;

  BOOST_DESCRIBE_CLASS(GaspTrigger, (Trigger),
                       (bubble, gasCenter, puffs, tubes, lerpIndex, expandGas, ExpandGas), (), ())
};

// ---- RAIN, and with the D that hangs on a rope it drains: no water and no lightning for a while.
class DrainTrigger : public Trigger {
 public:
  Ref<Animator> rain, clouds;  // falls; is told "stopRain"
  Ref<Assets> drain;
  Ref<Object> lightning;
  std::vector<Ref<Animator>> splashes;
  Ref<Renderer> water;  // lies behind everything while it comes back
  std::string ropeID;   // of the letter's rope

  void Start() override {
    Trigger::Start();
    Run(Light());
  }

  void TriggerEnter(Collider& other) override {
    if (!triggerActive) return;
    triggerActive = false;
    Ref<LetterBehaviour> letter = LetterIn(other);
    if (!letter || letter->letterScript->thisLetter != "d") return;
    if (Ref<WordCraft> engine = words()) engine->AddToCreatedWords("drain");
    SwitchWeather(false);
    Fill(0, letter->letterScript);
    ResetWordCraftLetters();
    ActivateWordCraft(0, word_length(), false);
    if (Ref<Audio> voice = object().Get<Audio>()) voice->PlayAudio_Source_Audio("0-0");
    Run(HoldLetter(letter));
  }

  void TriggerExit(Collider&) override {
    CallIn(kRest, "ActivateTrigger");
    if (triggerActive) return;
    SwitchWeather(true);
    ResetWordCraftLetters();
    ActivateWordCraft(1, word_length(), true);
    if (!water) return;
    using myClasses::ParticleManager::ChangeParticleSystemLayer;
    Run(ChangeParticleSystemLayer(water, "Water", kBehind, 0));
    Run(ChangeParticleSystemLayer(water, "Water", kInFront, kWaterComes));
  }

 private:
  static constexpr float kDry = 8, kRest = 5, kWaterComes = 3, kSplash = 0.5f;  // seconds
  static constexpr int kBehind = -10, kInFront = 8;
  static constexpr vec2 kThrow{-2000, 1200};  // of a hero who still swings

  Routine Light() {
    co_await EndOfFrame();
    ActivateWordCraft(1, word_length(), false);
  }

  void SwitchWeather(bool on) {
    if (drain) drain->ActivateAsset(!on, "", nullptr);
    if (lightning) lightning->SetActive(on);
    if (rain) rain->SetEnabled(on);
    for (const Ref<Animator>& splash : splashes) Run(Splash(splash, on));
  }
  static Routine Splash(Ref<Animator> splash, bool on) {
    co_await Seconds(Random::Real(0.0f, kSplash));
    if (splash) splash->SetBool("activate", on);
  }

  Routine HoldLetter(Ref<LetterBehaviour> letter) {
    SwitchLetter(*letter, false);
    if (clouds) clouds->SetBool("stopRain", true);
    Ref<HeroController> hero = World::myHeroController;
    if (hero && hero->ropeGrabbed && hero->ropeID == ropeID) hero->Jump(kThrow, true);
    co_await Seconds(kDry);
    if (letter) SwitchLetter(*letter, true);
    if (clouds) clouds->SetBool("stopRain", false);
  }
  static void SwitchLetter(LetterBehaviour& letter, bool free) {
    Hold(letter, !free);
    letter.CollidersEnabled(free);
    if (Ref<Rope> rope = letter.GetRopeIfLetterIsAttachedToOne())
      myClasses::ColliderManager::EnableAll2DColliders(rope->object(), free);
  }

  BOOST_DESCRIBE_CLASS(DrainTrigger, (Trigger),
                       (rain, clouds, drain, lightning, splashes, water, ropeID), (), ())
};

// ---- END, and with a B it bends, and the letter with it.
class BendTrigger : public Trigger {
 public:
  Ref<Object> bentLetter;  // stands there in its place

  void TriggerEnter(Collider& other) override {
    Ref<LetterBehaviour> letter = LetterIn(other);
    if (!triggerActive || !letter) return;
    if (letter->letterScript->thisLetter == "b") Bend(letter);
    else if (letter->thisRigisbody2D) letter->thisRigisbody2D->fixedAngle = false;
  }

 private:
  static constexpr float kBends = 1.8f;  // seconds

  void Bend(Ref<LetterBehaviour> letter) {
    triggerActive = false;
    if (Ref<BoxCollider> box = letter->object().Get<BoxCollider>()) {
      float width = box->size.x;  // nobody gets past it meanwhile
      box->SetOffset(box->offset - vec2(width, 0));
      box->SetSize({3 * width, box->size.y});
    }
    Hold(*letter, true);
    Fill(0, letter->letterScript);
    ActivateWordCraft(0, word_length(), true);
    Run(BendAway(letter));
  }
  Routine BendAway(Ref<LetterBehaviour> letter) {
    co_await Seconds(kBends);
    animator_->SetBool("activate", true);
    if (letter) letter->originalParent->SetPosition(vec3(0));
    if (bentLetter) bentLetter->SetActive(true);
  }

  BOOST_DESCRIBE_CLASS(BendTrigger, (Trigger), (bentLetter), (), ())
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
    ActivateWordCraft(0, word_length(), false);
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
