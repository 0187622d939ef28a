#include "engine/object/object.h"
#include "engine/resources/template.h"
#include "game/flow/game_flow.h"

namespace {

// Hangs up what its place wears at Halloween, when the menu says that it is.
class ThemeManager : public Component {
 public:
  Loaded<Template> instantiationObject;

  void Start() override { Run(Dress()); }

 private:
  Routine Dress() {
    co_await EndOfFrame();  // the title's scene has only just made its menu
    Ref<GameFlow> menu = GameFlow::Instance();
    if (!menu || !menu->ThemeIsHalloween()) co_return;
    Ref<Object> dress = Instantiate(instantiationObject, transform().position());
    dress->SetParent(object());
  }

  BOOST_DESCRIBE_CLASS(ThemeManager, (Component), (instantiationObject), (), ())
};

COMPONENTS(ThemeManager);

}  // namespace
