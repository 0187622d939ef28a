// A rope that hangs in a level: a chain of bodies, drawn as one stroke of the brush.
//
// Its children are its joints, numbered from the top. Each hangs on the one above by a hinge, and
// has a trigger by which heroes take hold. The first one stays where the scene has put it.
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/line_renderer.h"

class Body;
class LetterBehaviour;

class Rope : public Component {
 public:
  enum LineType { plain, slit, fearTail };  // the others hang in ways of their own
  BOOST_DESCRIBE_NESTED_ENUM(LineType, plain, slit, fearTail)

  // ---- set by the scene
  LineType lineType = plain;
  std::string ropeID;               // by which a level tells it from others
  Ref<LetterBehaviour> ropeLetter;  // the one that hangs on it, if any
  float jointDistance = 0;          // from the second joint on
  float ropeWidth = 0.1f;
  Ref<Transform> tuft;               // at its end, if it has one; it shrinks with the rope
  int curveSamplePoints = 4;         // of the stroke, for each joint
  bool doNotUseLimits = false;       // it bends as it likes
  bool searchGrandChildren = false;  // joints are the first children of its children

  // ---- for who holds on to it
  std::vector<Ref<Transform>> ropeJoints;
  vec3 ropeEndPosition{0};  // as it is drawn
  float ropeLength = 0;

  void SetRopeWidth(float width);
  void RopeWidth() { SetRopeWidth(ropeWidth); }

  Routine ShrinkRope();  // nobody can hold on to it any more, and it thins away
  void SpikesDeath();    // it falls

  // ---- for who tunes it
  bool configureRope = false;            // its joints are seen, and hang as the scene says by now
  void ConfigureRope();                  // takes that over
  void ConfigureRigidBodysSeparately();  // the lower a joint hangs, the lighter it is

  void Start() override;
  void Frame() override;

 private:
  bool IsComplete() const;
  float DistanceDivider() const;
  void ChangeJointsDistance();
  void ChangeRopeRigidBodys();
  void DefineAngleLimits();
  void ActivateJointSprites(bool condition);
  void DrawCurve();
  void ComeToRest(const Body& end);

  Ref<LineRenderer> line_;
  bool drawn_ = false;  // as it hangs now
  double moved_at_ = 0;

  BOOST_DESCRIBE_CLASS(Rope, (Component),
                       (lineType, ropeID, ropeLetter, jointDistance, ropeWidth, tuft,
                        curveSamplePoints, doNotUseLimits, searchGrandChildren, configureRope,
                        ConfigureRope, ConfigureRigidBodysSeparately),
                       (), ())
};
