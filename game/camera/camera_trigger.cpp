#include "engine/physics/collider.h"
#include "game/camera/camera_follow.h"
#include "game/camera/camera_manager.h"
#include "game/camera/parallax.h"
#include "game/foundation/wait.h"

namespace {

// For a scene that opens on a camera of its own: the hero who comes here takes the main one along,
// and the paper overlay with it.
class CameraTrigger : public Component {
 public:
  Ref<Transform> backgroundOverlay;
  Ref<Camera> cinematicCamera;

  void DisableMainCamera() { mainCamera->SetEnabled(false); }

  void Start() override {
    mainCamera = Camera::Main();
    myClasses::CameraManager::DestroyMainCameraPaperOverlay();
    Run(myClasses::Wait::CallMethodAtEndFrame("DisableMainCamera", object()));
  }
  void TriggerEnter(Collider& other) override {
    if (other.object().tag() != "Player") return;
    CameraFollow::hero = other.transform();
    mainCamera->SetEnabled(true);
    cinematicCamera->SetEnabled(false);
    mainCamera->depth = 1;
    BackgroundParallax::mainCamera = mainCamera->transform();
    BackgroundParallax::previousCamPos = mainCamera->transform().position();
    Run(myClasses::CameraManager::PassPaperOverlay(backgroundOverlay, mainCamera));
  }

 private:
  Ref<Camera> mainCamera;

  BOOST_DESCRIBE_CLASS(CameraTrigger, (Component),
                       (backgroundOverlay, cinematicCamera, DisableMainCamera), (), ())
};

COMPONENTS(CameraTrigger);

}  // namespace
