#include <cmath>

#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"

namespace {

constexpr float kFalls = 46;            // units a second, each second
constexpr float kRises = 3;             // units a second
constexpr float kBounces = 0.35f;       // of its speed
constexpr float kTrembles = 0.025f;     // units
constexpr float kTremblesEach = 0.09f;  // seconds

// A weight that a word holds ("machines/hammer") wants to come down. It sinks until only a hand's
// breadth of air is left above whoever passes below, and trembles there. Caught on its way up, it
// still gets that far.
class HeldWeight : public Component {
 public:
  Ref<Transform> weight;  // its lower edge; it hangs below this
  Ref<Object> heldBy;     // is active for as long as it is held
  float air = 2.95f;      // above the ground
  float half = 1.4f;      // from here on it is on its way up

  void Step() override {
    bool held = heldBy->active();
    if (!held && moved_ == 0) return;
    float height = weight->local_position().y;
    float way = held && height >= half ? air - height : 0;
    if (way < moved_ && held) {
      speed_ += kFalls * Time::kStep;
      moved_ -= speed_ * Time::kStep;
      if (moved_ <= way) moved_ = way, speed_ *= -kBounces;
    } else {
      speed_ = 0;
      moved_ = MoveTowards(moved_, way, kRises * Time::kStep);
    }
    float trembles = 0;
    if (held)
      trembles = kTrembles * static_cast<float>(std::sin(Time::now() * 2 * M_PI / kTremblesEach));
    transform().SetLocalPosition(vec2(0, moved_ + trembles));
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(weight), "weight", "what hangs below it");
    proof.Expect(bool(heldBy), "heldBy", "what is active while it is held");
  }

 private:
  float moved_ = 0, speed_ = 0;

  BOOST_DESCRIBE_CLASS(HeldWeight, (Component), (weight, heldBy, air, half), (), ())
};

COMPONENTS(HeldWeight);

}  // namespace
