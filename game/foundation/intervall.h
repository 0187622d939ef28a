// A region of a level, spanned by two marks that may move. What lies on its edge is neither inside
// nor outside.
#pragma once
#include "engine/object/object.h"

class Intervall : public Component {
 public:
  Ref<Transform> min, max;

  bool ContainsHorizontally(float x) const {
    return min->position().x < x && x < max->position().x;
  }
  bool ContainsVertically(float y) const { return min->position().y < y && y < max->position().y; }
  bool Contains(vec2 v) const { return ContainsHorizontally(v.x) && ContainsVertically(v.y); }
  bool DoesNotContain(vec2 v) const;
  vec2 GetRandomPosition() const;

 private:
  BOOST_DESCRIBE_CLASS(Intervall, (Component), (min, max), (), ())
};
