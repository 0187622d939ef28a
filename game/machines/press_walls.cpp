/*
 * Takes walls through rounds: waiting, switched on, pressing, and ready again. TriggerEnter
 * switches them on and marks who comes in; PressWallsCheck reads that mark and finds out who is
 * crushed. Press takes effect once a round, whether the timer or the word calls it, and
 * ReactivateSolidWalls has to clear the round before the next. The clips' calls arrive through
 * SolidWallsAnimationEvents, which also switches the teleporters and the hero's board.
 */
#include "game/machines/press_walls.h"

#include "engine/resources/proof.h"
#include "game/foundation/object_tree.h"
#include "game/machines/press_walls_check.h"
#include "game/machines/teleporter_configurator.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"

COMPONENTS(SolidWalls, SolidWallsAnimationEvents);

void SolidWalls::Create() {
  myAnimator = myClasses::AnimationManager::GetMainAnimator(object());
  // StepForward reads at_rest_ by the same index as pressWalls, so the list of walls must not grow
  // or change its order after this.
  for (const Ref<Object>& wall : pressWalls) at_rest_.push_back({wall->layer(), wall->tag()});
}

// ---- who comes in --------------------------------------------------------------------------

void SolidWalls::TriggerEnter(Collider& other) {
  if (!pressWallsActive) return;
  const std::string& tag = other.object().tag();
  if (!timerTriggerEntered) {
    bool hero = tag == "Player";
    // A letter does not switch on a solid_press, but it gets past here and is still taken in
    // below.
    if (pressType == heavySolid || hero) ActivatePressWalls();
    if (hero) TakeIn(other);
  }
  if (tag != World::letterTag && tag != World::movingLetterTag) return;
  Ref<LetterBehaviour> letter = other.object().Get<LetterBehaviour>();
  if (!letter || letter->letterDestroyed || letter->pressWallsCheckScript->transformIsInWallPress)
    return;
  TakeIn(other);
  // Nothing here empties the list, so a letter that was let go and comes back is still in it. The
  // search keeps it from standing there twice.
  if (std::find(letterBehaviourScripts.begin(), letterBehaviourScripts.end(), letter) ==
      letterBehaviourScripts.end())
    letterBehaviourScripts.push_back(letter);
}

void SolidWalls::TakeIn(Collider& other) {
  Ref<PressWallsCheck> check = other.object().GetAbove<PressWallsCheck>();
  if (!check) return;
  check->transformIsInWallPress = true;
  check->solidSteelPress = check->solidSteelPress || pressType == heavySolid;
  check->solidWallsScript = this;
}

// ---- its walls -----------------------------------------------------------------------------

void SolidWalls::ActivatePressWalls() {
  timerTriggerEntered = true;
  myAnimator->SetTrigger("activate");
  if (pressRoof) pressRoof->SetEnabled(true);
  if (waitTimeforPress > 0) CallIn(waitTimeforPress, &SolidWalls::Press);
}

void SolidWalls::Press() {
  // The timer and the word can both call this in one round. The first counts, and the other finds
  // the flag set.
  if (std::exchange(pressIsPressing, true)) return;
  if (pressType == solid_press) myAnimator->SetTrigger("press");
  // A heavySolid whose word stands counts as pressing, but its walls keep their layer and tag.
  // PressWallsCheck looks for the tag kPressing, so such walls press nobody.
  if (pressType == solid_press || !solid) StepForward(true);
}

void SolidWalls::StepForward(bool presses) const {
  for (size_t i = 0; i < pressWalls.size(); ++i) {
    pressWalls[i]->SetLayer(presses ? World::press_wall : at_rest_[i].layer);
    pressWalls[i]->SetTag(presses ? kPressing : at_rest_[i].tag);
  }
}

void SolidWalls::Solid(bool condition) {
  solid = condition;
  // For a heavySolid the word is only noted here, for Press and the brake to read later. A word
  // that breaks takes back no press that has begun.
  if (solid && pressType == solid_press) Press();
}

void SolidWalls::Frame() {
  if (!checkSolid || !solid) return;
  // The request stays open until the word stands. It is cleared before the brake, so that the
  // trigger is set once and not in each frame.
  checkSolid = false;
  CheckSolid();
}
void SolidWalls::CheckSolid() const {
  if (solid) myAnimator->SetTrigger("brake");
}

void SolidWalls::ReactivatePressWalls() {
  // Only walls that were deactivated are brought back; a round that still runs is not cut short.
  if (pressWallsActive) return;
  ReactivateSolidWalls();
  myAnimator->SetTrigger("reactivate");
}

void SolidWalls::ReactivateSolidWalls() {
  pressWallsActive = true;
  timerTriggerEntered = pressIsPressing = checkSolid = false;
  StepForward(false);
}

void SolidWalls::DeactivateSolidWalls() {
  // From here on TriggerEnter turns everybody away, until ReactivateSolidWalls.
  pressWallsActive = false;
  ResetHero();
  ResetLetters();
}

void SolidWalls::DeparentAndDeactivate() {
  Deparentletters();
  ResetHero();
  pressWallsActive = false;
}

// ---- who is let go -------------------------------------------------------------------------

void SolidWalls::ResetLetters() {
  for (const Ref<LetterBehaviour>& letter : letterBehaviourScripts) {
    // A letter on a carrier stays marked, so its PressWallsCheck goes on testing it; a free one is
    // tested no more.
    if (letter && !letter->carrier) letter->pressWallsCheckScript->transformIsInWallPress = false;
  }
}

void SolidWalls::Deparentletters() {
  for (const Ref<LetterBehaviour>& letter : letterBehaviourScripts) {
    if (!letter) continue;
    if (letter->carrier) letter->LetGo(*letter->carrier);
    letter->keepOriginalParent = true;
    letter->doNotRespawn = false;
    letter->pressWallsCheckScript->transformIsInWallPress = false;
  }
}

void SolidWalls::ResetHero() {
  Ref<PressWallsCheck> check = World::hero ? World::hero->Get<PressWallsCheck>() : nullptr;
  if (check) check->transformIsInWallPress = false;
}

void SolidWalls::Check(Proof& proof) {
  proof.Expect(!pressWalls.empty(), "pressWalls", "the objects that press");
  proof.ExpectParameter(myAnimator, "activate", "pressWalls");
  proof.ExpectParameter(myAnimator, "brake", "pressWalls");
}

// ---- what its clips switch -----------------------------------------------------------------

void SolidWallsAnimationEvents::Create() {
  if (Ref<Object> row = FindTagged("teleporter_steel"))
    myTeleporterConfig = row->Get<TeleporterConfigurator>();
}

void SolidWallsAnimationEvents::ActivateTeleporters() {
  // A heavy word holds back only the switching on. Switching off has no such test, so the row can
  // be shut at any time.
  if (myTeleporterConfig && !heavyActivated) myTeleporterConfig->EnableTeleporters(true);
}
void SolidWallsAnimationEvents::DeactivateTeleporters() {
  if (myTeleporterConfig) myTeleporterConfig->EnableTeleporters(false);
}

void SolidWallsAnimationEvents::TellHero(const char* call) {
  // Compared as text, because two pointers to equal words need not be equal.
  board_is_off_ = call == std::string_view("DeactivateScrambler");
  if (World::hero) World::hero->SendToAny(call);
}

// It may go in the middle of it all.
void SolidWallsAnimationEvents::Destroyed() {
  // Only a board that was switched off from here is given back; otherwise nothing is sent.
  if (board_is_off_) ActivateScrambler();
}
