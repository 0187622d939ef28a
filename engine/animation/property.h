// One number that clips can move: a part of an object's pose, a switch, or a component's field.
// Texts, sprites and other things that aren't numbers are numbered in the order of their keys.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/object/component.h"

struct Property {
  enum class Kind : char { Position, Angle, Scale, Active, Enabled, Float, Int, Bool, Thing };

  std::string path;            // of the object, seen from the animator's; empty: that one itself
  const Type* type = nullptr;  // of the component; none for the object's own
  const Field* field = nullptr;
  Kind kind = Kind::Float;
  int part = 0;                               // of a vector or colour
  std::vector<std::shared_ptr<void>> things;  // what the keys hold, when that is no number
  std::string place;                          // in the file, for reports

  // The component that has it, the transform for the object's own; none when it isn't there.
  Component* Owner(Object& animated) const;

  float Get(Component& owner) const;
  void Set(Component& owner, float value) const;
  float Mix(float from, float to, float weight) const;

  bool operator==(const Property& o) const {
    return path == o.path && type == o.type && field == o.field && kind == o.kind && part == o.part;
  }
};
