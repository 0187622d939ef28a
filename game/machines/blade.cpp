// The blade that falls on him ("machines/blade"), its lever, and one that has fallen
// ("machines/fallen_blade").
#include "engine/animation/animator.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/machines/lever.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/words/letter_behaviour.h"
#include "game/world/assets.h"
#include "game/world/thing.h"

namespace {

// ---- its lever: it is over as long as the blade is up, and upright when he gets to it

constexpr float kAims = 0.7f;        // seconds for which it sees him before it falls
constexpr float kRises = 3.5f;       // seconds in which he can pass, once he has pulled it
constexpr float kHandsAgain = 0.2f;  // seconds until he can pull it, once the blade has fallen

void Raise(Lever& lever) {
  if (lever.gillotineIsOnTop) return;  // it began there
  lever.TellTime(kRises);
  lever.CallIn(kRises, &Lever::MakeGillotineDeadly);
}

Ref<Assets> BladeOf(Lever& lever) {
  return lever.listLeverAssets.empty() ? nullptr : lever.listLeverAssets[0].In<Assets>(lever);
}

bool Sees(const Assets& blade) {
  Ref<Animator> clips = blade.object().Get<Animator>();
  return clips && clips->GetBool("seen");
}

// It comes up a little, so that one sees what a real pull would do.
void Stir(Lever& lever, bool pushed) {
  if (Ref<Assets> blade = BladeOf(lever)) blade->SetFlag("stirred", pushed);
}

void DropBeforeHim(Lever& lever) {
  Ref<Hero> hero = World::myHeroController;
  Ref<Assets> blade = BladeOf(lever);
  if (!lever.gillotineIsOnTop || !hero || !blade) return;
  float away = std::abs(hero->transform().position().x - blade->transform().position().x);
  bool near = Sees(*blade) || away < 2 * lever.bladeFalls;
  lever.secondsSeen = near ? lever.secondsSeen + Time::delta() : 0;
  bool falls = away < lever.bladeFalls || lever.secondsSeen > kAims;
  blade->SetFlag("armed", !falls);
  blade->SetFlag("near", near);
  if (!falls) return;
  lever.secondsSeen = 0;
  lever.gillotineIsOnTop = false;
  lever.SpringBack({.things = 0, .hands = kHandsAgain});
}

const Register<LeverKind> kind{{"guillotine",
                                {.follows = Raise,
                                 .watches = DropBeforeHim,
                                 .stirs = Stir,
                                 .beginsOver = true,
                                 .bothWays = true}}};

// ---- one that has fallen

constexpr float kBehind = 0.9f;    // units from its middle: nobody gets there from the front
constexpr vec2 kThrownBack{8, 9};  // units a second, away from it and up

// Lies across the road until a lever raises it. Who is behind it gets back without one, or his
// letter would be out of his reach for ever.
class LiesAcross : public Component {
 public:
  ThingRef blade;

  void Frame() override {
    Ref<Animator> clips = Blade();
    Ref<Hero> hero = World::myHeroController;
    if (!clips || !hero) return;
    bool before = hero->transform().position().x < transform().position().x - kBehind;
    object().Get<Collider>()->SetEnabled(before && !clips->GetBool("activate"));
  }

  void Check(Proof& proof) override {
    if (proof.Expect(bool(Blade()), "blade", "the name of a blade of its segment"))
      proof.ExpectParameter(Blade(), "activate", "blade");
    proof.Expect(bool(object().Get<Collider>()), "blade", "a Collider beside it");
  }

 private:
  Ref<Animator> Blade() const { return blade.In<Animator>(*this, Include::Everything); }

  BOOST_DESCRIBE_CLASS(LiesAcross, (Component), (blade), (), ())
};

// A letter that is thrown at it flies back over his head: else it would come to lie on its lever.
class ThrowsBack : public Component {
 public:
  void ContactBegin(const Contact& contact) override {
    touches_ = contact.other.object().Get<LetterBehaviour>();
    ThrowBack();
    if (Ref<Audio> voice = object().GetAbove<Audio>(); voice && touches_) voice->Sound("notices");
  }
  void ContactEnd(const Contact&) override { touches_ = nullptr; }
  void Frame() override { ThrowBack(); }

 private:
  void ThrowBack() {
    if (!touches_ || touches_->taken || !touches_->thisRigisbody2D) return;
    bool before = touches_->transform().position().x < transform().position().x;
    touches_->thisRigisbody2D->velocity = {before ? -kThrownBack.x : kThrownBack.x, kThrownBack.y};
  }

  Ref<LetterBehaviour> touches_;

  BOOST_DESCRIBE_CLASS(ThrowsBack, (Component), (), (), ())
};

COMPONENTS(LiesAcross, ThrowsBack);

}  // namespace
