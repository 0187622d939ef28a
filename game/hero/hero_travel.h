// How the hero leaves the ground without a jump. One glide, `lerpIndex`, serves all of these.
#pragma once
#include <vector>

#include "game/hero/hero_controller.h"

class LetterBehaviour;
class Rope;
struct BodyRay;

struct HeroController::Ledge {
  HeroController& hero;

  // ---- glides in a second, as long as their clips
  static constexpr float jumpOverSpeed = 2;
  static constexpr float startCliffHangerLerpSpeed = 10;
  static constexpr float climbOverSpeed = 2;
  static constexpr float climbDownSpeed = 2;

  static constexpr float verticalAxeMinInput = 0.9f;  // of a push: up, he climbs
  static constexpr float hangDownInput = -0.9f;       // and down
  bool jumpOverHit = false;                           // something to climb is before him
  std::string jumpOverTag;                            // what it is
  vec2 startLerpPosition{0}, jumpOverLepPosition{0};
  bool lettingGoCliff = false;         // no new grab yet
  bool climbs = false;                 // was asked to, with the jump button, too
  float leansOn = 0;                   // seconds for which he has been pushed towards the wall
  bool jumpingOutClifHanger = false;   // he has jumped away
  bool cliffHangerBlocked = false;     // for a moment after climbing over
  float cliffHangerBlockWaitTime = 0;  // the rest of that moment
  bool forceLetGoOffCliff = false;     // no edge holds him
  bool onEdge = false;                 // he stands on top of one, and can climb down
  bool climbsDownStill = false;        // with the same push, which doesn't let go yet
  bool grippingAllowed = true;

  void CheckJumpOverHit(const BodyRay& ray);  // each physics step
  static bool IsCovered(const Collider& edge);
  void StartLedge();       // each frame in which he is free: vaults or grabs what is before him
  void TravelLedge();      // each frame: the vault, the hang or the climb that runs
  bool Glides() const;     // that has begun: from then on nothing cuts it short
  bool IsOnLedge() const;  // or on his way there or off it
  bool IsHeld() const;
  bool Glide(vec2 from, vec2 to, float speed);
  void GetJumpOverLerppositions(float direction);
  void JumpOver();
  void StartCliffHanger();
  vec2 EdgeMark(int child) const;
  void Hang();
  void HangingInputs();
  bool LeansOn();
  void ClimbOverCliff();
  void JumpOutOffCliff(vec2 force);
  void LetGoOfCliif();
  void Left();
  void Vaulted();
  bool StandsOnEdge();
  void ClimbDown();
};

struct HeroController::Ladder {
  HeroController& hero;

  static constexpr float steeringOffLadder = 30;           // units a second, every second
  static constexpr int verticalPushOutLadderConstant = 6;  // units a second, up
  vec2 pushOutLadderForce{0};                              // his velocity while he leaves one
  bool ladderTopReached = false;                           // he is in its box
  bool isUp = false;                                       // he can climb no higher
  vec3 ladderPosition{0};                                  // the x of its middle, the y of its top
  int laddergrippSide = 0;
  float pushesAside = 0;  // seconds, up to the frame before
  float climbsOn = 0;     // seconds, at the top
  int ladderRegions = 0;  // that some part of him is in
  Ref<Collider> passed;   // he runs past it, and may still take hold

  void GrabLadder(Collider& ladder);  // he has touched one
  bool TakesOneBeside();              // he stands there, and pushes up
  bool FliesBy() const;
  bool RunsPast() const;
  void LeaveLadder(Collider& ladder);  // a part of him has left one
  void Left();
  float VerticalMovement();  // each frame
  void CarryWhatLiesOnTop(float speed) const;
  void ClimbHorizontalBehaviour();  // each frame on a ladder
  float WayToEnd() const;
  static constexpr float kNearEnd = 1.2f;  // units: who sees the last rung?
  float LedgeBeside(float side, float below, float above = kNearEnd) const;
  bool WallsExist(int direction) const;
  float HopOffTo(int side) const;
  bool ExitLadderTo(int side);
};

struct HeroController::Swing {
  HeroController& hero;

  static constexpr float gripRopeForceMultiplyer = 10;  // of his speed, with which he pushes it
  static constexpr float ropeSlideSpeed = 1.2f;         // ways to its end in a second
  static constexpr float forceAtRope = 13;              // when he leans with it,
  static constexpr float maxAngleForForce = 40;         // up to so many degrees
  // ---- to the side, when he leaps off
  static constexpr float minJumpOutOfRopeForce = 150;
  static constexpr float ropeFixedVelocityMultiplicator = 150;  // and for each unit that it swings
  Ref<Rope> ropeScript;
  Ref<Transform> ropeGripJointTransform, jointBelow;
  std::vector<Ref<Transform>> allRopeJoints;  // kept until he lands: he doesn't grab it twice
  Ref<Body> jointBelowRigidBody;
  float ropeVelocity = 0, ropeLength = 0;
  int pushedTo = 0;                            // which side, just now
  bool leftwards = false, rightwards = false;  // he has pushed, and hasn't swung there since
  bool jumpingOutOfRope = false;
  Ref<Collider> passing;  // he lets it swing past, and may still jump to it

  void TouchRope(Collider& joint);
  bool LetsPass() const;
  bool Pushes(float input);
  float Leans(float speed);
  void ApplyForceAtRope();      // each physics step
  void RepositionheroAtRope();  // late in each frame
  vec2 JumpOffRopeForce() const;
  void Left();
  void ForgetRope();  // each frame on the ground: he may grab the same one again
  void LoosenRopeLetterAndKillInputs();
};

struct HeroController::Leap {
  HeroController& hero;

  List<Ref<Transform>> lOFLetterTransforms;  // the letters that he leaps over
  int lOFLetterIndex = 0;                    // the one to land on next, or stood on
  bool heroIsOnLofLetter = false;
  bool leaps = false;   // as soon as the letter is where he can leap from
  bool pushed = false;  // on, in the frame before
  float rests = 0;      // seconds, on this letter

  void LeapOfFaith();  // each frame of the crossing
  void LandOnLetter(LetterBehaviour& letter);
  void LookBack();
  void JumpToNextLetter();
  void StartLeapOfFaithMusic();
};
