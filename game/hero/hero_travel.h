// How the hero leaves the ground without a jump: shared by hero_ledge, hero_ladder, hero_rope and
// hero_leap .cpp. One glide, `lerpIndex`, serves them all: whoever ends one leaves it at 0.
#pragma once
#include <vector>

#include "game/hero/hero_controller.h"

struct HeroController::Travel {
  // ---- ledges
  static constexpr float jumpOverSpeed = 2, startCliffHangerLerpSpeed = 10;  // shares a second
  static constexpr float climbOverSpeed = 2, climbDownSpeed = 2;
  static constexpr float verticalAxeMinInput = 0.9f, hangDownInput = -0.9f;
  static constexpr vec2 jumpOutCliffHangerForce{20, 12};
  bool jumpOverHit = false;  // something to climb is before him
  std::string jumpOverTag;   // what it is
  vec2 startLerpPosition{0}, jumpOverLepPosition{0};
  bool lettingGoCliff = false;         // no new grab yet
  bool climbs = false;                 // was asked to, with the jump button, too
  bool jumpingOutClifHanger = false;   // he has jumped away
  bool cliffHangerBlocked = false;     // for a moment after climbing over
  float cliffHangerBlockWaitTime = 0;  // the rest of that moment
  bool forceLetGoOffCliff = false;     // no edge holds him
  bool onEdge = false;                 // he stands on top of one, and can climb down
  bool climbsDownStill = false;        // with the same push, which doesn't let go yet
  bool grippingAllowed = true;

  // ---- ladders
  static constexpr float climbingSpeed = 3.7f;
  static constexpr int verticalPushOutLadderConstant = 6;
  vec2 pushOutLadderForce{0};     // his velocity while he leaves one
  bool ladderTopReached = false;  // he is in its box
  bool isUp = false;              // he can climb no higher
  vec3 ladderPosition{0};         // the x of its middle, the y of its top
  int laddergrippSide = 0;
  float pushesAside = 0;  // seconds, up to the frame before

  // ---- ropes
  static constexpr float gripRopeForceMultiplyer = 10, ropeSlideSpeed = 1.2f, forceAtRope = 10;
  static constexpr float maxAngleForForce = 40;
  static constexpr vec2 minJumpOutOfRopeForce{150, 1200}, ropeFixedVelocityMultiplicator{150, 75};
  Ref<Rope> ropeScript;
  Ref<Transform> ropeGripJointTransform, jointBelow;
  std::vector<Ref<Transform>> allRopeJoints;  // kept until he lands: he doesn't grab it twice
  Ref<Body> jointBelowRigidBody;
  float ropeVelocity = 0, ropeLength = 0;
  bool jumpingOutOfRope = false;

  // ---- the leap of faith
  int lOFLetterIndex = 0;  // the letter to land on next, or stood on
  bool heroIsOnLofLetter = false;
  bool leaps = false;   // as soon as the letter is where he can leap from
  bool pushes = false;  // on, since the frame before
};
