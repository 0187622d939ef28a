#include "engine/physics/body.h"
#include "engine/time/time.h"
#include "game/foundation/spring.h"

namespace {

// A letter that nothing joins to the rest of him: it stays behind when he starts, swings on when he
// stops, and so follows every movement a little later than its clip.
class LooseLetter : public Component {
 public:
  static constexpr int kLateOrder = 10;

  float swing = 2;  // degrees a second, for each unit a second that he gains
  float gap = 0;    // units that open between it and the others, for the same of his fall
  float stiffness = 200, damping = 12;
  float most = 30;  // degrees

  void Start() override { body_ = object().GetAbove<Body>(); }

  void Late() override {
    if (!body_) return;
    float seconds = std::min(Time::delta(), kLongestStep);
    if (seconds <= 0) return;
    // Where its clip wants it: what stands there now, unless that is what was shown last.
    vec2 stands = transform().local_position();
    if (transform().local_angle() != shown_angle_) angle_ = transform().local_angle();
    if (stands.x != shown_.x) place_.x = stands.x;
    if (stands.y != shown_.y) place_.y = stands.y;

    vec2 gained = body_->kinematic ? -last_velocity_ : body_->velocity - last_velocity_;
    last_velocity_ += gained;
    float way = transform().scale().x < 0 ? -1.0f : 1.0f;
    if (way != std::exchange(way_, way)) behind_ = 1;
    behind_ = MoveTowards(behind_, 0, seconds / kComesOver);
    turned_.speed += gained.x * way * swing * kPush;
    lifted_.speed -= gained.y * gap * kPush;
    for (float rest = seconds; rest > 0; rest -= kShortStep) {
      float step = std::min(rest, kShortStep);
      turned_.Swing(step, stiffness, damping);
      turned_.at = std::clamp(turned_.at, -most, most);
      lifted_.Swing(step, stiffness, damping);
      lifted_.at = std::clamp(lifted_.at, -kWidestGap, kWidestGap);
    }
    float side = 1 - 2 * Ease(behind_);  // he has turned, and it comes over from where it was
    transform().SetLocalAngle(std::remainder(angle_, 360.0f) * side + turned_.at);
    transform().SetLocalPosition(vec2(place_.x * side, place_.y + std::max(lifted_.at, -kDeepest)));
    shown_angle_ = transform().local_angle();
    shown_ = transform().local_position();
  }

 private:
  static constexpr float kLongestStep = 0.1f;  // seconds: after a longer frame it has come to rest
  static constexpr float kShortStep = 0.01f;   // seconds: with longer ones a stiff spring runs wild
  static constexpr float kPush = 10;           // how hard a jerk hits the springs
  static constexpr float kWidestGap = 0.12f;   // units that it is lifted,
  static constexpr float kDeepest = 0.05f;     // or sinks in
  static constexpr float kComesOver = 0.16f;   // seconds, when he turns round

  static float Ease(float share) { return share * share * (3 - 2 * share); }

  Ref<Body> body_;
  vec2 last_velocity_{0};
  Spring turned_, lifted_;
  float way_ = 1, behind_ = 0;  // the side that he faces; how far it is from there, 0 to 1
  float angle_ = 0, shown_angle_ = -1;
  vec2 place_{0}, shown_{-1000};

  BOOST_DESCRIBE_CLASS(LooseLetter, (Component), (swing, gap, stiffness, damping, most), (), ())
};

COMPONENTS(LooseLetter);

}  // namespace
