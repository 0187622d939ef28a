// The place of an element on a canvas: a rectangle that holds on to the one above it.
//
// `anchor` is the point of that one which it holds on to, (0, 0) the lower left and (1, 1) the
// upper right corner; `position` is the way from there to the element's own `pivot`. With `stretch`
// it grows along: (1, 0) adds the whole width above to `size`, and the anchor is then the lower
// left corner of the part that it spans.
//
//   "RectTransform": {"anchor": [1, 0], "position": [-90, 80], "size": [96, 96]}     lower right
//   "RectTransform": {"anchor": [0, 0], "stretch": [1, 1], "size": [-40, -40]}       20 inside
//
// A change acts at once, on all that hangs below as well. Whoever moves the Transform instead moves
// the element just as well. What is made apart from a canvas joins it with Keep::LocalPose, or it
// would keep the place and size that it had in the world.
#pragma once
#include "engine/math.h"
#include "engine/object/component.h"

class RectTransform : public Component {
 public:
  // Written by scenes and clips; code uses the setters.
  vec2 anchor{0.5f}, stretch{0}, pivot{0.5f};
  vec2 position{0};
  vec2 size{100};

  void SetAnchor(vec2 anchor, vec2 stretch = vec2(0));
  void SetPivot(vec2 pivot);
  void SetPosition(vec2 position);
  void SetSize(vec2 size);  // what it measures in the end, stretched or not

  Rect rect() const;       // in its own units, about its pivot
  Rect on_canvas() const;  // in units of the nearest canvas, from that one's lower left corner
  // A point of the screen, in pixels from the lower left, in this element's own units.
  vec2 FromScreen(vec2 pixel) const;

  void Create() override;
  void Moved() override;
  void Rearranged() override;
  void Changed() override;

 private:
  bool Accepts(const char* what, vec2 value) const;
  const RectTransform* Above() const;
  vec2 AnchorPoint() const;
  void Fit();

  vec2 full_size_{0};
  vec2 placed_{0};  // what was last written to the transform
  bool fitted_ = false;

  BOOST_DESCRIBE_CLASS(RectTransform, (Component), (anchor, stretch, pivot, position, size), (), ())
};
