#include <algorithm>
#include <cmath>

#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"

namespace {

constexpr float kFalls = 46, kRises = 3;  // units a second, squared; units a second
constexpr float kBounces = 0.35f;         // of its speed
constexpr float kTrembles = 0.025f, kTremblesEach = 0.09f;  // units, seconds

// A weight that a word holds wants to come down. It sinks until only a hand's breadth of air is
// left above whoever passes below, and trembles there.
class HeldWeight : public Component {
 public:
  Ref<Transform> weight;  // its lower edge; it hangs below this
  Ref<Object> heldBy;     // is active for as long as it is held
  float air = 2.95f;      // above the ground

  void Step() override {
    bool held = heldBy->active();
    if (!held && sunk_ == 0) return;
    float lowest = held ? std::min(0.0f, air - weight->local_position().y) : 0;
    if (held && sunk_ > lowest) {
      speed_ += kFalls * Time::kStep;
      sunk_ -= speed_ * Time::kStep;
      if (sunk_ <= lowest) sunk_ = lowest, speed_ *= -kBounces;
    } else {
      speed_ = 0;
      sunk_ = MoveTowards(sunk_, lowest, kRises * Time::kStep);
    }
    float trembles =
        held ? kTrembles * std::sin(Time::now() * 2 * static_cast<float>(M_PI) / kTremblesEach) : 0;
    transform().SetLocalPosition(vec2(0, sunk_ + trembles));
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(weight), "weight", "what hangs below it");
    proof.Expect(bool(heldBy), "heldBy", "what is active while it is held");
  }

 private:
  float sunk_ = 0, speed_ = 0;

  BOOST_DESCRIBE_CLASS(HeldWeight, (Component), (weight, heldBy, air), (), ())
};

COMPONENTS(HeldWeight);

}  // namespace
