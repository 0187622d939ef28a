// A press that stamps letters out of its lower door.
#pragma once
#include "engine/object/object.h"

class LetterChilds;

class PressMachine : public Component {
 public:
  Ref<LetterChilds> letter;  // that it has stamped last
  bool theLetterIsOutOfPress = false;
  void ChangeLettersLayerOrder();  // it lay behind the machine's front

 private:
  BOOST_DESCRIBE_CLASS(PressMachine, (Component), (letter), (), ())
};
