// The picture with which a place begins cuts no word that lies before him: it shows the whole of
// it, or nothing. It stands there until he has gone a few steps.
#pragma once
#include <optional>
#include <vector>

#include "engine/physics/physics.h"

class FirstPicture {
 public:
  void Arrive() { began_ = {}, over_ = false; }  // where he appears next
  // Where its middle lies, for who follows somebody at `place` and sees so far to each side.
  float Middle(float place, bool is_he, float reach);

 private:
  float Aside(vec2 feet, float edge);

  std::optional<vec2> began_;
  bool over_ = false;
  std::vector<RayHit> before_him_;
};
