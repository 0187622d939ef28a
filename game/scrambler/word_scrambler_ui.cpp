#include "game/scrambler/word_scrambler_ui.h"

#include "game/hero/hero_controller.h"
#include "game/ui/mobile_manager.h"
#include "game/world/world.h"

COMPONENTS(WordScramblerUI);

void WordScramblerUI::CancleWorldScrambler() {
  if (World::myHeroController) World::myHeroController->CancelScramble();
  if (MobileManager* hud = MobileManager::Instance.get()) {
    hud->AllowTouchControl(false, true);
    hud->ResumeGameFromPause();
  }
}
