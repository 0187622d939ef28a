// A window onto content that is higher: whatever lies below it is cut off at its edges, and a
// finger drags the content up and down as far as there is more to see.
#pragma once
#include "engine/ui/rect_transform.h"

class ScrollArea : public Component {
 public:
  Ref<RectTransform> content;

  void Scroll(float by);  // upwards, in units of the canvas

 private:
  BOOST_DESCRIBE_CLASS(ScrollArea, (Component), (content), (), ())
};
