#include "game/ui/screenshot.h"

#include <filesystem>
#include <random>

#include "engine/graphics/screen.h"
#include "engine/log.h"
#include "engine/storage/preferences.h"
#include "engine/time/time.h"
#include "game/platform/sdk_bridge.h"

COMPONENTS(ScreenshotNow);

namespace {

constexpr double kPatience = 5;  // real seconds until the picture is there

// 32 digits that no other picture has, whatever the play has drawn from its own source of chance.
std::string NewName() {
  constexpr char kDigits[] = "0123456789abcdef";
  std::random_device chance;
  std::string name;
  while (name.size() < 32) name += kDigits[chance() % 16];
  return name + ".png";
}

}  // namespace

std::string ScreenshotNow::GetScreenShotPath() const {
  return (std::filesystem::path(Preferences::folder()) / screenshotName).string();
}

Routine ScreenshotNow::ShareQuoteScreenshot() {
  screenshotName = NewName();
  std::string file = GetScreenShotPath();
  co_await NextFrame();
  std::error_code fault;
  std::filesystem::create_directories(Preferences::folder(), fault);
  Screen::SavePicture(file);
  double asked = Time::real_now();
  while (!std::filesystem::exists(file, fault)) {
    if (Time::real_now() - asked > kPatience) {
      Log::Note("there is no picture to share: ", file);
      co_return;
    }
    co_await NextFrame();
  }
  auto told = [](bool result) {
    SDKBridge::QebLog(std::string("ShareWithFb :result") + (result ? "True" : "False"));
  };
  SDKBridge::ShareWithFb("", file, told);
}
