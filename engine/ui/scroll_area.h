// A window onto content that is larger: whatever lies below it is cut off at its edges, and a
// finger drags the content as far as there is more to see.
#pragma once
#include "engine/ui/rect_transform.h"

class ScrollArea : public Component {
 public:
  Ref<RectTransform> content;
  bool horizontal = false, vertical = true;

  void Scroll(vec2 by);  // in units of the canvas

 private:
  BOOST_DESCRIBE_CLASS(ScrollArea, (Component), (content, horizontal, vertical), (), ())
};
