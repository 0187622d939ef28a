#include "engine/graphics/camera.h"
#include "engine/object/object.h"
#include "game/play/menu.h"

namespace {

// Saves the camera beside it its work while the menu covers it or a scene is loaded.
class ShutoffCameraOnPause : public Component {
 public:
  void Start() override { cam = object().Get<Camera>(); }
  void DrawGui() override {
    // A scene may be loaded under the open menu: the camera is back once both are done.
    bool covered = Menu::menuActive || Menu::menuIsLoading;
    if (covered == covered_) return;
    covered_ = covered;
    if (covered) cameraWasEnabled = cam->enabled();
    cam->SetEnabled(!covered && cameraWasEnabled);
  }

 private:
  bool covered_ = false, cameraWasEnabled = false;
  Ref<Camera> cam;

  BOOST_DESCRIBE_CLASS(ShutoffCameraOnPause, (Component), (), (), ())
};

COMPONENTS(ShutoffCameraOnPause);

}  // namespace
