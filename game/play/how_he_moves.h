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

  // Where the file is broken from the start he creeps, and nobody divides by 0.
  float runningSpeed = 1, acceleration = 1, brake = 1, bodyAndHeadSpeed = 1;
  float jumpHeight = 1, gravity = 1, steering = 1, leavesEdgeFor = 1, keepsJumpFor = 1;
  float hopHeight = 1, ropeJumpHeight = 1;
  float climbingSpeed = 1;
  vec2 jumpOutCliffHangerForce{1};
  float letterHitNormalDistance = 1;
  float pushingSpeed = 1, pushingInGasSpeed = 1, pullingSpeed = 1, walkingSpeed = 1;
  vec2 throwForce{1};

  // ---- what follows from them
  float TakeOff(float height) const;      // the speed that carries him so high
  float JumpWidth(float rise = 0) const;  // at a run, up to what is so much higher
  float FallWidth(float drop) const;      // over an edge, at a run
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
