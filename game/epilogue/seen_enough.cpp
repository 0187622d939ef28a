// Whoever has seen enough presses anything, reads what comes of it, and presses it once more.
// Somebody who still hammers at his keys after the fight can't have read it.
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/switches.h"
#include "game/input/my_input.h"

namespace {

class SeenEnough : public Component {
 public:
  Ref<Object> sign;

  void Press() { pressed_ = true; }  // the sign's own button
  void Frame() override {
    bool pressed = std::exchange(pressed_, false) || MyInput::PlayerGoesOn() ||
                   MyInput::MenuActivationKeyDown();
    if (pressed && shown_ > 0 && shown_ < kSign - kReads) object().Send("RestartDuringCredits");
    shown_ = pressed ? kSign : std::max(shown_ - Time::delta(), 0.0f);
    Switch(sign, shown_ > 0);
  }

  void Check(Proof& proof) override { proof.Expect(bool(sign), "sign", "what it says then"); }

 private:
  static constexpr float kSign = 5;      // seconds
  static constexpr float kReads = 0.7f;  // seconds: an earlier press doesn't count

  float shown_ = 0;
  bool pressed_ = false;

  BOOST_DESCRIBE_CLASS(SeenEnough, (Component), (sign, Press), (), ())
};

COMPONENTS(SeenEnough);

}  // namespace
