/*
 * Leads a bite from trigger to stomach. A trigger part hands its collider to Catch, which makes a
 * letter or the hero the swallowedObject and starts the attack; Frame draws that catch to the
 * tongue and holds it there until StomachReactions gives it up. While swallowedObject is set
 * nothing else is caught, and nothing here takes back killingHero or a lost gorgeActive. The order
 * of eatTriggers matters: Catch tells the ways in apart by their place in the list.
 */
#include "game/monsters/gorge.h"

#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/object_switches.h"
#include "game/foundation/part_of.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/world/activation_triggers.h"
#include "game/world/thing.h"
#include "game/world/world_triggers.h"

namespace {

// The share of the way grows, not the distance: near or far, a catch needs a twentieth of a
// second.
constexpr float kPull = 20;      // ways to the tongue, a second
constexpr vec3 kThrow{7, 5, 0};  // units a second: what he carries flies aside
constexpr float kReturns = 3;    // seconds until a letter falls in again
constexpr float kLurks = 25;     // units below the catch it opens, if it rises at all

// He pushes this letter, or the word that it is in.
bool Pushes(const Hero& hero, const LetterBehaviour& letter) {
  Ref<Transform> touched = World::letterBeingTouched;
  Ref<LetterBehaviour> body = touched ? touched->object().Get<LetterBehaviour>() : nullptr;
  if (!hero.pushLetter() || !body) return false;
  int word = letter.letterScript->horizontalListIndex;
  // Two letters that both have the index -1 don't count as one word.
  return body.get() == &letter || (word != -1 && word == body->letterScript->horizontalListIndex);
}

// The gorge that asks is counted too; one that has just caught its d has already lost gorgeActive.
bool AnyIsHungry() {
  return std::ranges::any_of(FindAll<Gorge>(),
                             [](const Ref<Gorge>& one) { return one->gorgeActive; });
}

}  // namespace

// One of the places where it notices somebody.
class GorgeTriggers : public PartOf<Gorge> {
 public:
  void TriggerEnter(Collider& other) override { whole().Catch(*object().Get<Collider>(), other); }
  BOOST_DESCRIBE_CLASS(GorgeTriggers, (Component), (), (), ())
};

// Beside a trigger of the type "Gorge": whatever that finds falls asleep.
class GorgeConfiguration : public Component, public ActivationConfiguration {
 public:
  enum gorgeTypes { First_Sleeping_Gorge };
  gorgeTypes gorgetype = First_Sleeping_Gorge;
  Ref<Object> myTriggerAnimationEvents;  // hears its clips from then on

  void Configure(const std::vector<Ref<Object>>& things) override {
    for (const Ref<Object>& thing : things)
      if (Ref<Gorge> gorge = thing->Get<Gorge>(); gorge && gorgetype == First_Sleeping_Gorge)
        gorge->TriggerIntroSleep();
    // This happens even if no gorge was among the things.
    if (myTriggerAnimationEvents) myTriggerAnimationEvents->SetActive(true);
  }

 private:
  BOOST_DESCRIBE_NESTED_ENUM(gorgeTypes, First_Sleeping_Gorge)
  BOOST_DESCRIBE_CLASS(GorgeConfiguration, (Component), (gorgetype, myTriggerAnimationEvents), (),
                       ())
};
COMPONENTS(Gorge, GorgeTriggers, GorgeConfiguration);

void Gorge::Start() {
  animator_ = object().GetBelow<Animator>();
  // Both places are the same at first, so RiseToCatch moves nothing until a bite from the middle
  // sets another height.
  gorgeStartPosition = gorgeSnatchPosition = transform().position();
  if (asleep) TriggerIntroSleep();
  else EnableEatTriggers(true);
}

void Gorge::TriggerIntroSleep() {
  asleep = true;
  // A trigger may call this before Start has found the animator; asleep is kept, and Start then
  // calls it again.
  if (!animator_) return;  // it begins like that
  animator_->SetTrigger("introSleep");
  EnableEatTriggers(false);
}

void Gorge::EnableEatTriggers(bool condition) {
  lips->SetEnabled(!condition);
  // The last trigger follows asleep and not the condition, so a sleeper can still be woken while
  // its other triggers are off.
  for (const Ref<Collider>& trigger : eatTriggers)
    trigger->SetEnabled(trigger == eatTriggers.back() ? asleep : condition);
}

// The places where it eats stay off here; they open with the next EnableEatTriggers(true).
void Gorge::WakeUp() {
  asleep = false;
  eatTriggers.back()->SetEnabled(false);
  animator_->SetTrigger("wakeUp");
}

// ---- a bite --------------------------------------------------------------------------------

void Gorge::Catch(const Collider& way_in, Collider& other) {
  if (!gorgeActive || killingHero || swallowedObject) return;
  Ref<HeroController> hero = other.object().GetAbove<HeroController>();
  Ref<LetterBehaviour> letter = other.object().Get<LetterBehaviour>();
  // The waking trigger never bites: a letter there does nothing, and he only ends its sleep.
  if (&way_in == eatTriggers.back().get()) return hero ? WakeUp() : void();
  if (letter && !letter->taken) CatchLetter(*letter);
  else if (hero && !Hero::heroDied) CatchHero(*hero);
  // Both catchers may refuse, as with a lifted letter; without this line it would attack with
  // nothing caught.
  if (!swallowedObject) return;

  swallowedObjectStartPosition = swallowedObject->position();
  lerpToTongueIndex = 0;
  animator_->SetTrigger("attack");
  if (&way_in == eatTriggers[0].get()) {
    // Only the height changes, so it comes straight up: a catch at height 3 gives -22.
    gorgeSnatchPosition.y = swallowedObjectStartPosition.y - kLurks;
  } else {
    animator_->SetFloat("attack_side_index", &way_in == eatTriggers[1].get() ? 0 : 1);
    animator_->SetTrigger("attack_sides");
  }
  ReplaceGorgePrefab();
}

void Gorge::CatchHero(HeroController& hero) {
  if (hero.letterLifted()) {
    vec3 aside = kThrow;
    // What he carries flies away from the gorge: if he stands left of it, 7 becomes -7.
    if (hero.transform().position().x < transform().position().x) aside.x = -aside.x;
    hero.DropLetter(aside, false);
  }
  killingHero = hero.heroSwallowed = true;
  swallowedObject = &hero.transform();
  hero.blockMovent.By(*this);
  hero.blockJump.By(*this);
  hero.CeroOutHorizontalMovement(true);
  hero.SwallowDeath();
}

// Who pushes it in nearly follows.
void Gorge::CatchLetter(LetterBehaviour& letter) {
  Ref<HeroController> hero = HeroController::Instance();
  if (letter.letterLifted) return;
  if (hero && Pushes(*hero, letter)) {
    hero->ClearLetter();
    hero->CeroOutHorizontalMovement(true);
    hero->BalanceOut();
  }
  swallowedObject = &letter.transform();
  letter.Take(*this);
  // Any other letter is eaten and leaves it hungry.
  if (letter.letterScript->thisLetter != "d") return;

  // This bite still runs to its end, since neither Frame nor StomachReactions asks for
  // gorgeActive.
  gorgeActive = false;
  letter.letterScript->RemoveFromWCForEver();
  animator_->SetBool("gorged", true);
}

void Gorge::Frame() {
  // From 1 on the catch follows the tongue wherever that moves. Clamp01 makes the index exactly 1,
  // so the comparison holds.
  if (!swallowedObject || lerpToTongueIndex == 1) {
    if (swallowedObject) swallowedObject->SetPosition(tongue->position());
    return;
  }
  // With frames of 0.02 seconds it goes 0.4, 0.8, 1: there in three frames.
  lerpToTongueIndex = Clamp01(lerpToTongueIndex + kPull * Time::delta());
  swallowedObject->SetPosition(
      Lerp(swallowedObjectStartPosition, tongue->position(), lerpToTongueIndex));
}

void Gorge::StomachReactions() {
  // Emptying it first makes room for the next catch, and a second call finds nothing to do.
  Ref<Transform> eaten = std::exchange(swallowedObject, nullptr);
  if (!eaten) return;
  myClasses::SpriteManager::EnableAllSprites(false, eaten->object());
  Ref<LetterBehaviour> letter = eaten->object().Get<LetterBehaviour>();
  if (!letter) return;
  // The mark is only ever set here, never cleared. A letter eaten by a gorge that is still hungry
  // comes back after 3 seconds.
  letter->doNotRespawn |= !AnyIsHungry();  // its d stays in it, unless another one lacks that
  letter->DestroyLetter(kReturns, "digest");
}

// Whatever it is after sticks there.
void Gorge::Lick(const Collider& other) {
  if (swallowedObject && &other.transform() == swallowedObject.get()) lerpToTongueIndex = 1;
}

void Gorge::RiseToCatch(float way) {
  transform().SetPosition(Lerp(gorgeStartPosition, gorgeSnatchPosition, way));
}

// It won't be found asleep again.
void Gorge::ReplaceGorgePrefab() {
  Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
  SegmentThing* thing = segment ? segment->Thing(object()) : nullptr;
  if (thing && unhiddenGorgePrefab) thing->prefab = unhiddenGorgePrefab;
  // Only the first bite changes the record; later ones find this empty.
  unhiddenGorgePrefab = nullptr;
}

void Gorge::Check(Proof& proof) {
  proof.Expect(bool(tongue), "tongue", "what draws its catch in");
  proof.Expect(bool(lips), "lips", "what carries him while it chews");
  // Catch reads the first two by index, so fewer than two won't do.
  proof.Expect(eatTriggers.size() > 1, "eatTriggers",
               "places where it eats, and one that wakes it");
}
