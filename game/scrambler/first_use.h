// The first use of the board where no HUD explains it: a sentence about the letters, until he has
// moved one, and then one about accepting.
#pragma once
#include <vector>

#include "engine/object/object.h"

class FirstUse : public Component {
 public:
  std::vector<Ref<Object>> sentences;

  bool showingScrambleTutorial() const { return shown_ >= 0; }
  bool waits_for_letter() const { return shown_ == 0; }
  void Begin();  // the board opens
  void GoOn();   // he has moved a letter: now he knows what it is for
  void End() { Show(-1); }

  void Create() override { Show(-1); }

 private:
  void Show(int sentence);

  int shown_ = -1;  // -1: none

  BOOST_DESCRIBE_CLASS(FirstUse, (Component), (sentences), (), ())
};
