// The first use of the board where no HUD explains it: a sentence about the letters, and one about
// accepting, each until the player presses the key that writes. Who moves a letter needs no more.
#pragma once
#include <vector>

#include "engine/object/object.h"

class FirstUse : public Component {
 public:
  std::vector<Ref<Object>> sentences;

  bool showingScrambleTutorial() const { return shown_ >= 0; }
  void Begin();   // the board opens
  bool GoOn();    // he has read one; false: there was none
  void EndAll();  // he needs no others

  void Create() override { Show(-1); }

 private:
  void Show(int sentence);

  int shown_ = -1;  // -1: none

  BOOST_DESCRIBE_CLASS(FirstUse, (Component), (sentences), (), ())
};
