// How he is led to the board for the first time. Whoever knows it already walks by.
#include "game/cinematics/hero_cinematics.h"
#include "game/play/hud.h"
#include "game/play/menu.h"

namespace {

constexpr float kRunsOn = 0.3f;  // seconds after he has taken hold of the letter

void PushLetter(HeroCinematicReactions& scene) {
  scene.EnableCinematicBlacks();
  if (Menu::wordScramblerTutButtonTextShownDone) return;
  if (Hud::Instance) Hud::Instance->LetGoOfControls();
  scene.StopWalking();
  scene.GrabLetter();
  scene.CallIn(kRunsOn, &HeroCinematicReactions::ForceRunning);
}

void Begin(HeroCinematicReactions& scene) {
  if (!Menu::wordScramblerTutButtonTextShownDone) {
    scene.StopWalking();
    scene.AllowHeroMovement();
    scene.DisableCinematicBlacks();
  }
  Destroy(scene.object());
}

const Register<HeroReaction> reactions{{"ScrambleTutPushLetter", {PushLetter}},
                                       {"ScrambleTutStart", {Begin}}};

}  // namespace
