// The prologue's opening. A text stands on an empty page; when it fades, its last full stop falls
// and becomes the ground. On the hill that was written so, a machine shreds a line of writing, and
// of the letters that fall out an O rolls away: him. Its clip tells when, see
// content/animations/prologue/opening.json.
#pragma once
#include "engine/object/component.h"

class Earth;

// The full stop at the end of the text.
class FullStop : public Component {
 public:
  void Appear();
  void Fall();
  void BecomeGround();  // at once

  void Start() override;
  void Frame() override;

 private:
  void Land();
  void WriteGround(float way);  // so far to both sides of where it fell

  std::vector<Ref<Earth>> ground_;
  bool falls_ = false, lies_ = false;
  float height_ = 0, speed_ = 0;  // of the ground below it; of its fall, then of the line
  float way_ = 0;

  BOOST_DESCRIBE_CLASS(FullStop, (Component), (), (), ())
};
