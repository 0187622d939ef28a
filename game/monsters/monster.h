// What a word turns into when it comes alive. A Lie can swallow it, and spits out the opposite of
// its word.
#pragma once
#include "engine/object/object.h"

class Monster : public Component {
 public:
  virtual const char* word() const = 0;
  virtual float lightness() const { return 1; }  // how fast it is drawn into a mouth

  virtual float looks() const { return -transform().local_scale().x; }  // to the right: above 0

  virtual bool IsKillingHero() const { return false; }  // nobody swallows it then
  bool inkularityStarted = false;                       // it is being swallowed

  // It sees the mouth, and can't help it. The Lie, which runs this, is before it (0) or behind (1).
  virtual Routine GoToInkularity(float waitTime, float side) = 0;

 private:
  BOOST_DESCRIBE_CLASS(Monster, (Component), (), (), ())
};
