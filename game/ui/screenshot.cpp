/*
 * Takes pictures of the screen in two ways. ShareQuoteScreenshot saves the whole screen under a
 * new name, waits until the file appears, raises OnTaken and passes the path to ShareWithFb.
 * takeScreenShot cuts one element out of the picture and writes it to ScreenShot.png in the
 * preferences folder.
 */
#include "game/ui/screenshot.h"

#include <algorithm>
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

// The piece of a picture of the whole screen that shows this element.
Photo Cut(const Photo& whole, const RectTransform& element) {
  vec2 screen(Screen::width(), Screen::height());
  // begin is the screen's corner in the element's own units, unit how many of them a screen pixel
  // spans. With begin.x -500, unit 1 and a photo twice as wide as the screen, x = -100 lands on
  // column 800.
  vec2 begin = element.FromScreen(vec2(0)), unit = (element.FromScreen(screen) - begin) / screen;
  float scale = static_cast<float>(whole.width) / screen.x;
  Rect area = element.rect();
  auto pixel = [&](float x, float y) { return (vec2(x, y) - begin) / unit * scale; };
  vec2 low = pixel(area.x, area.y), high = pixel(area.x + area.width, area.y + area.height);
  // An element partly off the screen is cut at the edge, and one wholly outside gives an empty
  // piece, as right and bottom never fall below left and top. The photo's rows run from the top,
  // so high.y gives the first row: 500 of 600 becomes row 100.
  int left = std::clamp(Round(low.x), 0, whole.width),
      right = std::clamp(Round(high.x), left, whole.width),
      top = std::clamp(whole.height - Round(high.y), 0, whole.height),
      bottom = std::clamp(whole.height - Round(low.y), top, whole.height);
  Photo piece(right - left, bottom - top);
  for (int y = 0; y < piece.height; ++y)
    std::copy_n(whole.at(left, top + y), 3 * piece.width, piece.at(0, y));
  return piece;
}

}  // namespace

std::string ScreenshotNow::GetScreenShotPath() const {
  return (std::filesystem::path(Preferences::folder()) / screenshotName).string();
}

Routine ScreenshotNow::ShareQuoteScreenshot() {
  screenshotName = NewName();
  // The path is kept here because another call gives screenshotName a new value while this one
  // waits.
  std::string file = GetScreenShotPath();
  co_await NextFrame();
  // With an error code a failure doesn't throw; a folder that can't be made shows itself below, as
  // a file that never comes.
  std::error_code fault;
  std::filesystem::create_directories(Preferences::folder(), fault);
  Screen::SavePicture(file);
  Log::Game("capture screenshot at ", file);
  double asked = Time::real_now();
  while (!std::filesystem::exists(file, fault)) {
    // Real time runs on while the play is paused. After the wait it gives up without raising
    // OnTaken or sharing.
    if (Time::real_now() - asked > kPatience) {
      Log::Note("there is no picture to share: ", file);
      co_return;
    }
    co_await NextFrame();
  }
  OnTaken();
  auto told = [](bool result) {
    SDKBridge::QebLog(std::string("ShareWithFb :result") + (result ? "True" : "False"));
  };
  SDKBridge::ShareWithFb("", file, told);
}

void ScreenshotNow::takeScreenShot() {
  if (!rectT) return;
  Screen::ShowPicture([element = rectT](const Photo& whole) {
    // The element is tested again when the picture arrives, apart from the test at the call.
    if (element) Cut(whole, *element).Save(Preferences::folder() + "/ScreenShot.png");
  });
}
