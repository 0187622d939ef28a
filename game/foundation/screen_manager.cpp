#include "game/foundation/screen_manager.h"

#include "engine/input/input.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/save_game_wrapper.h"

COMPONENTS(ScreenManager);

namespace {

constexpr const char *kGraphics = "graphicSettings", *kVsync = "vsync", *kMonitor = "monitor",
                     *kFullScreen = "fullScreen";
constexpr int kLow = 0, kHigh = 2;

// The trial of a machine, while the maker's name is shown.
constexpr float kWarmsUp = 1;     // seconds, at least, in which it loads and the card meets shaders
constexpr float kTrial = 1.5f;    // seconds
constexpr float kInTime = 0.66f;  // of a frame of play: the dearest places take half as long again

// No size that is chosen exceeds these.
constexpr std::array<Screen::Size, 3> kMost{{{1280, 800}, {1680, 1050}, {1920, 1200}}};

// To two decimals, cut and not rounded: 16:9 is 1.77.
int AspectOf(Screen::Size size) {
  return static_cast<int>(static_cast<float>(size.width) / static_cast<float>(size.height) * 100);
}

}  // namespace

Ref<ScreenManager> ScreenManager::GetInstance() {
  if (!mInstance) {
    Ref<Object> object = MakeObject("(singleton) ScreenManager");
    object->KeepAcrossScenes();
    object->Add<ScreenManager>();
  }
  return mInstance;
}

void ScreenManager::Create() {
  if (mInstance) return Destroy(object());
  mInstance = this;
  if (Saves().HasKey(kMonitor)) Screen::SetDisplay(Saves().GetInt(kMonitor));
  bool whole =
      !DeveloperCfg::IsMobile() && !Device::development_build() && !DeveloperCfg::mTestMode;
  Screen::SetFullScreen(Saves().GetInt(kFullScreen, whole) != 0);
  // What nobody has set yet, the menu guesses.
  if (!DeveloperCfg::IsMobile() && Saves().HasKey(kGraphics)) SetGraphicQualitySettings();
  wanted_ = {Screen::width(), Screen::height()};
}

void ScreenManager::Frame() {
  if (Input::Pressed(Key::F11)) ToogleFullScreen();
  Screen::Size size{Screen::width(), Screen::height()};
  if (size == wanted_) return;
  wanted_ = size;
  OnResoultionChange();
}

std::array<Screen::Size, 3> ScreenManager::DetermineResolutions(
    Screen::Size native, const std::vector<Screen::Size>& sizes) {
  if (sizes.empty()) return {native, native, native};
  // The largest of the display's own shape that is small enough, and smaller than the one before.
  auto choose = [&](int tier, Screen::Size above, bool smaller) {
    for (int i = std::ssize(sizes) - 1 - smaller; i >= 0; --i) {
      const Screen::Size& size = sizes[i];
      bool fits = size.width <= kMost[tier].width && size.height <= kMost[tier].height &&
                  AspectOf(size) == AspectOf(native);
      if (fits && (!smaller || (size.width != above.width && size.height != above.height)))
        return size;
    }
    return above;
  };
  Screen::Size high = choose(2, sizes.back(), false);
  Screen::Size middle = choose(1, high, true);
  return {choose(0, middle, true), middle, high};
}

void ScreenManager::Apply(int setting) {
  qualitiyFirstInitToLow = false;
  mGraphicsSettings = setting;
  Screen::SetQuality(setting);
  Screen::SetMost(DetermineResolutions(Screen::native_size(), Screen::sizes())[setting]);
}

void ScreenManager::SetGraphicQualitySettings() {
  int wanted = Saves().GetInt(kGraphics, kHigh);
  if (wanted >= kLow && wanted <= kHigh) Apply(wanted);
  Screen::SetVsync(IsVSync());
  if (!Saves().HasKey(kGraphics) && !trial_) trial_ = Run(TryMachine());
}

// It draws twice as often as play asks for: a card that has little to do saves power, and would
// seem slow. A stall is one frame of many, so it takes more than half of them to be late.
Routine ScreenManager::TryMachine() {
  bool slow = false;
  if (triesMachine) {
    int rate = Time::frame_rate(), frames = 0, late = 0;
    Time::SetFrameRate(2 * rate);
    co_await RealSeconds(kWarmsUp);
    while (Resources::loading()) co_await NextFrame();
    for (double end = Time::real_now() + kTrial; Time::real_now() < end; ++frames) {
      co_await NextFrame();
      late += Time::real_delta() * static_cast<float>(rate) > kInTime;
    }
    Time::SetFrameRate(rate);
    slow = late > frames / 2;
  }
  if (Saves().HasKey(kGraphics)) co_return;  // the player has chosen
  if (slow) Apply(kLow);
  qualitiyFirstInitToLow = slow;
  Saves().SetInt(kGraphics, slow ? kLow : kHigh);
}

void ScreenManager::ToogleFullScreen() {
  Screen::SetFullScreen(!Screen::full_screen());
  Saves().SetInt(kFullScreen, Screen::full_screen());
  Saves().SaveGameStorage();
}

void ScreenManager::ToogleVSync() {
  Saves().SetInt(kVsync, !IsVSync());
  Saves().SaveGameStorage();
  Screen::SetVsync(IsVSync());
}
bool ScreenManager::IsVSync() { return Saves().GetInt(kVsync) != 0; }

void ScreenManager::ToogleDisplay() {
  int chosen = Saves().GetInt(kMonitor, Screen::display());  // maybe for the next start
  int next = (chosen + 1) % std::max(1, Screen::displays());
  Saves().SetInt(kMonitor, next);
  Saves().SaveGameStorage();
  if (DeveloperCfg::IsLinux()) return;  // there it takes effect with the next start
  Screen::SetDisplay(next);
  SetGraphicQualitySettings();  // the other one has sizes of its own
}
