// What a hidden word has hung on a letter.
#pragma once
#include "game/words/letter.h"

class LetterEasterEgg : public Component {
 public:
  Ref<Letter> letterScript;

 private:
  BOOST_DESCRIBE_CLASS(LetterEasterEgg, (Component), (), (), ())
};
