// RAIN, and with the D that hangs on a rope it drains: no water and no lightning for a while.
#include "engine/physics/collider.h"
#include "engine/random.h"
#include "game/environment/rope.h"
#include "game/foundation/instantiation.h"
#include "game/foundation/object_switches.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/world/assets.h"
#include "game/world/gap.h"

namespace {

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
  // ---- seconds
  static constexpr float kDry = 8;          // without rain,
  static constexpr float kRestless = 2.5f;  // at whose end the letter wants to go
  static constexpr float kRest = 5;         // until the word can take its letter again
  static constexpr float kWaterComes = 3;   // until the water is back
  static constexpr float kSplash = 0.5f;    // until the last splash has noticed

  // ---- orders of the water: while it comes back, and then
  static constexpr int kBehind = -10;
  static constexpr int kInFront = 8;

  static constexpr vec2 kLetsHimDown{-400, 900};  // who still swings
  static constexpr float kShakes = 14;            // degrees, at last,
  static constexpr float kQuick = 26;             // and how fast
  static constexpr float kFlickers = 0.6f;        // seconds from one time to the next,
  static constexpr float kDim = 0.25f;            // of which its word is dark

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
      hero->Jump(kLetsHimDown, true);
    // As long as it belongs to the word he goes through it, as through the others.
    int layer = letter->object().layer();
    letter->object().SetLayer(World::ignoreCollisions);
    co_await Seconds(kDry - kRestless);
    // He may be down there, or so far away that he sees only the rest of the word: so it doesn't
    // leave without a sign.
    for (float left = kRestless; letter && taken_ && left > 0; left -= Time::delta()) {
      letter->transform().SetAngle(kShakes * (1 - left / kRestless) * std::sin(kQuick * left));
      Shine(std::fmod(left, kFlickers) > kDim);
      co_await NextFrame();
    }
    if (letter) letter->object().SetLayer(layer);
    if (taken_) LetOut();
    SwitchRope(rope, true);
    if (clouds) clouds->SetBool("stopRain", false);
  }
  void Shine(bool on) const {
    for (const Ref<Letter>& one : wordCraftLetters)
      if (one && one->animator) one->animator->SetBool("activate", on);
  }
  static void SwitchRope(Ref<Rope> rope, bool on) {
    if (rope) myClasses::ColliderManager::EnableAll2DColliders(rope->object(), on);
  }

  bool rains_ = true;

  BOOST_DESCRIBE_CLASS(DrainTrigger, (Gap), (rain, clouds, drain, lightning, splashes, water), (),
                       ())
};

COMPONENTS(DrainTrigger);
const Register<TriggerKind> kind{{"drain", {.begin = Bring<DrainTrigger>}}};

}  // namespace
