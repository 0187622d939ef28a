// Shows developers how fast the game runs: a pointer that wanders along its background from no
// frames at all to as many as there should be, and their number.
#pragma once
#include "engine/object/object.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"

class FPSCountVisualization : public Component {
 public:
  Ref<RectTransform> pointer;
  Ref<Image> background;
  Ref<Text> number;
  float maxFPS = 60;

  void Frame() override;

 private:
  float frame_ = 0;    // seconds, smoothed
  float written_ = 0;  // when the number was

  BOOST_DESCRIBE_CLASS(FPSCountVisualization, (Component), (pointer, background, number, maxFPS),
                       (), ())
};
