/*
 * Fits the ambience to the play's progress: one component removes its own object, the other starts
 * tracks by the rules that hold, once the frame has ended.
 */
#include "game/sound/ambient_setup.h"

#include "game/foundation/wait.h"
#include "game/play/menu.h"
#include "game/play/rules.h"

COMPONENTS(AmbientAudioSetup, AmbientAudioSetupIndustrial);

void AmbientAudioSetup::Create() {
  // The named segment itself still counts: with 3 the object stays in segment 3 and goes from 4
  // on.
  if (destroyAfterSegment < Menu::segmentNumber) Destroy(object());
}

// At the end of the frame the set itself has begun.
void AmbientAudioSetupIndustrial::Start() {
  Run(myClasses::Wait::CallMethodAtEndFrame("SetupIndustrialMusic", object()));
}

void AmbientAudioSetupIndustrial::SetupIndustrialMusic() {
  if (Holds(Rule::works_gate) && gameState == splitWordCrafted) {
    ambientAudio->musicVolumeDown = false;
    ambientAudio->Fade(1, false);
    ambientAudio->Fade(2, false);
  }
  if (Holds(Rule::works_hammers)) ambientAudio->PlayClips(0, 3);
  if (Holds(Rule::works_depths)) ambientAudio->PlayClips(4, 5);
  if (Holds(Rule::works_heart)) ambientAudio->PlayClips(6, 8);
}
