#include "engine/graphics/screen.h"
#include "engine/object/object.h"
#include "engine/ui/gui.h"
#include "game/input/my_input.h"
#include "game/play/hud.h"
#include "game/play/stage.h"

namespace {

constexpr Color kShade{0.11f, 0.1f, 0.08f, 0.8f};

// Where there is no menu, its key holds the play and dims it, until it is pressed again.
class PauseWithoutMenu : public Component {
 public:
  Loaded<Sprite> sheet;  // lies over the play meanwhile
  std::string title;
  TextStyle style;

  void Frame() override {
    if (Hud::Instance || !MyInput::MenuActivationKeyDown()) return;
    held_ = !held_;
    for (Hold* hold : {&Stage::still, &Stage::silent}) held_ ? hold->By(*this) : hold->LetGo(*this);
    Stage::Settle();
  }

  void DrawGui() override {
    if (!held_) return;
    Rect screen{0, 0, static_cast<float>(Screen::width()), static_cast<float>(Screen::height())};
    Gui::SetColor(kShade);
    Gui::Picture(screen, sheet);
    Gui::SetColor({});
    Gui::Label(screen, title, style);
  }

 private:
  bool held_ = false;

  BOOST_DESCRIBE_CLASS(PauseWithoutMenu, (Component), (sheet, title, style), (), ())
};

COMPONENTS(PauseWithoutMenu);

}  // namespace
