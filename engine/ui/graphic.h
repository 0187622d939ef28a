// What an element of a canvas shows.
#pragma once
#include "engine/math.h"
#include "engine/object/component.h"

class Graphic : public Component {
 public:
  Color color;
  bool touchTarget = false;  // takes presses; without it they reach what lies below

  virtual void Draw(const Rect& rect) = 0;  // in the element's own units, about its pivot

  void Create() override;  // the element gets a rectangle when it has none

 private:
  BOOST_DESCRIBE_CLASS(Graphic, (Component), (color, touchTarget), (), ())
};
