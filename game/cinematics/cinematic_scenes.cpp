// What the clips of a scene make happen beside the hero and the picture: bars, music, a new hero.
#include "engine/physics/collider.h"
#include "engine/sound/audio_listener.h"
#include "game/camera/camera_follow.h"
#include "game/camera/main_camera.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/cinematics/hero_cinematics.h"
#include "game/hero/hero_controller.h"
#include "game/hero/hero_easter_eggs.h"
#include "game/hints/hint_system.h"
#include "game/play/game_flow.h"
#include "game/play/world.h"
#include "game/sound/audio.h"

namespace {

constexpr float kMusicCrossFades = 2;       // seconds
constexpr float kFirstStepsBlocked = 0.1f;  // of a hero who has just taken over from his double

}  // namespace

// ---- its animation

void HeroCinematicReactions::ActivateCinematicAnimation() {
  // Empty entries and objects without a ReactToCinematic are passed over, so the list may hold
  // both.
  for (const Ref<Object>& thing : objectsReactingOnCinematic)
    if (Ref<ReactToCinematic> listener = thing ? thing->Get<ReactToCinematic>() : nullptr)
      listener->OnStartCinematic();
  if (cinematicAnimator) cinematicAnimator->SetTrigger("activate");
}

void HeroCinematicReactions::ActivateCinematicAnimationIn(float seconds) {
  CallIn(seconds, &HeroCinematicReactions::ActivateCinematicAnimation);
}

// Waits once, then does the rest in one go: bars, animation, and the main camera setting out after
// the scene's. Unlike ActivateCinematicAnimation it doesn't tell objectsReactingOnCinematic.
Routine HeroCinematicReactions::ActivateCinematicCameraIn(float seconds) {
  co_await Seconds(seconds);
  CinematicOverlayCamera::Show();
  if (cinematicAnimator) cinematicAnimator->SetTrigger("activate");
  ChangeCameraFollowGizmo();
}

// ---- board, light and music

void HeroCinematicReactions::CancelScramble() {
  if (Hero()) Hero()->CancelScramble();
}

void HeroCinematicReactions::DeactivateGoldenSonar() {
  if (Ref<CircleCollider> light = object().GetBelow<CircleCollider>()) light->SetEnabled(false);
}

void HeroCinematicReactions::PassAudioClip(int audioIndex) {
  Ref<Audio> audio = object().Get<Audio>();
  // The index comes from outside, so both ends are checked: with three clips 0 to 2 are passed on,
  // while -1 and 3 do nothing. The signed size keeps -1 from being compared as a huge number.
  if (audio && audioIndex >= 0 && audioIndex < std::ssize(audio->audioClips))
    Menu::PassNewMusicClip(audio->audioClips[audioIndex]);
}

void HeroCinematicReactions::CrossFadeBaseMusic(const std::string& name) {
  if (Ref<Audio> audio = Audio::OfChapter())
    audio->CrossFadeMusicClips(audio->Find(name), kMusicCrossFades);
  Menu::PlayMusicDeaf();
  // The constant is a float, so 1 / 2 gives 0.5 here and not 0.
  Menu::SpecialMusicVolumeUp(false, 0, 1 / kMusicCrossFades);  // or it would outlast the scene
}

void HeroCinematicReactions::DeactivateMenuLogo() {
  Ref<GameFlow> menu = GameFlow::Instance();
  if (!menu) return;
  menu->ActivateMenu(false);
  menu->drawMenuPoints = true;
}

// ---- the next hero, and all else that it makes

void HeroCinematicReactions::InstantiateHero() {
  if (!heroPrefab || !heroInstantiationPosition) return;
  // World::hero is overwritten below, so the old hero is kept here. He is destroyed only after
  // World and the camera point to the new one; if nothing could be made, he stays.
  Ref<Object> old = World::hero;
  Ref<Object> hero = Instantiate(heroPrefab, heroInstantiationPosition->position());
  if (!hero) return;
  heroController = hero->Get<HeroController>();
  heroController->animator->SetTrigger("forceIdle");
  heroController->heroAssembling = false;
  heroController->isIntoxicated = heroIsintoxocated;
  // The hero and World each keep this flag, so both are set from the same field and agree from his
  // first frame.
  World::heroIsIntoxicated = heroIsintoxocated;
  World::hero = hero;
  World::myHeroController = heroController;
  World::myHeroEasterEggs = hero->Get<HeroEasterEggs>();
  CameraFollow::hero = hero->transform();
  if (Ref<MainCamera> eye = MainCamera::Instance()) eye->AudioListenerActive(false);
  if (old) Destroy(old);
  // This comes last, when World already names the new hero and the old one has been given up.
  if (Ref<HintSystem> hints = HintSystem::Instance()) hints->OnInstantiateHero();
}

void HeroCinematicReactions::ResetMenuBools() { World::playingIntro = false; }

void HeroCinematicReactions::InstantiateObjects() {
  // The two lists are matched by index and the shorter one sets the end: three objects with two
  // positions make two. An empty position skips its object without shifting the others.
  for (size_t i = 0; i < instantiationObjects.size() && i < instantiationPositions.size(); ++i)
    if (instantiationPositions[i])
      World::MakeForThisLife(instantiationObjects[i], instantiationPositions[i]->position());
}

void HeroCinematicReactions::ResetIntroCinematics() {
  // The hero is made first, so that the steps below find him in World. If prefab or position is
  // missing, nobody is made, but the camera still comes back and the bars still leave.
  InstantiateHero();
  ResetMenuBools();
  BringMainCameraBack();
  if (cinematicHero)
    if (Ref<AudioListener> ears = cinematicHero->object().Get<AudioListener>())
      ears->SetEnabled(false);
  if (Ref<HeroController> hero = Hero())
    hero->BlockHorizontalMovementForSeconds(kFirstStepsBlocked, true, false);
  DisableCinematicBlacks();
}

void HeroCinematicReactions::ResetIntroCinematicsWithDeactivationChildCount(
    int deactivationChildCount) {
  ResetIntroCinematics();
  DeactivateCinematicAssets(deactivationChildCount);
}

void HeroCinematicReactions::DeactivateCinematicAssets(int deactivationChildCount) {
  // Goes by the order of the children, so whatever a scene has to lose must stand first among
  // them. Asking for five where there are three switches off three.
  for (int i = 0; i < deactivationChildCount && i < std::ssize(object().children()); ++i)
    object().Child(i)->SetActive(false);
}
