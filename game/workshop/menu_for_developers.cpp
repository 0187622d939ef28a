#include "engine/input/input.h"
#include "game/foundation/developer_cfg.h"
#include "game/play/game_flow.h"

namespace {

using Point = GameFlow::MenuPointIndex;

// Short lists for the menu beside it, for whoever tries it out: in a build for "player", M shows
// that of a title and N that of a chapter, wherever he is.
class MenuForDevelopers : public Component {
 public:
  void DebugMenu(int menuNumber) {
    Ref<GameFlow> menu = object().Get<GameFlow>();
    if (menuNumber == 1)
      menu->menuIndexes = {Point::START, Point::CONTROLS, Point::SETTINGS, Point::MAIN_MENU};
    if (menuNumber == 2)
      menu->menuIndexes = {Point::RESUME, Point::CONTROLS, Point::SETTINGS, Point::RESTART};
    menu->ResetSelection();
  }

  void Frame() override {
    if (!DeveloperCfg::mPlayerbuild || !Menu::menuActive) return;
    if (Input::Pressed(Key::M)) DebugMenu(1);
    if (Input::Pressed(Key::N)) DebugMenu(2);
  }

 private:
  BOOST_DESCRIBE_CLASS(MenuForDevelopers, (Component), (DebugMenu), (), ())
};

COMPONENTS(MenuForDevelopers);

}  // namespace
