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

  bool DoesNotContainHorizontally(float x) const {
    return x < min->position().x || x > max->position().x;
  }
  bool DoesNotContainVertically(float y) const {
    return y < min->position().y || y > max->position().y;
  }
  bool DoesNotContain(vec2 v) const {
    return DoesNotContainHorizontally(v.x) || DoesNotContainVertically(v.y);
  }

  float GetRandomHorizontalValue() const;
  float GetRandomVerticalValue() const;
  vec2 GetRandomPosition() const;

 private:
  BOOST_DESCRIBE_CLASS(Intervall, (Component), (min, max), (), ())
};
