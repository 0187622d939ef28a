// How long objects live, as their scene decides it.
#pragma once
#include "engine/object/object.h"

// Destroys an object when it is told to, at once or so many seconds later.
class Destroy_Event : public Component {
 public:
  Ref<Object> destroyObject;
  float waitforDestroyInSeconds = 0;

  void DestroyTheObject();

 private:
  BOOST_DESCRIBE_CLASS(Destroy_Event, (Component),
                       (destroyObject, waitforDestroyInSeconds, DestroyTheObject), (), ())
};
