#include "engine/animation/animator.h"
#include "engine/resources/proof.h"
#include "game/monsters/fear_tail.h"
#include "game/words/word_craft.h"

namespace {

// What golden light has come by once isn't as it was before, even when the word is gone: its
// animator is told to "activate". A tail lets go, and hangs straight for good, like the cord of a
// lamp.
//
//   {"Kindled": {"mark": "road below"}, "Animator": {"controller": "chapter2/lamp_cord"}}
class Kindled : public Component {
 public:
  Ref<Transform> mark;  // where the light has to come; none: to its own place

  void Start() override { tail_ = object().Get<FearTail>(); }

  void Frame() override {
    if (!lit_) Look();
    if (!lit_ || !tail_) return;
    // Whatever its neighbours do, and whoever comes by.
    tail_->Rest(kForGood);
    tail_->GoTo(FearTail::GOLDENLIGHT_EXPELLED);
  }

  void Check(Proof& proof) override {
    proof.ExpectParameter(object().Get<Animator>(), "activate", "Animator");
  }

 private:
  static constexpr float kForGood = 1e6f;  // seconds

  void Look() {
    vec2 place((mark ? *mark : transform()).position());
    if (!WordCraft::GoldenLightIntersectsWithPoint(place)) return;
    lit_ = true;
    object().Get<Animator>()->SetBool("activate", true);
  }

  Ref<FearTail> tail_;
  bool lit_ = false;

  BOOST_DESCRIBE_CLASS(Kindled, (Component), (mark), (), ())
};

COMPONENTS(Kindled);

}  // namespace
