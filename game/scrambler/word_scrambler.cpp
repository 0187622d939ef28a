#include "game/scrambler/word_scrambler.h"

#include "game/flow/menu.h"

COMPONENTS(WordScrambler);

void WordScrambler::ResetScramblerTutorial() {
  if (Menu::chapterNumber == 0 && !Menu::mMiniGame && checkingTutorialWord)
    Menu::ScramblerTutorialDone(false);
}
