#include "engine/graphics/text_mesh.h"
#include "engine/object/object.h"
#include "engine/storage/preferences.h"
#include "engine/time/time.h"
#include "game/foundation/save_game_wrapper.h"

namespace {

constexpr float kLooksAgain = 1;  // seconds

// Tells whoever has the game open twice which of them keeps his progress. As soon as the other one
// is closed, the menu begins anew with what that one has left.
class OpenTwice : public Component {
 public:
  void Frame() override {
    object().Get<TextMesh>()->SetEnabled(Preferences::taken());
    if (Time::real_now() < next_) return;
    next_ = Time::real_now() + kLooksAgain;
    if (!Preferences::OpenIfLeftUs()) return;
    SaveGameWrapper::getInstance().UpdateStorage();
    SaveGameWrapper::OnStorageChanged();
  }

 private:
  double next_ = 0;

  BOOST_DESCRIBE_CLASS(OpenTwice, (Component), (), (), ())
};

COMPONENTS(OpenTwice);

}  // namespace
