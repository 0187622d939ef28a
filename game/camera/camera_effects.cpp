// Small things beside the main camera.
#include "engine/graphics/camera.h"
#include "engine/graphics/effects.h"
#include "engine/physics/collider.h"
#include "game/camera/main_camera.h"
#include "game/foundation/developer_cfg.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/world.h"

namespace {

constexpr float kFelt = 2000;             // the square of the distance from which a shake is felt
constexpr float kShakeIntensity = 0.05f;  // right beside the hero, for each unit of the caller's
constexpr float kShakeDecay = 0.001f;

// Lets clips shake the camera: the more, the nearer the hero is.
class CamShake : public Component {
 public:
  void ShakeCam(float intensity) {
    if (!World::myHeroController) return;
    vec3 way = World::myHeroController->transform().position() - transform().position();
    float nearness = 1 - glm::dot(way, way) / kFelt;
    if (nearness > 0) MainCamera::ShakeCamera(nearness * intensity * kShakeIntensity, kShakeDecay);
  }

 private:
  BOOST_DESCRIBE_CLASS(CamShake, (Component), (ShakeCam), (), ())
};

// Shows the picture as bright as the player has set it. Touch screens have a setting of their own.
class GammaAndContrast : public Gamma {
 public:
  void Create() override {
    if (DeveloperCfg::IsMobile()) SetEnabled(false);
  }
  void Frame() override {
    brightness = Menu::GetBrightness();
    // In its middle, the slider shows the picture as it was drawn.
    gamma = Menu::GetGamma() / Menu::mBrightnessMiddle;
  }

 private:
  BOOST_DESCRIBE_CLASS(GammaAndContrast, (Gamma), (), (), ())
};

// The colours of the past.
class ColorCorrectionControl : public Component {
 public:
  void ActivateColorCorrection() { Show(true); }
  void DeactivateColorCorrection() { Show(false); }

 private:
  void Show(bool shown) {
    if (Ref<ColorCurves> curves = object().Get<ColorCurves>()) curves->SetEnabled(shown);
  }

  BOOST_DESCRIBE_CLASS(ColorCorrectionControl, (Component),
                       (ActivateColorCorrection, DeactivateColorCorrection), (), ())
};

// Once the hero has passed it, no sting makes the camera roll any more.
class ResetPosionCameraRotation : public Component {
 public:
  void TriggerEnter(Collider& other) override {
    if (other.object().tag() != "Player") return;
    MainCamera::Instance()->stopRotationTriggerPassed = true;
    Destroy(object());
  }

 private:
  BOOST_DESCRIBE_CLASS(ResetPosionCameraRotation, (Component), (), (), ())
};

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

COMPONENTS(CamShake, GammaAndContrast, ColorCorrectionControl, ResetPosionCameraRotation,
           ShutoffCameraOnPause);

}  // namespace
