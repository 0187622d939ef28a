// A pose as drawing needs it: where it is, and what one unit to the right and one up become.
#pragma once
#include "engine/object/transform.h"

struct Axes {
  vec3 origin{0};
  vec2 x{1, 0}, y{0, 1};

  Axes() = default;
  explicit Axes(const Pose& pose) : origin(pose.position) {
    if (pose.tilted) {
      x = vec2(pose.rotation * vec3(pose.scale.x, 0, 0));
      y = vec2(pose.rotation * vec3(0, pose.scale.y, 0));
    } else {
      vec2 right = Rotate({1, 0}, pose.angle);
      x = right * pose.scale.x;
      y = vec2(-right.y, right.x) * pose.scale.y;
    }
  }
  vec2 Turn(vec2 local) const { return x * local.x + y * local.y; }
  vec3 At(vec2 local) const { return {vec2(origin) + Turn(local), origin.z}; }
  Bounds Around(const Bounds& local) const {
    Bounds all = Bounds::Empty();
    for (float x : {local.min.x, local.max.x})
      for (float y : {local.min.y, local.max.y}) all.Include(At({x, y}));
    return all;
  }
};
