#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/object/object.h"
#include "game/input/hud_page.h"
#include "game/input/my_input.h"
#include "game/scrambler/word_scrambler_ui.h"
#include "game/ui/mobile_manager.h"
#include "game/words/word_craft.h"

namespace {

// The system's back key: it closes what was opened last, opens the menu in play, and asks there
// whether he wants to leave the game. Escape and a pad's start button do the same, but lead back
// into play.
class Android_Input : public Component {
 public:
  void Frame() override {
    MobileManager* hud = MobileManager::Instance().get();
    bool start = MyInput::MenuActivationKeyDown();
    if (!hud || !(start || Input::Pressed(Key::V))) return;
    Log::Game("Android Back Button pressed");
    if (HudPage::GoBack()) return;
    if (hud->mainMenu && hud->mainMenu->active()) {
      if (start) HudPage::Leave();
      else hud->ActivateLeaveMenu();
    } else if (WordCraft::usingScrambler) {
      if (auto board = Find<WordScramblerUI>()) board->CancleWorldScrambler();
    } else if (!HudPage::any_open() && hud->menuButton && hud->menuButton->active()) {
      hud->ActivateMainMenu();
    }
  }

 private:
  BOOST_DESCRIBE_CLASS(Android_Input, (Component), (), (), ())
};

COMPONENTS(Android_Input);

}  // namespace
