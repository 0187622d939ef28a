// A place of a level that gives the camera other bounds or another pace, until another place does.
// Leaving arms it again. All bounds are seen from its segment.
#pragma once
#include "engine/object/object.h"

class CameraBounds : public Component {
 public:
  bool changeCameraBounds = false;
  vec2 camMinMaxY{0};
  bool changeRespawnMinMax = false;  // they hold after a death as well

  bool changeCameraFollowSpeed = false;
  vec2 cameraFollowSpeed{0};
  float lerpUpSpeed = 0, lerpDownSpeed = 0;

  bool changeHorizontalBounds = false;
  vec2 horizontalMinMaxBounds{0};  // these do so anyway

  void Start() override;
  void TriggerEnter(Collider&) override;
  void TriggerExit(Collider&) override { triggerActive = true; }
  void Check(Proof& proof) override;

 private:
  bool triggerActive = false;

  BOOST_DESCRIBE_CLASS(CameraBounds, (Component),
                       (changeCameraBounds, camMinMaxY, changeRespawnMinMax,
                        changeCameraFollowSpeed, cameraFollowSpeed, lerpUpSpeed, lerpDownSpeed,
                        changeHorizontalBounds, horizontalMinMaxBounds),
                       (), ())
};
