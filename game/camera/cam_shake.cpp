#include "game/camera/main_camera.h"
#include "game/play/hero.h"
#include "game/play/world.h"

namespace {

constexpr float kFelt = 2000;             // the square of the distance from which a shake is felt
constexpr float kShakeIntensity = 0.05f;  // right beside the hero, for each unit of the caller's

// Lets clips shake the camera: the more, the nearer the hero is.
class CamShake : public Component {
 public:
  void ShakeCam(float intensity) {
    if (!World::myHeroController) return;
    vec3 way = World::myHeroController->transform().position() - transform().position();
    float nearness = 1 - glm::dot(way, way) / kFelt;
    if (nearness > 0) MainCamera::ShakeCamera(nearness * intensity * kShakeIntensity);
  }

 private:
  BOOST_DESCRIBE_CLASS(CamShake, (Component), (ShakeCam), (), ())
};

COMPONENTS(CamShake);

}  // namespace
