/*
 * Carries out what clips ask of a thing in the level: to make something from a prefab, put it in
 * place and wake it, to throw off a letter, or to push the hero. What was made last is kept in
 * newObject, where the later steps find it, so a making call has to come before a repositioning
 * one. If replacedThing names a thing of the segment, a letter or a hate takes its place at once,
 * while ReplaceInstantiationAsset changes only what the segment has on record.
 */
#include "game/world/simple_animation_events.h"

#include "engine/physics/body.h"
#include "game/foundation/lifetime.h"
#include "game/foundation/object_tree.h"
#include "game/monsters/doom_monster.h"
#include "game/play/hero.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/scrambler/ws_letter.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/words/letter_links.h"
#include "game/world/world_triggers.h"

COMPONENTS(SimpleAnimationEvents);

namespace {

constexpr vec3 kParking{-1000, 100, 0};  // far out of sight
constexpr float kShoved = 4;             // how soon a shove has hold of him, a second

// Switches three images of each letter and leaves the letter's own object as it was.
void ShowBoardLetters(bool condition) {
  for (const Ref<WsLetter>& letter : FindAll<WsLetter>())
    for (const Ref<Image>& part : {letter->picture, letter->wire, letter->knot})
      part->SetEnabled(condition);
}

}  // namespace

vec3 SimpleAnimationEvents::Place() const {
  return instantiationPosition ? instantiationPosition->position() : transform().position();
}

// ---- a letter that flies off

std::string SimpleAnimationEvents::letters_to_come() const {
  if (!letterToReplace) return "";
  Ref<Letter> old = letterToReplace->object().GetBelow<Letter>(Include::Everything);
  const std::string& name = letterToReplace->object().name();
  // Without a Letter below, the last character of the name counts: "Letter_A" gives "A". The name
  // must not be empty then.
  return old ? old->thisLetter : name.substr(name.size() - 1);
}

void SimpleAnimationEvents::ReplaceLetter() {
  Ref<Object> letter =
      Instantiate(World::LetterPrefab(letters_to_come()), letterToReplace->position());
  // If no letter was made, the old one stays visible, as it is switched off only at the end.
  if (!letter) return;
  TakePlace(letter);
  Ref<Transform> master = letter->Get<LetterChilds>()->masterLetter;
  master->SetAngle(letterToReplace->angle());
  Ref<Body> body = master->object().Get<Body>();
  // With a fixed angle the torque below could not turn the letter.
  body->fixedAngle = false;
  body->AddForce(letterForce);
  body->AddTorque(letterTorque);
  DisableReplacedLetter();
}

void SimpleAnimationEvents::DisableReplacedLetter() {
  if (letterToReplace) letterToReplace->object().SetActive(false);
}

// As the thing that it stands for it stays, and goes, as all things do.
void SimpleAnimationEvents::TakePlace(Ref<Object> made) const {
  Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
  Ref<Object> old = segment && replacedThing ? segment->Find(replacedThing.name()) : nullptr;
  // Without a segment above, a thing of that name or the segment's consent, the new thing is only
  // listed to go at the next death. The old one is destroyed last, because the segment needs it
  // for the exchange.
  if (!old || !segment->TakePlace(old, made))
    return World::destroyOnDeathAdditionalGameObjects.push_back(made);
  made->SetParent(segment->object());
  Destroy(old);
}

// ---- what is made

void SimpleAnimationEvents::InstantiatePrefabWithBoolParam(bool setPositionNow) {
  newObject = World::MakeForThisLife(prefab, setPositionNow ? Place() : kParking);
  if (!newObject) return;
  if (mirrowedInstantiation) newObject->Send("InstantiationFlip");
  // Listeners hear of it after the flip was sent, but it may still stand at kParking.
  mHasMade(*newObject);
}

void SimpleAnimationEvents::InstantiateDoom() {
  InstantiatePrefabWithBoolParam(false);
  if (newObject) newObject->Send("ActivateInstantly");
}

void SimpleAnimationEvents::RepositionNewObject() {
  if (newObject) newObject->transform().SetPosition(Place());
}

void SimpleAnimationEvents::RepositionDoom() {
  RepositionNewObject();
  Ref<DoomMonster> doom = newObject ? newObject->Get<DoomMonster>() : nullptr;
  // The move has to come first: before it the doom stands at x = -1000, and the hero would be to
  // its right wherever he is in the level.
  if (doom && World::hero) doom->DefineDirection(World::hero->transform());
  if (doom) doom->ForceWalk();
  FinishBuildUp();
}

void SimpleAnimationEvents::RepositionFear() {
  RepositionNewObject();
  if (newObject) newObject->Send("BeginBuiltUp");
  FinishBuildUp();
}

// Does nothing on an object without a Destroy_Event. The callers come here even when there is no
// newObject.
void SimpleAnimationEvents::FinishBuildUp() {
  if (Ref<Destroy_Event> end = object().Get<Destroy_Event>()) end->DestroyTheObject();
}

void SimpleAnimationEvents::InstantiateHate() {
  InstantiatePrefabWithBoolParam(true);
  if (!newObject) return;
  // A hate stands where this object does, so instantiationPosition doesn't count in the end.
  newObject->transform().SetPosition(transform().position());
  if (replacedThing) {
    // Off the list first, as TakePlace puts it back if the exchange fails; if it succeeds, the
    // hate must not go with the things of this life.
    World::destroyOnDeathAdditionalGameObjects.Remove(newObject);
    TakePlace(newObject);
  }
  Run(ActivateHate());
}
Routine SimpleAnimationEvents::ActivateHate() {
  // The hate is told to activate one physics step after it was made, and may be gone by then,
  // hence the second check.
  co_await PhysicsStep();
  if (newObject) newObject->Send("Activate");
  object().SetActive(false);
  FinishBuildUp();
}

void SimpleAnimationEvents::LookToTheLeft() {
  // Counts for what is made from now on; a newObject that is already there isn't flipped.
  mirrowedInstantiation = true;
  for (const Ref<Animator>& animator : object().GetAllBelow<Animator>())
    animator->SetBool("mirrowed", true);
}

// ---- after a death

void SimpleAnimationEvents::ReplaceInstantiationAsset() {
  Ref<WorldTriggers> segment = object().GetAbove<WorldTriggers>();
  if (!segment) segment = World::segment;
  if (doNotReplaceInstantiationAsset || !segment || !replacedThing) return;
  SegmentThing* thing = segment->Thing(replacedThing.name());
  if (!thing) return;
  thing->prefab = prefab;
  // Kept relative to the segment: with an unturned, unscaled segment at x = 100, a place at x =
  // 130 is stored as 30.
  thing->position = segment->transform().ToLocal(Place());
  thing->reset = resetNewAssetOnDeath;
}

void SimpleAnimationEvents::ReplaceInstantiationAssetIfHeroIsAliveInSeconds(float seconds) {
  Run(ReplaceLater(seconds));
}
Routine SimpleAnimationEvents::ReplaceLater(float seconds) {
  co_await Seconds(seconds);
  // Looked at once, after the wait: if he is dead at that moment, the segment's record stays as it
  // was.
  if (!Hero::heroDied) ReplaceInstantiationAsset();
}

// ---- the hero

void SimpleAnimationEvents::KnockOutHero(float force) {
  if (World::myHeroController)
    World::myHeroController->KnockOutHero(force, knockOutHeroDirection, knockOutReactionTimeAfter);
}

void SimpleAnimationEvents::KnockHeroBack(float force) {
  // The direction gives the sign: a force of 5 with direction -1 pushes with -5.
  if (World::myHeroController)
    World::myHeroController->KnockBack(force * knockOutHeroDirection, kShoved);
}

void SimpleAnimationEvents::BlockHeroJump_BitCondition(int bitCondition) {
  // Only 1 blocks; any other number lets him jump again.
  if (World::myHeroController) World::myHeroController->blockJump = bitCondition == 1;
}

// ---- others

void SimpleAnimationEvents::SetAllParentedLettersKinematic_bitCondition(int bitCondition) {
  for (const Ref<LetterBehaviour>& letter : object().GetAllBelow<LetterBehaviour>()) {
    // Hold and release both go in this component's name, so the same one that took the letters has
    // to let them go.
    if (bitCondition == 1) letter->taken.By(*this);
    else letter->taken.LetGo(*this);
    letter->Settle();
  }
}

void SimpleAnimationEvents::ResetTrigger_Parameter(std::string parameter) {
  object().Get<Animator>()->ResetTrigger(parameter);
}

void SimpleAnimationEvents::HideLettersInTutorial() { ShowBoardLetters(false); }
void SimpleAnimationEvents::ShowLettersInTutorial() { ShowBoardLetters(true); }

// Nor any other: a chapter's last picture is all that there is.
void SimpleAnimationEvents::HideMenuButton() {
  Stage::noMenu.By(*this);
  Stage::bars.By(*this);
}

void SimpleAnimationEvents::StairsAlreadyCraftedToSolidarity() {
  myClasses::TellFirstInScene("StairsAlreadyCrafted");
}
