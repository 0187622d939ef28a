// What a hidden word has hung on a letter.
#pragma once
#include "game/words/letter.h"

class LetterEasterEgg : public Component {
 public:
  Ref<Letter> letterScript;

  void ResetActiveEasterEgg() {}  // the hero lifts the letter

 private:
  BOOST_DESCRIBE_CLASS(LetterEasterEgg, (Component), (), (), ())
};
