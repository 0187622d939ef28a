#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "game/monsters/fear_tail.h"
#include "game/words/word_craft.h"

namespace {

// A tail that a kind word has come by lets go, for good. It hangs straight, like the cord of a
// lamp, and so a lamp it is: its animator is told to "activate".
class LampCord : public Component {
 public:
  Ref<Transform> mark;  // where the light has to come: below it, on the road

  void Start() override { tail_ = object().Get<FearTail>(); }

  void Frame() override {
    if (!tail_) return;
    if (!lit_ && WordCraft::GoldenLightIntersectsWithPoint(mark->position())) {
      lit_ = true;
      object().Get<Animator>()->SetBool("activate", true);
    }
    if (!lit_) return;
    // Whatever its neighbours do, and whoever comes by.
    tail_->Rest(kForGood);
    tail_->GoTo(FearTail::GOLDENLIGHT_EXPELLED);
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(mark), "mark", "a place on the road below it");
    proof.ExpectParameter(object().Get<Animator>(), "activate", "Animator");
  }

 private:
  static constexpr float kForGood = 1e6f;  // seconds

  Ref<FearTail> tail_;
  bool lit_ = false;

  BOOST_DESCRIBE_CLASS(LampCord, (Component), (mark), (), ())
};

COMPONENTS(LampCord);

}  // namespace
