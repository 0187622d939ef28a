// A dispenser at which the hero orders letters.
#pragma once
#include "engine/object/list.h"
#include "engine/object/object.h"

class LetterBehaviour;

class UseMachine : public Component {
 public:
  void StopMachine(bool condition) { SetEnabled(!condition); }

  List<Ref<LetterBehaviour>> instantiatedLetterBehaviourScripts;  // the letters that still exist

 private:
  BOOST_DESCRIBE_CLASS(UseMachine, (Component), (), (), ())
};
