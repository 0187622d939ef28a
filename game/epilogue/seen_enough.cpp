// Whoever has seen enough presses anything, reads what comes of it, and presses it once more.
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/foundation/switches.h"
#include "game/input/my_input.h"

namespace {

class SeenEnough : public Component {
 public:
  Ref<Object> sign;

  void Frame() override {
    bool pressed = MyInput::PlayerGoesOn() || MyInput::MenuActivationKeyDown();
    if (pressed && shown_ > 0) object().Send("RestartDuringCredits");
    shown_ = pressed ? kSign : std::max(shown_ - Time::delta(), 0.0f);
    Switch(sign, shown_ > 0);
  }

  void Check(Proof& proof) override { proof.Expect(bool(sign), "sign", "what it says then"); }

 private:
  static constexpr float kSign = 5;  // seconds

  float shown_ = 0;

  BOOST_DESCRIBE_CLASS(SeenEnough, (Component), (sign), (), ())
};

COMPONENTS(SeenEnough);

}  // namespace
