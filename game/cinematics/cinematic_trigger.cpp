/*
 * Turns the hero's entry into a set of scene effects, each chosen by a flag. TriggerEnter goes
 * through OnHeroEntered, which turns away other objects and a tutorial already done, to Execute,
 * which marks the trigger as used and applies the effects. Methods for clips and level events may
 * run before anybody has entered, so those that need the hero get him through FindHero. The boss
 * variant takes the same path and then moves the introduction.
 */
#include "game/cinematics/cinematic_trigger.h"

#include "engine/physics/collider.h"
#include "game/camera/aspect.h"
#include "game/camera/camera_manager.h"
#include "game/camera/overlay.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/cinematics/hero_cinematics.h"
#include "game/hero/hero_controller.h"
#include "game/hero/hero_events.h"
#include "game/play/menu.h"
#include "game/play/stage.h"

COMPONENTS(CinematicTrigger, CinematicTrigger_BossFight);

namespace {

constexpr float kTutorialSeconds = 8;    // until he runs on
constexpr vec2 kBrakes{5, 10};           // on the ground, in the air
constexpr float kBossIntroHeight = -33;  // seen from what it stands below: the floor he walks on
constexpr float kHurries = 0.5f;  // of the way to its place, a second: the picture sets out slowly

}  // namespace

void CinematicTrigger::Start() {
  if (useAlternativeValues && AspectUtility::IsTabletAspect())
    cameraLerpToTransform = altCameraLerpToPosition;
}

void CinematicTrigger::TriggerEnter(Collider& other) {
  if (!cinematicTriggered) OnHeroEntered(other);
}

void CinematicTrigger::TriggerExit(Collider& other) {
  // Without alwaysTrigger the trigger is used up once he leaves, even if OnHeroEntered had turned
  // him away.
  if (other.object().Get<HeroController>()) cinematicTriggered = !alwaysTrigger;
}

void CinematicTrigger::OnHeroEntered(Collider& other) {
  if (!other.object().Get<HeroController>()) return;
  if (scrambleTutorialTrigger) {
    if (Menu::wordScramblerTutButtonTextShownDone) return;
    // He is made to run after eight seconds whether or not forceRunning is set.
    CallIn(kTutorialSeconds, &CinematicTrigger::ForceRunning);
  }
  Execute(other.object());
}

void CinematicTrigger::Execute(Object& otherGameObject) {
  // Set before the effects, so that TriggerEnter ignores further entries from here on.
  cinematicTriggered = true;
  heroController = otherGameObject.Get<HeroController>();
  if (musicVolumeDown) Menu::MusicVolumeUp(false, Menu::normalFadeSpeed);
  if (cinematicCamera)
    Stage::shot.By(
        {}, {.place = (cameraLerpToTransform ? *cameraLerpToTransform : transform()).position(),
             .size = cameraOrthographicSize,
             .follows = cameraCinematicLerp,
             .hurries = kHurries});
  if (activateCinematicPaperOverlay)
    myClasses::ColorManager::ChangeOverlayColor(colorIndex, colorOpacity);
  if (activateBlackCinematicOverlay) CinematicOverlayCamera::Show();
  // Music, camera, paper and bars work without a hero; what follows acts on him.
  if (!heroController) return;
  if (blockHeroMovement) BlockHeroMovement();
  if (brakeHero) heroController->SwitchFeetColliders(false, true);
  if (forceRunning) ForceRunning();
}

bool CinematicTrigger::FindHero() {
  // The hero from the last entry is kept while he exists; otherwise the current one is looked up.
  if (!heroController) heroController = HeroController::Instance();
  return static_cast<bool>(heroController);
}

void CinematicTrigger::BlockHero() {
  if (!FindHero()) return;
  heroController->blockMovent.By({}, {.rests = true});
  CinematicOverlayCamera::Show();
}

void CinematicTrigger::ReleaseHeroBlock() {
  if (!FindHero()) return;
  heroController->blockMovent = false;
  myClasses::CameraManager::ResetCinematicCamera();
  CinematicOverlayCamera::Hide();
}

void CinematicTrigger::ForceRunning() {
  if (FindHero()) HurryOn(*heroController, runningDirection);
}

void CinematicTrigger::BlockHeroMovement() {
  if (!FindHero()) return;
  heroController->blockMovent = true;
  // Adds to the plain block that he comes to rest, with brakes of 5 on the ground and 10 in the
  // air.
  if (brakeHero) heroController->blockMovent.By({}, {.rests = true, .brakes = kBrakes});
}

void CinematicTrigger::ReleaseBlockAndForceIdle() {
  if (!FindHero()) return;
  // Gives up the camera and the bars along with the block, so a clip needn't call for those too.
  ReleaseHeroBlock();
  heroController->thisRigidBody->kinematic = false;
  if (heroController->animator) heroController->animator->SetTrigger("forceIdle");
  if (!heroController->heroEvents) return;
  heroController->heroEvents->ResetAllEasterEggBlocks();
  heroController->heroEvents->ResetHorizontalMovementAndJump();
}

void CinematicTrigger::AtivateAllActivationTriggers() {
  // Those that were set off have lost their tag.
  for (const Ref<Object>& trigger : FindAllTagged("activation_trigger")) trigger->Send("Activate");
}

void CinematicTrigger_BossFight::TriggerEnter(Collider& other) {
  if (!cinematicTriggered) StartBossFight(other);
}

void CinematicTrigger_BossFight::StartBossFight(Collider& other) {
  OnHeroEntered(other);
  for (const Ref<HeroCinematicReactions>& intro : FindAll<HeroCinematicReactions>()) {
    // Other reactions in the scene stay where they are; only those for this one event are moved.
    if (intro->reactions != Entered<HeroReaction>("SwitchToBossIntroCinematic")) continue;
    vec3 place = intro->transform().local_position();
    // The height is set, not added, so doing it again changes nothing. x and z are kept.
    intro->transform().SetLocalPosition(vec3(place.x, kBossIntroHeight, place.z));
  }
}
