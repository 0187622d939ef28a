// The hero stands beside letters and puts them into another order, or uses a letter display.
#include "game/hero/hero_hands.h"

void HeroController::StartScrambler() {}
void HeroController::ActivateScrambler(bool, bool) {}
void HeroController::CancelScramble() {}
void HeroController::PassScramblerToWC() {}
void HeroController::DeactivateScrambler() {}
void HeroController::ReActivateScrambler() {}
void HeroController::ShowXramblerHelper(bool, bool) {}
void HeroController::EndTutorial() {}
void HeroController::ResetVelocity() {}
void HeroController::ShowHeadBottonX(bool) {}
void HeroController::SetUseMachineTouchDelegate(Ref<TouchButtonWorld>) {}
void HeroController::ActivateScrambleDisplayUse() {}
void HeroController::OfferScrambler() {}
void HeroController::UseBoard() {}
void HeroController::ShowPromptOfDevice() {}
