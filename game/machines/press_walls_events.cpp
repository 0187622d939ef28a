/*
 * Passes clip events on to the teleporter row and the hero, and remembers a scrambler left
 * switched off so that destruction switches it on again.
 */
#include "game/machines/press_walls_events.h"

#include "game/machines/teleporter_configurator.h"
#include "game/play/world.h"

COMPONENTS(SolidWallsAnimationEvents);

void SolidWallsAnimationEvents::Create() {
  if (Ref<Object> row = FindTagged("teleporter_steel"))
    myTeleporterConfig = row->Get<TeleporterConfigurator>();
}

void SolidWallsAnimationEvents::ActivateTeleporters() {
  // A heavy word bars only switching on; switching off goes through regardless.
  if (myTeleporterConfig && !heavyActivated) myTeleporterConfig->EnableTeleporters(true);
}
void SolidWallsAnimationEvents::DeactivateTeleporters() {
  if (myTeleporterConfig) myTeleporterConfig->EnableTeleporters(false);
}

void SolidWallsAnimationEvents::TellHero(const char* call) {
  // Compares text, not pointers; any other call, such as "ReActivateScrambler", clears the flag.
  board_is_off_ = call == std::string_view("DeactivateScrambler");
  if (World::hero) World::hero->SendToAny(call);
}

// It may go in the middle of it all.
void SolidWallsAnimationEvents::Destroyed() {
  if (board_is_off_) ActivateScrambler();
}
