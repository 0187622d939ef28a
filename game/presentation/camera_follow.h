// Moves the camera after the hero, or wherever a cinematic wants it.
#pragma once
#include "engine/object/transform.h"

class CameraFollow : public Component {
 public:
  static inline Ref<Transform> hero;           // what it follows
  static inline bool cinematicCamera = false;  // a cinematic drives it

 private:
  BOOST_DESCRIBE_CLASS(CameraFollow, (Component), (), (), ())
};
