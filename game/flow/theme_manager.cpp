#include "engine/object/object.h"
#include "engine/resources/template.h"
#include "game/play/game_flow.h"

namespace {

// Hangs up what its place wears at Halloween, when the menu says that it is.
class ThemeManager : public Component {
 public:
  std::vector<Loaded<Template>> instantiationObjects;  // the first of them

  void Start() override { Run(Dress()); }

 private:
  Routine Dress() {
    co_await EndOfFrame();  // the title's scene has only just made its menu
    Ref<GameFlow> menu = GameFlow::Instance();
    if (!menu || !menu->ThemeIsHalloween() || instantiationObjects.empty()) co_return;
    Ref<Object> dress = Instantiate(instantiationObjects[0], transform().position());
    dress->SetParent(object());
  }

  BOOST_DESCRIBE_CLASS(ThemeManager, (Component), (instantiationObjects), (), ())
};

COMPONENTS(ThemeManager);

}  // namespace
