/*
 * Runs a trap that snaps at what comes near and can be turned into a bridge by its own fallen
 * letter. Trigger callbacks keep a list of nearby things, and Frame turns the nearest distance
 * into flags for the animator. The clips call back in: CountTrapHits at a snap leads through
 * LetGoOfS and DropS to a letter kept in slot 0 of the Trigger's triggerObjects. CheckDistanceToS
 * watches that slot, and ActivateStrap ends the trap by clearing triggerActive, which also stops
 * Frame.
 */
#include "game/machines/strap.h"

#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/environment/danger.h"
#include "game/environment/lerp_to.h"
#include "game/foundation/special_prefabs.h"
#include "game/hints/hint_area.h"
#include "game/play/hero.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/words/word_craft.h"
#include "game/world/trigger.h"

COMPONENTS(Strap);

namespace {

// These three must stay in rising order, since CheckDistanceToS uses them as borders of
// neighbouring bands.
constexpr float kReach = 4.5f;       // units from its middle: what lies nearer is bitten
constexpr float kTooFar = 6.5f;      // units: up to there the s lies beside the T
constexpr float kLeans = 8.5f;       // units: up to there the T leans towards it
// Bound to the 2 in TrapAttackedThreeTimes and to the three entries of kHolds; a change here needs
// both of those changed too.
constexpr int kShakes = 2;           // snaps that the hook stands
constexpr float kHookOpens = 0.35f;  // seconds

// How the s hangs there after none, one and two of them.
constexpr const char* kHolds[] = {"hanging", "slipping", "by a serif"};

// The Strap is looked for two levels above the object that killed. Without one there, the hero's
// side of the death still runs and no clip is told.
void SnapShut(Hero& hero, Object& trap) {
  Hero::heroHitByTrap = true;
  Ref<Object> jaws = trap.parent() ? trap.parent()->parent() : nullptr;
  if (Ref<Strap> strap = jaws ? jaws->Get<Strap>() : nullptr) strap->HeroDied();
  hero.Flip(1);
}

const Register<Death> death{{"trap_death",
                             {.animation = "trap_death",
                              .sound = "caught",
                              .body = Death::Rests,
                              .deadToo = true,
                              .holds = true,
                              .breaksLift = true,
                              .letters = Death::Smash,
                              .also = SnapShut}}};

const Register<TriggerKind> kind{{"trap", {}}};  // it looks for itself who is there

}  // namespace

void Strap::Start() {
  triggerScript = object().Get<Trigger>();
  animator = object().Get<Animator>();
  // Comes before the return for evil traps, because FallenS reads slot 0 in their frames too.
  triggerScript->triggerObjects.resize(1);  // the fallen s, in whichever life it is
  if (isEvil) return;
  // trapHits is static and outlives this object, so a trap built after the third hit drops its s
  // again straight away. Testing that first also keeps the index into kHolds at 0 to 2.
  if (TrapAttackedThreeTimes()) LetGoOfS();
  else if (activateLetterSAtoOnce) ActivateLetterSAtOnce();
  else hook->Play(kHolds[trapHits]);
}

void Strap::Frame() {
  if (!triggerScript->triggerActive || lieTriggered || animator->GetBool("hero_died")) return;
  bool near = !distanceObjects.empty();
  animator->SetBool("idle", near);
  ActivateTrap(near && DistanceToObjects() < kReach);
  CheckDistanceToS();
}

// ---- what comes near -----------------------------------------------------------------------

float Strap::DistanceToObjects() const {
  // Stays infinite if all listed things have gone, so nothing is in reach. The loop also renews
  // each letter's lock: 4.4 units away locks it, 4.6 frees it.
  float nearest = INFINITY;
  for (const Ref<Transform>& thing : distanceObjects) {
    if (!thing) continue;
    float away = glm::distance(vec2(thing->position()), vec2(distancePoint->position()));
    nearest = std::min(nearest, away);
    // No monster is made of what lies between its teeth.
    if (Ref<LetterBehaviour> letter = thing->object().Get<LetterBehaviour>())
      letter->monsterCraftingLocked = away < kReach;
  }
  return nearest;
}

void Strap::TriggerEnter(Collider& other) {
  if (!triggerScript->triggerActive) return;
  distanceObjects.push_back(other.transform());
  animator->SetBool("idle", true);
}

void Strap::TriggerExit(Collider& other) {
  // Takes out one entry only, so something that entered twice stays listed until it has left
  // twice. There is no test of triggerActive here: what came before the trap was disarmed must
  // still be unlisted and unlocked.
  auto left = std::ranges::find(distanceObjects, Ref<Transform>(other.transform()));
  if (left != distanceObjects.end()) distanceObjects.erase(left);
  // If others are still near, Frame switches this on again from the list.
  animator->SetBool("idle", false);
  if (Ref<LetterBehaviour> letter = other.object().Get<LetterBehaviour>())
    letter->monsterCraftingLocked = false;
}

void Strap::ActivateTrap(bool condition) { animator->SetBool("activate", condition); }

// Lasts only while lieTriggered holds Frame back; otherwise Frame overwrites "idle" from its own
// list.
Routine Strap::ActivateIdle(float waitTime, bool condition) {
  if (waitTime > 0) co_await Seconds(waitTime);
  animator->SetBool("idle", condition);
}

void Strap::HeroDied() {
  if (animator) animator->SetBool("hero_died", true);
}

void Strap::CheckIfHeroIsDead() {
  if (animator->GetBool("hero_died")) animator->SetTrigger("stay");
}

// ---- its s ---------------------------------------------------------------------------------

void Strap::ActivateLetterSAtOnce() {
  // Once the third hit is counted, setting the count back would let it pass three again. Otherwise
  // 2 becomes 3 in CountTrapHits, which skips the shake and drops the s.
  if (TrapAttackedThreeTimes()) return;
  trapHits = kShakes;
  CountTrapHits();
}

// Hits 1 and 2 shake the hook, 3 lets go, and from 4 on nothing more happens, as the test is for
// equality.
void Strap::CountTrapHits() {
  if (isEvil || !hook) return;
  ++trapHits;
  if (trapHits <= kShakes) hook->SetTrigger("shake");
  if (trapHits == kShakes + 1) LetGoOfS();
}

void Strap::SwingHook() {
  if (hook) hook->SetTrigger("activate_trigger");
}

void Strap::LetGoOfS() {
  // The hook's own flag makes sure that DropS is called in only once for it.
  if (hook->GetBool("fall")) return;
  hook->SetBool("fall", true);
  CallIn(kHookOpens, &Strap::DropS);
  // From now on another one helps, for as long as this trap is there.
  if (Ref<HintArea> hint = HintArea::Around(object())) hint->instead.By(*this, hint->next);
}

void Strap::DropS() {
  Loaded<Template> prefab = SpecialPrefabs::Named("letter__falling_s");
  Ref<Object> letter = Instantiate(prefab, hanging->position());
  if (!letter) return;
  // Hidden only after the real letter exists, so a failed Instantiate leaves the picture hanging.
  hanging->object().SetActive(false);
  letter->SetParent(&object());
  Ref<LetterBehaviour> body =
      letter->Get<LetterChilds>()->masterLetter->object().Get<LetterBehaviour>();
  body->origin.prefab = prefab;
  body->origin.home = transform();
  // Keep is hooked up for later lives of the s and called directly below for this first one;
  // without it the slot would go on pointing at the old object.
  body->origin.comesBack.Add(this, &Strap::Keep);
  body->Setup();
  Keep(*body);
}

void Strap::Keep(LetterBehaviour& s) { triggerScript->triggerObjects[0] = &s.object(); }

// Null until an s has dropped, so callers have to test it.
Ref<LetterBehaviour> Strap::FallenS() const {
  const Ref<Object>& fallen = triggerScript->triggerObjects[0];
  return fallen ? fallen->Get<LetterBehaviour>() : nullptr;
}

void Strap::CheckDistanceToS() {
  Ref<LetterBehaviour> s = FallenS();
  if (!s || !triggerScript->triggerActive) return;
  float away = glm::distance(vec2(s->transform().position()), vec2(distancePoint->position()));
  // Only an s at rest on the ground, whole, not carried and to the left of the teeth counts.
  bool lies = s->letterIsGrounded && !s->letterDestroyed && !s->letterLifted &&
              s->transform().position().x < distancePoint->position().x;
  // At 7 units the T leans; at 5 it stops leaning and the strap is made; at 4 the s is within
  // biting reach and neither happens; at 9 it is too far for both.
  bool near = lies && away >= kTooFar && away < kLeans;
  animator->SetBool("leans", near);
  if (lies && away >= kReach && away < kTooFar) ActivateStrap();
}

// Relies on CheckDistanceToS having found the s, and doesn't test for it again.
void Strap::ActivateStrap() {
  Ref<LetterBehaviour> s = FallenS();
  // Cleared first, so that neither the next frame nor a clip calling CheckDistanceToS can start
  // this twice.
  triggerScript->triggerActive = false;
  s->letterScript->horizontalWCIndex = WordCraft::specialWcIndex;
  if (Ref<WordCraft> words = WordCraft::Instance()) {
    words->AnimateLetters({s->letterScript}, "activate", 0, false);
    words->PlayWordCraftSound("light", transform().position());
    words->AddToCreatedWords("strap");
  }
  s->Take(*this);
  s->letterScript->RemoveFromWCForEver();

  Ref<LerpTo> way = object().Get<LerpTo>();
  way->lerpTransform = &s->transform();
  way->startPoint = s->transform().position();
  way->lerp = true;
  animator->SetTrigger("strap");
}

void Strap::TakeS() {
  // Destroys the letter's whole original parent, not just the body in the slot.
  if (Ref<LetterBehaviour> s = FallenS()) Destroy(s->originalParent->object());
}

void Strap::Check(Proof& proof) {
  proof.Expect(bool(distancePoint), "distancePoint", "a place between its teeth");
  // LetGoOfS and DropS use both without a test. An evil trap never gets there by its hits, so it
  // may lack them.
  proof.Expect(isEvil || (hook && hanging), "hook", "a hook, and what hangs there");
  proof.Expect(object().Get<Trigger>() && object().Get<LerpTo>(), "distancePoint",
               "a Trigger and a LerpTo beside it");
}
