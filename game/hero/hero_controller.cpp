#include "game/hero/hero_controller.h"

#include "game/sound/audio_mixer.h"
#include "game/world/world.h"

COMPONENTS(HeroController);

void HeroController::ClearLetter() { World::letterBeingTouched = nullptr; }

void HeroController::PlayDeathChord(int dethChordIndex) {
  AudioMixer::Play(World::audioSources.at(0), AudioMixer::staticDeathChords, dethChordIndex);
}
