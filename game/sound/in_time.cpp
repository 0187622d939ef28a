#include <cmath>
#include <utility>

#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/resources/proof.h"
#include "game/play/menu.h"

namespace {

constexpr float kHurries = 0.15f;  // seconds that it can make up for without being seen to

// What strikes does so with the music. Whoever has lost the beat, because a word held him or the
// music changed, takes his time once where he rests, and has it again with the next stroke.
class InTime : public Component {
 public:
  std::string state;   // of its animator, in which it strikes
  float strikes = 0;   // seconds after that one's beginning
  std::string rests;   // the state that can take longer; none: the same
  float bar = 2.4f;    // seconds from one stroke to the next
  float beat = 0;      // seconds after the bar's beginning
  Ref<Animator> with;  // one that listens, and sets its pace: they take turns

  void Frame() override {
    Animator& animator = *object().Get<Animator>();
    if (with && animator.speed != 0 && with->speed != 0) animator.speed = with->speed;
    if (with) return;
    if (animator.speed != speed_) {  // words are stronger
      if (animator.speed != 1) return;
      speed_ = 1, waits_ = 0;
    }
    float into = Into(animator);
    bool struck = animator.state() == state && into >= strikes;
    if (struck && (!struck_ || into < into_)) Listen();  // or once more round
    struck_ = struck, into_ = into;
    bool resting = animator.state() == (rests.empty() ? state : rests);
    float length = animator.length();
    animator.speed = speed_ = resting && waits_ > 0 ? length / (length + waits_) : hurries_;
  }

  void Check(Proof& proof) override {
    proof.ExpectState(object().Get<Animator>(), state, "state");
    if (!rests.empty()) proof.ExpectState(object().Get<Animator>(), rests, "rests");
    proof.Expect(bar > 0, "bar", "seconds");
  }

 private:
  // Seconds, also of a state that goes on and on.
  static float Into(const Animator& animator) {
    return (animator.time() - std::floor(animator.time())) * animator.length();
  }

  void Listen() {
    float music = Menu::MusicPlayTime();
    hurries_ = 1, waits_ = 0;
    if (std::exchange(heard_, music) == music) return;  // it is silent
    float late = std::remainder(music - beat, bar);
    bool catches_up = late >= 0 && late < kHurries;
    if (catches_up) hurries_ = 1 + late / bar;
    else waits_ = late < 0 ? -late : bar - late;
  }

  bool struck_ = false;
  float into_ = 0;   // of its state, in the frame before
  float speed_ = 1;  // as it was set here
  float hurries_ = 1, waits_ = 0;
  float heard_ = 0;  // of the music, at the last stroke

  BOOST_DESCRIBE_CLASS(InTime, (Component), (state, strikes, rests, bar, beat, with), (), ())
};

COMPONENTS(InTime);

}  // namespace
