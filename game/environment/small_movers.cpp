// Things that move by themselves, and that nobody else asks for anything.
#include "engine/object/object.h"
#include "engine/random.h"
#include "engine/time/time.h"
#include "game/foundation/random_tools.h"
#include "game/play/hero.h"
#include "game/play/world.h"

namespace {

// Stays beside another thing, such as a shadow below what floats.
class Constrain : public Component {
 public:
  Ref<Transform> masterTransform;
  vec2 offset{0};
  bool doNotConstrainX = false, doNotConstrainY = false;  // it keeps its own

  void Frame() override {
    if (!masterTransform) return;
    vec3 place = transform().position();
    vec2 beside = vec2(masterTransform->position()) + offset;
    if (!doNotConstrainX) place.x = beside.x;
    if (!doNotConstrainY) place.y = beside.y;
    transform().SetPosition(place);
  }

 private:
  BOOST_DESCRIBE_CLASS(Constrain, (Component),
                       (masterTransform, offset, doNotConstrainX, doNotConstrainY), (), ())
};

// Floats about its place, breathing and slowly turning.
class Wobble : public Component {
 public:
  void Start() override {
    place_ = transform().local_position();
    range_ = {Random::Real(kLeastRange, kMostRange), Random::Real(kLeastRange, kMostRange)};
    drift_ = EitherWay(Random::Real(kSlowestDrift, kFastestDrift));
    spin_ = EitherWay(Random::Real(kSlowestSpin, kFastestSpin));
  }

  void Frame() override {
    auto now = static_cast<float>(Time::now());
    vec2 away = vec2(std::sin(drift_ * now), std::cos(drift_ * now)) * range_;
    transform().SetLocalPosition(place_ + vec3(away, 0));
    float breath = now * std::abs(spin_);
    transform().SetLocalScale(
        vec3((std::sin(breath) + 5) * 0.2f, (std::cos(breath) + 5) * 0.2f, 1));
    angle_ += Time::delta() * spin_ * kTurning;
    transform().SetLocalAngle(angle_);
  }

 private:
  static constexpr float kLeastRange = 1, kMostRange = 3;
  static constexpr float kSlowestDrift = 0.1f, kFastestDrift = 0.4f;
  static constexpr float kSlowestSpin = 0.05f, kFastestSpin = 0.1f;
  static constexpr float kTurning = 50;  // degrees a second, for a spin of 1

  static float EitherWay(float speed) { return Random::Int(0, 2) == 0 ? -speed : speed; }

  vec3 place_{0};
  vec2 range_{0};
  float drift_ = 0, spin_ = 0, angle_ = 0;

  BOOST_DESCRIBE_CLASS(Wobble, (Component), (), (), ())
};

// Flies to the hero, faster and faster.
class RipTombStone : public Component {
 public:
  float speed = 0, acceleration = 1;  // shares of the way a second

  void Start() override { start_ = transform().position(); }
  void Frame() override {
    if (index_ == 1 || !World::myHeroController) return;
    speed += acceleration * Time::delta();
    index_ = Clamp01(index_ + speed * Time::delta());
    transform().SetPosition(Lerp(start_, World::myHeroController->transform().position(), index_));
  }

 private:
  vec3 start_{0};
  float index_ = 0;

  BOOST_DESCRIBE_CLASS(RipTombStone, (Component), (speed, acceleration), (), ())
};

COMPONENTS(Constrain, Wobble, RipTombStone);

}  // namespace
