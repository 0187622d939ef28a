/*
 * Writes each answer to the game's log. A good answer to init or login also sets the shared flag
 * Menu::isLoggedIn; a bad one leaves it as it was, so a failure after a success doesn't log the
 * player out.
 */
#include "game/platform/sdk_delegate_handler.h"

#include "engine/log.h"
#include "game/play/menu.h"

COMPONENTS(sdkDelegateHandler);

void sdkDelegateHandler::getInitSDKResult(bool result) {
  Log::Game(result ? "init sdk success" : "init sdk failed");
  Menu::isLoggedIn |= result;
}
void sdkDelegateHandler::getLoginSDKResult(bool result) {
  Log::Game("login sdk result: ", result);
  Menu::isLoggedIn |= result;
}
void sdkDelegateHandler::getLoginSDKSuccessResult() {
  Log::Game("login sdk success.");
  Menu::isLoggedIn = true;
}
void sdkDelegateHandler::getLoginSDKFailResult(std::string, std::string) {
  Log::Game("login sdk fail");
}
void sdkDelegateHandler::getShareSDKResult(bool, std::string, std::string) {
  Log::Game("share result ");
}
