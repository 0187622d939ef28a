/*
 * Catches the head when it enters and glides it in a straight line to a fixed spot, with physics
 * and steering switched off until it arrives.
 */
#include "engine/time/time.h"
#include "game/hero/just_head.h"

namespace {

// Takes the hero's rolling head to the place of its first child.
class RepositioningTrigger : public Component {
 public:
  void Start() override { lerpPosition = object().Child(0)->transform().position(); }
  void TriggerEnter(Collider& other) override {
    // An entry during a glide is ignored, so the start point and progress stay as they were.
    if (justHead || other.object().tag() != "Player") return;
    justHead = other.object().Get<JustHead>();
    if (!justHead) return;
    startPosition = justHead->transform().position();
    lerpIndex = 0;
    Hold(true);
  }
  void Frame() override {
    if (!justHead) return;
    lerpIndex = Clamp01(lerpIndex + Time::delta() * kSpeed);
    justHead->transform().SetPosition(Lerp(startPosition, lerpPosition, lerpIndex));
    // At 16 ways a second the glide lasts 1/16 s, about four frames at 60 a second.
    if (lerpIndex < 1) return;
    Hold(false);
    justHead = nullptr;
  }

 private:
  static constexpr float kSpeed = 16;  // ways in a second

  // Kinematic alone isn't enough: without blockMovement, JustHead::Frame would go on setting
  // gravity and speed from the input.
  void Hold(bool held) {
    justHead->thisRigidBody->StandStill();
    justHead->thisRigidBody->kinematic = held;
    justHead->blockMovement = held;
  }

  Ref<JustHead> justHead;  // while it glides
  vec3 lerpPosition{0}, startPosition{0};
  float lerpIndex = 0;

  BOOST_DESCRIBE_CLASS(RepositioningTrigger, (Component), (), (), ())
};

COMPONENTS(RepositioningTrigger);

}  // namespace
