#include "engine/animation/animator.h"
#include "engine/animation/controller.h"
#include "engine/log.h"
#include "engine/physics/collider.h"
#include "engine/resources/proof.h"
#include "game/camera/camera_follow.h"
#include "game/play/menu.h"

namespace {

// Whoever comes in finds another light, which falls on him too, and another weather.
class Mood : public Component {
 public:
  int segment = 0;  // whose weather the camera carries along
  Ref<Animator> air;

  void TriggerEnter(Collider& other) override {
    Menu::segmentNumber = segment;
    CameraFollow::CheckCameraParticels();
    air->SetInt("mood", segment);
    if (Ref<Animator> guest = other.object().Get<Animator>()) guest->SetInt("mood", segment);
  }

  void Check(Proof& proof) override {
    if (proof.Expect(air && air->controller, "air", "an animator with the moods"))
      proof.Expect(air->controller->LeadsSomewhere("mood", segment), "segment",
                   Log::Join("one of the moods of animations/", air->controller->path(), ", found ",
                             segment));
  }

 private:
  BOOST_DESCRIBE_CLASS(Mood, (Component), (segment, air), (), ())
};

COMPONENTS(Mood);

}  // namespace
