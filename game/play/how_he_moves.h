// How the hero moves: how fast he runs, how high he jumps, how far he throws. The numbers stand in
// content/hero/how_he_moves.json, each with what it touches, and here is what follows from them.
// Whoever has to know one asks, each time, for it may be edited while he plays:
//
//   if (rise > HowHeMoves::Get().jumpHeight) ...
#pragma once
#include <boost/describe/class.hpp>

#include "engine/math.h"

struct HowHeMoves {
  static const HowHeMoves& Get();

  float runningSpeed = 0, acceleration = 0, brake = 0, bodyAndHeadSpeed = 0;
  float jumpHeight = 0, gravity = 0, steering = 0, leavesEdgeFor = 0, keepsJumpFor = 0;
  float hopHeight = 0, ropeJumpHeight = 0;
  float climbingSpeed = 0;
  vec2 jumpOutCliffHangerForce{0};
  float letterHitNormalDistance = 0;
  float pushingSpeed = 0, pushingInGasSpeed = 0, pullingSpeed = 0, walkingSpeed = 0;
  vec2 throwForce{0};

  // ---- what follows from them
  float TakeOff(float height) const;      // the speed that carries him so high
  float JumpWidth(float rise = 0) const;  // at a run, up to what is so much higher
  float ThrowWidth() const;               // from him to where the letter comes down

  static constexpr vec2 kThrowsFrom{-0.75f, 3.45f};  // where his arm has swung back to

 private:
  float Falls() const;  // units a second, every second

  BOOST_DESCRIBE_CLASS(HowHeMoves, (),
                       (runningSpeed, acceleration, brake, bodyAndHeadSpeed, jumpHeight, gravity,
                        steering, leavesEdgeFor, keepsJumpFor, hopHeight, ropeJumpHeight,
                        climbingSpeed, jumpOutCliffHangerForce, letterHitNormalDistance,
                        pushingSpeed, pushingInGasSpeed, pullingSpeed, walkingSpeed, throwForce),
                       (), ())
};
