// On his pupil: it follows whatever comes home, and then reads it from left to right.
#pragma once
#include "engine/object/object.h"

class Reads : public Component {
 public:
  static constexpr int kLateOrder = 20;  // after his clip

  void Look(const Transform& words, float width);

  void Late() override;

 private:
  Ref<const Transform> words_;
  float width_ = 0;   // of the line
  float looked_ = 0;  // seconds

  BOOST_DESCRIBE_CLASS(Reads, (Component), (), (), ())
};
