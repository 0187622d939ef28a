// What holds a letter together: links from the letter object to its two halves, and a record of how
// its body falls.
#pragma once
#include "engine/physics/body.h"

class LetterChilds : public Component {
 public:
  Ref<Transform> masterLetter;   // the body, with its LetterBehaviour
  Ref<Transform> triggerLetter;  // with its Letter

  void Check(Proof& proof) override;
  void Destroyed() override;  // a body that rides on something goes, too

 private:
  BOOST_DESCRIBE_CLASS(LetterChilds, (Component), (masterLetter, triggerLetter), (), ())
};

// What a letter's body gets back after a throw, a swim or a slide on ice.
class OriginalValues : public Component {
 public:
  bool aplyRigidBodyValues = false;  // it falls like all letters, whatever its template says

  float letterMass = 0, letterLinearDrag = 0, letterGravityScale = 0, letterAngularDrag = 0;
  bool fixedAngle = false;

  void ApplyRigidBodyValues();  // and records them

  void Start() override { ApplyRigidBodyValues(); }

 private:
  BOOST_DESCRIBE_CLASS(OriginalValues, (Component), (aplyRigidBodyValues), (), ())
};

void GiveLetterValues(Body& body);  // those of all letters
