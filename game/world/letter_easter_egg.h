// What a hidden word has hung on a letter.
#pragma once
#include "engine/object/object.h"

class Letter;

class LetterEasterEgg : public Component {
 public:
  Ref<Letter> letterScript;

  void ResetActiveEasterEgg() {}  // the hero lifts the letter

 private:
  BOOST_DESCRIBE_CLASS(LetterEasterEgg, (Component), (), (), ())
};
