// What others ask of a letter.
#include "engine/graphics/sprite_renderer.h"
#include "game/play/world.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"

namespace {
constexpr float kBackFromScrambler = 0.05f;  // seconds until it falls again
}  // namespace

// ---- looks

Ref<Animator> LetterBehaviour::GetAnimator() {
  if (!myAnimator) myAnimator = object().Get<Animator>();
  return myAnimator;
}
void LetterBehaviour::EnableAnimator(bool condition) { myAnimator->SetEnabled(condition); }

void LetterBehaviour::GoToFearEffect(bool condition) {
  // The wish is recorded below even if there is no animator yet to show it.
  if (myAnimator) myAnimator->SetBool("fear", condition);
  fearEffect = condition;
}
void LetterBehaviour::GoToTelePort(bool condition) {
  myAnimator->SetBool("teleport", condition);
  // The trigger starts the effect once; to end it, clearing the bool is enough.
  if (condition) myAnimator->SetTrigger("teleportTrigger");
}
void LetterBehaviour::GoToSpawnsor() { myAnimator->SetTrigger("spawnsor"); }
void LetterBehaviour::GoToLeapOfFaith() { myAnimator->SetTrigger("leap_of_faith"); }
void LetterBehaviour::GoToLeapOfFaithIdLe() { myAnimator->SetTrigger("leap_of_faith_idle"); }

void LetterBehaviour::GoToFadeOutDelayed(float seconds) { Run(FireTrigger("fadeout", seconds)); }

Routine LetterBehaviour::EnableLetterSprite(bool condition, float waitTime) {
  co_await Seconds(waitTime);
  // Asked after the wait, so that a Lie which fails in the meantime still counts.
  if (!GetBuildingLieFailed()) letterSprite->SetActive(condition);
}

void LetterBehaviour::Lean(float degrees) const {
  letterSprite->transform().SetLocalAngle(degrees);
}

// The name comes by value because the routine goes on after its caller has returned, when a
// reference could be dangling.
Routine LetterBehaviour::ChangeSortingLayer(std::string layerName, int sortingOrder,
                                            float waitTime) {
  co_await Seconds(waitTime);
  for (Object* child : object().children())
    if (Ref<SpriteRenderer> sprite = child->Get<SpriteRenderer>()) {
      sprite->sortingLayer = SortingLayer(layerName);
      sprite->order = sortingOrder;
    }
}

// ---- who holds it

void LetterBehaviour::Settle() {
  // Any one of these four states is enough to switch off the colliders on this object, so whoever
  // changes one calls Settle afterwards.
  bool solid = !passable && !letterLifted && !letterThrownNoColliders && !letterDestroyed;
  for (Component* component : object().components())
    if (component->type().Is(TypeOf<Collider>())) component->SetEnabled(solid);
  bool stands = still || taken;
  // There is no body while the hero carries the letter, as Lift sets it to null. A body that
  // already stands or falls as it should is left alone, so repeated calls do not stop or wake it
  // again.
  if (!thisRigisbody2D || thisRigisbody2D->kinematic == stands) return;
  if (stands) return thisRigisbody2D->StandStill();
  thisRigisbody2D->kinematic = false;
  // A sleeping body would not start to fall by itself.
  thisRigisbody2D->Wake();
}

void LetterBehaviour::ComeLoose() {
  // The flag is cleared as it is read, so a second call does nothing.
  if (std::exchange(held_by_template_, false)) MakeDynamic();
}

void LetterBehaviour::Take(const Asker& who) {
  // Each hold is entered under the asker, who has to pass the same one to LetGo.
  for (Hold* hold : {&taken, &passable, &ignoreAllUpdates}) hold->By(who);
  Settle();
}
void LetterBehaviour::LetGo(const Asker& who) {
  // Covers more than Take sets: an asker may also have kept the letter still or under its original
  // parent.
  for (Hold* hold : {&still, &taken, &passable, &ignoreAllUpdates, &keepOriginalParent})
    hold->LetGo(who);
  // When the one that lets go is also what carries the letter, the ride ends as well.
  if (carrier && who == Asker(*carrier)) ResetMovingGroundParenting();
}

void LetterBehaviour::EnablePhysics() {
  // Gives up only the holds in the letter's own name; if somebody else has taken it, Settle keeps
  // it standing.
  still.LetGo(*this);
  passable.LetGo(*this);
  Settle();
}
Routine LetterBehaviour::EnablePhysicsInSeconds(float seconds) {
  co_await Seconds(seconds);
  EnablePhysics();
}

// ---- colliders, layers and tags

void LetterBehaviour::ActivateWcCollider(bool condition) {
  if (wc_collider_) wc_collider_->SetEnabled(condition);
}
void LetterBehaviour::ChangeWcColliderLayer(int layerIndex) {
  if (wc_collider_) wc_collider_->object().SetLayer(layerIndex);
}
void LetterBehaviour::IgnoreHero() {
  object().SetLayer(World::fallen_letter);
  object().SetTag("Untagged");
}
void LetterBehaviour::SwitchToFixedground() {
  object().SetLayer(World::ground);
  object().SetTag(World::letterTag);
}

// ---- the board, and the Lie

void LetterBehaviour::DeactivateLetter() {
  ResetMovingGroundParenting();
  originalParent->object().SetActive(false);
  originalParent->SetPosition(vec3(0));
  // Set after the parent, whose move would shift its child: from a parent at x = 5, a letter put
  // at 0 first would end up at -5.
  transform().SetPosition(vec3(0));
}

void LetterBehaviour::PutLetterInScramblerPosition() {
  ParentToOriginalParent(false);
  // Flattened in the stored position itself, so both halves below get the same place in the plane.
  scramblerPosition.z = 0;
  transform().SetPosition(scramblerPosition);
  letterScript->transform().SetPosition(scramblerPosition);
  // The short delay lets the letter appear in its new place before its own holds end and it can
  // fall.
  Run(EnablePhysicsInSeconds(kBackFromScrambler));
}
