/*
 * Opens a collider for falling letters: when a letter that has no ground under it touches it, a
 * routine switches the collider off and, after half a second, on again.
 */
#include "engine/physics/collider.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"

namespace {

// Letters that fall on this thing pass through it.
class HangingLetter : public Component {
 public:
  void Start() override { collider_ = object().Get<Collider>(); }

  void ContactBegin(const Contact& contact) override {
    // A letter that already stands on something doesn't open it.
    if (!collider_->enabled() || contact.other.object().tag() != World::letterTag) return;
    Ref<LetterBehaviour> letter = contact.other.object().Get<LetterBehaviour>();
    if (letter && !letter->letterIsGrounded) Run(LetThrough());
  }

 private:
  static constexpr float kOpen = 0.5f;  // seconds

  Routine LetThrough() {
    co_await NextFrame();
    collider_->SetEnabled(false);
    co_await Seconds(kOpen);
    collider_->SetEnabled(true);
  }

  Ref<Collider> collider_;

  BOOST_DESCRIBE_CLASS(HangingLetter, (Component), (), (), ())
};

COMPONENTS(HangingLetter);

}  // namespace
