// A word that is spat out: its letters are thrown into the air, grow on their way, and come down
// side by side. Grown up, they are letters like all others.
#pragma once
#include <string>
#include <vector>

#include "engine/math.h"
#include "engine/object/ref.h"

class LetterBehaviour;

class ThrownWord {
 public:
  struct Thrown {
    Ref<LetterBehaviour> letter;
    float force = 0, x = 0;  // it comes down there
    bool down = false;       // as low as that
  };

  // Makes its letters, and pushes them upwards for some seconds. Nothing stops them before they
  // have come down to a height. Those without a template are left out. They go with the hero's
  // life.
  void Throw(const std::string& word, vec3 mouth, float push, float down_to);
  const std::vector<Thrown>& letters() const { return letters_; }  // from left to right
  void LayToTheRight(float first);                                 // where the first one comes down
  void LayToTheLeft(float last);
  void Move(float aside);  // all of it

  void Grow();        // for the physics step of who threw it
  void GrowAtOnce();  // nobody will be there to wait for it
  bool growing() const { return !letters_.empty(); }

 private:
  std::vector<Thrown> letters_;
  float down_to_ = 0, push_ = 0, time_ = 0;
};
