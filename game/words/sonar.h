// The sign over a word: the mark of an allowed word, a golden light or a white bubble. It follows
// its word, which every check of the words may give another number.
#pragma once
#include "engine/animation/animator.h"
#include "engine/object/object.h"

class Sonar : public Component {
 public:
  int hWcI = -1;               // the number of the word that it follows; -1: none
  Ref<Animator> animator;      // "to_far": the word doesn't work there; "no_wc": it is gone
  bool thisisWcSonar = false;  // a mark, not a light; a golden light over the same word ends it

  void PassHWcI(int myHWcI) { hWcI = myHWcI; }
  void ResetHWcI() { hWcI = -1; }
  void ShowReach(bool near);  // whether its word stands near enough to work
  void DestroySonar();        // for the end of its animation

  void Create() override;
  void Frame() override;

 private:
  BOOST_DESCRIBE_CLASS(Sonar, (Component), (DestroySonar), (), ())
};
