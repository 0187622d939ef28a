#include "game/sound/ambient_setup.h"

#include "game/foundation/wait.h"
#include "game/play/menu.h"

COMPONENTS(AmbientAudioSetup, AmbientAudioSetupIndustrial, ReverbZonesManager);

void AmbientAudioSetup::Create() {
  if (destroyAfterSegment < Menu::segmentNumber) Destroy(object());
}

// At the end of the frame the set itself has begun.
void AmbientAudioSetupIndustrial::Start() {
  Run(myClasses::Wait::CallMethodAtEndFrame("SetupIndustrialMusic", object()));
}

void AmbientAudioSetupIndustrial::SetupIndustrialMusic() {
  int segment = Menu::segmentNumber;
  if (segment == 6 && gameState == splitWordCrafted) {
    ambientAudio->musicVolumeDown = false;
    ambientAudio->Fade(1, false);
    ambientAudio->Fade(2, false);
  }
  if (segment >= 7 && segment <= 9) ambientAudio->PlayClips(0, 3);
  if (segment >= 10 && segment <= 12) ambientAudio->PlayClips(4, 5);
  if (segment == 13 || segment == 14) ambientAudio->PlayClips(6, 8);
}

void ReverbZonesManager::ActivateReverZone(int index) {
  for (int i = 0; i < std::ssize(reverbZones); ++i) reverbZones[i]->SetActive(i == index);
}
