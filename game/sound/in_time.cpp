#include <algorithm>
#include <cmath>

#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "engine/time/time.h"
#include "game/play/menu.h"

namespace {

constexpr float kBends = 0.06f;  // of its speed: more would be seen

// What strikes does so with the music: whoever is early or late goes a little slower or faster
// until it is right. Words that slow or stop it are stronger.
class InTime : public Component {
 public:
  std::string state;  // of its animator, in which it strikes
  float strikes = 0;  // seconds after that one's beginning
  float begins = 0;   // seconds before the first stroke
  float bar = 2.4f;   // seconds from one stroke to the next
  float beat = 0;     // seconds after the bar's beginning

  void Start() override { object().Get<Animator>()->SetEnabled(Menu::MusicPlayTime() == 0); }

  void Frame() override {
    Animator& animator = *object().Get<Animator>();
    if (!animator.enabled()) {
      waited_ += Time::delta();
      float late = Lateness(begins);
      if ((late >= 0 && late < bar / 4) || waited_ > bar) animator.SetEnabled(true);
      return;
    }
    bool struck = animator.state() == state && Into(animator) >= strikes;
    if (struck && !struck_ && std::abs(animator.speed - 1) <= kBends)
      animator.speed = 1 + std::clamp(Lateness() / bar, -kBends, kBends);
    struck_ = struck;
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(object().Get<Animator>()), "object", "one with an Animator");
    proof.Expect(bar > 0, "bar", "seconds");
  }

 private:
  // Seconds, also of a state that goes on and on.
  static float Into(const Animator& animator) {
    return (animator.time() - std::floor(animator.time())) * animator.length();
  }
  // Of a stroke that falls in so many seconds.
  float Lateness(float in = 0) const {
    return std::remainder(Menu::MusicPlayTime() + in - beat, bar);
  }

  bool struck_ = false;
  float waited_ = 0;  // music may stand still

  BOOST_DESCRIBE_CLASS(InTime, (Component), (state, strikes, begins, bar, beat), (), ())
};

COMPONENTS(InTime);

}  // namespace
