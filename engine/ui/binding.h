// A method that scene data names, to be called when something happens:
//
//   {"target": "hud", "method": "ExitSegmentSelector", "value": true}
//
// Every component of the target that has the method is called. The loader refuses a method that
// none of them has.
#pragma once
#include <string>

#include "engine/object/object.h"

struct Binding {
  Ref<Object> target;
  std::string method;
  Value value;  // its argument, if it takes one

  // `extra` goes to a method that takes an argument where the data give none.
  void Call(const Value& extra = {}) const;
};
void Read(Binding& out, const Data& data);
