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

  void Call(int finger = 0) const;  // whose number goes to a method that takes one

  BOOST_DESCRIBE_CLASS(Binding, (), (target, method, value), (), ())
};
void Read(Binding& out, const Data& data);
