// What keeps him from moving, and who does. Nobody lets go of what another one holds: a scene that
// begins while he vaults still has him when the vault is over.
//
//   hero->blockMovent = true;                 a scene holds him; scenes and clips share one hand
//   blockMovent.By(Hold::Travel, true);       so does his way over the wall
//   if (hero->blockMovent) ...                anybody does
#pragma once

class Hold {
 public:
  enum Holder : unsigned { Scene = 1, Travel = 2, Leap = 4, Lift = 8, Lever = 16 };

  operator bool() const { return holders_ != 0; }
  bool operator=(bool holds) {  // gives back what was said, so that holds can be said in a row
    ++said_;
    By(Scene, holds);
    return holds;
  }
  // Grows with whatever a scene says, so one can tell whether another one has spoken since.
  unsigned said() const { return said_; }
  void By(Holder who, bool holds) { holders_ = holds ? holders_ | who : holders_ & ~who; }

 private:
  unsigned holders_ = 0, said_ = 0;
};
