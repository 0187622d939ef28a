#include "engine/log.h"
#include "game/play/game_flow.h"
#include "game/ui/mobile_manager.h"

namespace {

// What testers can press where there are no keys. It sits on the HUD; the buttons themselves are
// the scene's, below an object "Debug_Button_Activator" whose first child shows and hides the rest.
class DebugButtons : public Component {
 public:
  Ref<Object> fpsCounter;

  void ToggleDebugButtons() {
    constexpr int kButtons = 6;
    Ref<Object> panel = FindNamed("Debug_Button_Activator");
    int count = panel ? static_cast<int>(panel->children().size()) : 0;
    for (int i = 1; i <= kButtons && i < count; ++i) {
      Object& button = *panel->children()[i];
      button.SetActive(!button.active_self());
    }
  }

  void ShowFPSToggle() {
    if (fpsCounter) fpsCounter->SetActive(!fpsCounter->active_self());
  }

  void UnlockAllSegmentsAndQuotes() {
    Open(true, Menu::TotalSegmentCount());
    Log::Game("DebugMode activated. All Segments unlocked");
  }
  void RevertUnlockAllSegmentsAndQuotes() {
    Open(false, Menu::ActualSegmentIndex());
    Log::Game("Debug deactivated. SegmentsAchieved set to current segment");
  }

 private:
  static void Open(bool all, int segments) {
    MobileManager::Instance()->isInDebugMode = all;
    if (Ref<GameFlow> menu = GameFlow::Instance()) menu->SetSegmentsAchieved(segments);
  }

  BOOST_DESCRIBE_CLASS(DebugButtons, (Component),
                       (fpsCounter, ToggleDebugButtons, ShowFPSToggle, UnlockAllSegmentsAndQuotes,
                        RevertUnlockAllSegmentsAndQuotes),
                       (), ())
};

COMPONENTS(DebugButtons);

}  // namespace
