/*
 * Shows one sentence at a time, or none, and moves from the first to the second when GoOn is
 * called.
 */
#include "game/scrambler/first_use.h"

#include "game/foundation/switches.h"
#include "game/play/hud.h"
#include "game/play/menu.h"

COMPONENTS(FirstUse);

void FirstUse::Begin() {
  bool knows = Hud::Instance || !Menu::InScrambleTutSegment() ||
               Menu::wordScramblerTutButtonTextShownDone || sentences.empty();
  Show(knows ? -1 : 0);
}

void FirstUse::GoOn() {
  // Without a sentence on show, the tutorial isn't marked as done.
  if (!showingScrambleTutorial()) return;
  Show(1);
  Menu::ScramblerTutorialDone(true);
}

void FirstUse::Show(int sentence) {
  shown_ = sentence;
  for (int i = 0; i < std::ssize(sentences); ++i) Switch(sentences[i], i == sentence);
}
