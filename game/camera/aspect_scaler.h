// The shape that the screen had when play began, for scenes that ask after the first one and not
// after the one that a window was drawn to since. There is one; others make way for it.
#pragma once
#include "engine/object/component.h"

class AspectScaler : public Component {
 public:
  static Ref<AspectScaler> Instance() { return _instance; }

  float aspectRatio() const { return ratio_; }
  bool isTabletAspect() const;

  void Create() override;
  void Start() override;

 private:
  static inline Ref<AspectScaler> _instance;

  float ratio_ = 0;

  BOOST_DESCRIBE_CLASS(AspectScaler, (Component), (), (), ())
};
