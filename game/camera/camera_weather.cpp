#include "engine/physics/collider.h"
#include "game/camera/camera_follow.h"

namespace {

// A place with a weather of its own: within it the camera carries other particles along.
class SetCameraParticleSystem : public Component {
 public:
  bool mValue = false;           // whether they play there
  int mParticleSystemIndex = 0;  // an entry of the camera's table

  void TriggerEnter(Collider&) override {
    if (!mHasBeenActive || !IsAsWanted()) Set(true);
  }
  void TriggerExit(Collider&) override {
    if (mHasBeenActive || IsAsWanted()) Set(false);
  }

 private:
  bool IsAsWanted() const {
    return CameraFollow::GetCameraParticelEnabled(mParticleSystemIndex) == mValue;
  }
  void Set(bool inside) {
    CameraFollow::SetCameraParticel(mParticleSystemIndex, inside ? mValue : !mValue);
    mHasBeenActive = inside;
  }

  bool mHasBeenActive = false;

  BOOST_DESCRIBE_CLASS(SetCameraParticleSystem, (Component), (mValue, mParticleSystemIndex), (), ())
};

COMPONENTS(SetCameraParticleSystem);

}  // namespace
