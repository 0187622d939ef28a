// Lets a button's picture swell for a moment when it is pressed: that of the element "ButtonImage"
// beside this one.
#pragma once
#include "engine/ui/image.h"

class OnTapButtonScaler : public Component {
 public:
  float scaleMultiplier = 1.1f;

  void StartScale();  // not while the picture is faded

  void Create() override;
  void Frame() override;

 private:
  Ref<Image> picture_;
  float rest_ = 1;
  bool moving_ = false, returning_ = false;

  BOOST_DESCRIBE_CLASS(OnTapButtonScaler, (Component), (scaleMultiplier, StartScale), (), ())
};
