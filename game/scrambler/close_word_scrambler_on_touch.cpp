#include "engine/object/object.h"
#include "game/input/touch_button.h"
#include "game/play/hero.h"

namespace {

// Beside a TouchButton: whoever taps there has finished his word, and the hero writes the board.
class CloseWordScramblerOnTouch : public Component {
 public:
  void Create() override {
    object().Get<TouchButton>()->m_ClickDelegate.Add(this, &CloseWordScramblerOnTouch::OnClick);
  }

 private:
  void OnClick() { Hero::m_PassScrambleFromTouch = Hero::heroIsScrambling; }

  BOOST_DESCRIBE_CLASS(CloseWordScramblerOnTouch, (Component), (), (), ())
};

COMPONENTS(CloseWordScramblerOnTouch);

}  // namespace
