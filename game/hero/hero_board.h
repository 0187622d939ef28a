// The hero stands beside letters and puts them into another order, or uses a letter display.
#pragma once
#include "game/hero/hero_controller.h"

struct HeroController::Board {
  HeroController& hero;

  bool scramblerEnabled = true;
  void OfferScrambler();  // each frame on the ground
  void OfferDisplay();
  void UseBoard();            // each frame while the scrambler or a display is open
  void ShowPromptOfDevice();  // each frame
  bool MayScramble() const;   // if there are letters
  void ShowScrambleTutorialText();
  void LetGoForBoard();
  void ResetVelocity();
  void PassScramblerToWC();
};
