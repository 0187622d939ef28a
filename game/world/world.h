// The master of a chapter's scene.
#pragma once
#include "engine/object/object.h"

class World : public Component {
 public:
  static inline Ref<Object> hero;  // none between a death and the next life

 private:
  BOOST_DESCRIBE_CLASS(World, (Component), (), (), ())
};
