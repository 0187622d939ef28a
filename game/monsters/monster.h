// What a word turns into when it comes alive. A Lie can swallow it, and spits out the opposite of
// its word.
#pragma once
#include "engine/object/object.h"

class Body;
class Hero;

class Monster : public Component {
 public:
  virtual const char* word() const = 0;
  virtual float lightness() const { return 1; }  // how fast it is drawn into a mouth

  virtual bool IsKillingHero() const { return false; }  // nobody swallows it then
  bool inkularityStarted = false;                       // it is being swallowed

  // It sees the mouth, and can't help it. The Lie, which runs this, is before it (0) or behind it
  // (1).
  virtual Routine GoToInkularity(float waitTime, float side) = 0;

 protected:
  // The only way in which a monster kills the hero. He dies by himself from here on, so another
  // life follows whatever becomes of the monster. False: he can't die, or has done so already.
  static bool Kill(Hero& hero, const char* death, float seconds = 5);

  static void Freeze(Body& body);  // it stands there as if it were a part of the ground

 private:
  BOOST_DESCRIBE_CLASS(Monster, (Component), (), (), ())
};
