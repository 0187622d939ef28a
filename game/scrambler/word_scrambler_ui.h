// The buttons of the word scrambler's board.
#pragma once
#include "engine/object/component.h"

class WordScramblerUI : public Component {
 public:
  void CancleWorldScrambler();

 private:
  BOOST_DESCRIBE_CLASS(WordScramblerUI, (Component), (CancleWorldScrambler), (), ())
};
