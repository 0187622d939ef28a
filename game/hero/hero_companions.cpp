// Small things that live on the hero or beside him.
#include "engine/time/time.h"
#include "game/camera/camera_follow.h"
#include "game/foundation/object_tree.h"
#include "game/hero/hero_controller.h"
#include "game/world/activation_triggers.h"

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
    turned_.Push(gained.x * way * swing * kPush);
    lifted_.Push(-gained.y * gap * kPush);
    for (float rest = seconds; rest > 0; rest -= kShortStep) {
      float step = std::min(rest, kShortStep);
      turned_.Swing(step, stiffness, damping, most);
      lifted_.Swing(step, stiffness, damping, kWidestGap);
    }
    float side = 1 - 2 * Ease(behind_);  // he has turned, and it comes over from where it was
    transform().SetLocalAngle(std::remainder(angle_, 360.0f) * side + turned_.place);
    transform().SetLocalPosition(
        vec2(place_.x * side, place_.y + std::max(lifted_.place, -kDeepest)));
    shown_angle_ = transform().local_angle();
    shown_ = transform().local_position();
  }

 private:
  static constexpr float kLongestStep = 0.1f, kShortStep = 0.01f;
  static constexpr float kPush = 10;
  static constexpr float kWidestGap = 0.12f, kDeepest = 0.05f;
  static constexpr float kComesOver = 0.16f;  // seconds

  static float Ease(float share) { return share * share * (3 - 2 * share); }

  struct Spring {
    float place = 0, speed = 0;
    void Push(float by) { speed += by; }
    void Swing(float seconds, float stiffness, float damping, float most) {
      speed += (-stiffness * place - damping * speed) * seconds;
      place = std::clamp(place + speed * seconds, -most, most);
    }
  };

  Ref<Body> body_;
  vec2 last_velocity_{0};
  Spring turned_, lifted_;
  float way_ = 1, behind_ = 0;  // the side that he faces; how far it is from there, 0 to 1
  float angle_ = 0, shown_angle_ = -1;
  vec2 place_{0}, shown_{-1000};

  BOOST_DESCRIBE_CLASS(LooseLetter, (Component), (swing, gap, stiffness, damping, most), (), ())
};

// Keeps a letter readable while the hero, who is mirrored, faces left.
class DoNotFlipWithHero : public Component {
 public:
  void Late() override {
    Ref<HeroController> hero = object().GetAbove<HeroController>();
    if (!hero) hero = HeroController::Instance();
    vec3 scale(hero && !hero->facingRight ? -1 : 1, 1, 1);
    if (transform().local_scale() != scale) transform().SetLocalScale(scale);
  }

 private:
  BOOST_DESCRIBE_CLASS(DoNotFlipWithHero, (Component), (), (), ())
};

// Stands still while what it hangs on rolls.
class KeepRotation : public Component {
 public:
  float angle = 0;

  void Late() override {
    if (transform().angle() != angle) transform().SetAngle(angle);
  }

 private:
  BOOST_DESCRIBE_CLASS(KeepRotation, (Component), (angle), (), ())
};

// Beside an activation trigger: of all its scenes, what that wakes plays the one of this number.
class HeroCinematics : public Component, public ActivationConfiguration {
 public:
  int cinematicIndex = 0;

  void Configure(const std::vector<Ref<Object>>& things) override {
    if (!things.empty()) Activate(*things.front());
  }
  void Activate(Object& activationObject) const {
    Ref<Animator> animator = myClasses::AnimationManager::GetMainAnimator(activationObject);
    if (!animator) return;
    animator->SetInt("cinematic_index", cinematicIndex);
    animator->SetTrigger("activate");
  }

 private:
  BOOST_DESCRIBE_CLASS(HeroCinematics, (Component), (cinematicIndex), (), ())
};

// Something that the camera follows where there is no hero.
class DummyHero : public Component {
 public:
  void Create() override { CameraFollow::hero = transform(); }

 private:
  BOOST_DESCRIBE_CLASS(DummyHero, (Component), (), (), ())
};

COMPONENTS(LooseLetter, DoNotFlipWithHero, KeepRotation, HeroCinematics, DummyHero);

}  // namespace
