// Small things that levels do with letters.
#pragma once
#include <vector>

#include "engine/physics/collider.h"

class LetterBehaviour;

// Lets a letter fall that was held up to now, when something comes into its trigger.
class LetterActivation : public Component {
 public:
  Ref<Transform> myLetter;  // the letter object

  void TriggerEnter(Collider& other) override;

 private:
  BOOST_DESCRIBE_CLASS(LetterActivation, (Component), (myLetter), (), ())
};

// Sends a letter along a path, faster and faster downhill. It rests where that ends, such as on a
// teleporter, and is ground for the hero as soon as he is out of its way.
class LetterCurveLerp : public Component {
 public:
  bool lerpThroughCurve = false;  // it is on its way

  void SetCurvePositions(std::vector<vec2> positions) { curve_ = std::move(positions); }

  void Start() override;
  void Frame() override;

 private:
  void FollowCurve();
  void BecomeGround();

  Ref<LetterBehaviour> letter_;
  std::vector<vec2> curve_;
  int from_ = 0;     // the point that it has left
  float share_ = 0;  // of the way to the next one
  float speed_ = 0;  // units a second
  float last_height_ = 0;

  BOOST_DESCRIBE_CLASS(LetterCurveLerp, (Component), (lerpThroughCurve), (), ())
};

// Hides the segment's letter "f" below another object.
class SplitLetterFParenting : public Component {
 public:
  Ref<Transform> tempParent;

  void ParentLetterF();  // for a clip

 private:
  BOOST_DESCRIBE_CLASS(SplitLetterFParenting, (Component), (tempParent, ParentLetterF), (), ())
};

// Letters that come into its trigger keep their x from then on, and have one plain box.
class ConstrainLetterAxes : public Component {
 public:
  void TriggerEnter(Collider& other) override;

 private:
  BOOST_DESCRIBE_CLASS(ConstrainLetterAxes, (Component), (), (), ())
};

// Beside the Letter of a "kinematik_rope_letter", which hangs still until the hero pushes it. Only
// then can anybody take hold of its rope.
class LetterRopeConnection : public Component {
 public:
  std::vector<Ref<Collider>> ropeTriggers;

  void ActivateRopeTriggers(bool condition);

  void Create() override { ActivateRopeTriggers(false); }

 private:
  BOOST_DESCRIBE_CLASS(LetterRopeConnection, (Component), (ropeTriggers, ActivateRopeTriggers), (),
                       ())
};

// Letters that fall on this thing pass through it.
class HangingLetter : public Component {
 public:
  void Start() override { collider_ = object().Get<Collider>(); }
  void ContactBegin(const Contact& contact) override;

 private:
  Routine LetThrough();

  Ref<Collider> collider_;

  BOOST_DESCRIBE_CLASS(HangingLetter, (Component), (), (), ())
};
