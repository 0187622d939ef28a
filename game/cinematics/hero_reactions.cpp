// What becomes of him where he comes in, as far as a line or two say it.
#include "game/camera/camera_follow.h"
#include "game/cinematics/hero_cinematics.h"
#include "game/hero/hero_controller.h"
#include "game/play/chapter_end.h"
#include "game/play/game_flow.h"

namespace {

using Scene = HeroCinematicReactions;

constexpr float kFearArrives = 2;         // seconds after he was stopped
constexpr float kRestartMenuFade = 0.4f;  // of the way, a second

// Scenes get this under the name "GoToCinematicIdle", while clips that call GotoCinematicIdle get
// only the idle. Flip comes last, so it has the final word over the one in StopWalking.
void StandStill(Scene& scene) {
  scene.StopWalking();
  scene.GotoCinematicIdle();
  if (Ref<HeroController> hero = scene.Hero()) hero->Flip(1);
}

void TriggerAnimation(Scene& scene) {
  if (scene.activationDelay > 0) scene.ActivateCinematicAnimationIn(scene.activationDelay);
  else scene.ActivateCinematicAnimation();
}

void ShowItsCamera(Scene& scene) {
  scene.BlockHeroAndGoToIdle();
  scene.CancelScramble();
  scene.Run(scene.ActivateCinematicCameraIn(scene.activationDelay));
}

void EndChapter(Scene& scene) {
  scene.DisableCinematicBlacks();
  scene.MakeKinematic();
  scene.Run(scene.LoadChapter());
}

void AwaitFear(Scene& scene) {
  scene.StopWalking();
  // BalanceScared calls StopWalking once more, so two seconds later the hold, and the turn if flip
  // is set, are applied a second time.
  scene.CallIn(kFearArrives, &Scene::BalanceScared);
  scene.DeactivateGoldenSonar();
  scene.PassAudioClip(0);
  scene.EnableCinematicBlacks();
}

void MeetTheMaw(Scene& scene) {
  // Works together with again in the table below: Execute stays open after this one, and the next
  // call runs StandStill, which closes it. If he leaves the trigger in between and alwaysTrigger
  // is false, that next call does nothing.
  scene.reactions = Entered<HeroReaction>("GoToCinematicIdle");  // when it is asked again
  scene.ActivateCinematicAnimation();
  scene.ChangeCameraFollowGizmo();
  CameraFollow::resetCamera = false;
  scene.EnableCinematicBlacks();
}

// The names are what scenes write in "reactions", so changing one here breaks the scenes that use
// it.
const Register<HeroReaction> reactions{
    {"MakeKinematic", {&Scene::MakeKinematic}},
    {"Stop", {&Scene::StopWalking}},
    {"DontMove", {&Scene::DontMove}},
    {"Balance_Scared", {&Scene::BalanceScared}},
    {"GoToCinematicIdle", {StandStill}},
    {"JustTriggerAnimation", {TriggerAnimation}},
    {"GoToSimpleCinematicCamera", {ShowItsCamera}},
    {"LoadChapter", {EndChapter}},
    {"ShowRestartMenu", {[](Scene&) { GameFlow::GoToRestartMenu(kRestartMenuFade); }}},
    {"GarnrFearBuildUp", {AwaitFear}},
    {"SwitchToBossIntroCinematic", {.act = MeetTheMaw, .again = true}},
};

}  // namespace

// No coroutine itself: it passes on the routine that it is given, and EndChapter hands that to
// Run.
Routine HeroCinematicReactions::LoadChapter() {
  return LoadChapterAfterResults(chapterToLoad, waitForLoad);
}
