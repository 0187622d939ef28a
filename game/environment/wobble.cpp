#include "engine/object/object.h"
#include "engine/random.h"
#include "engine/time/time.h"

namespace {

// Floats about its place, breathing and slowly turning.
class Wobble : public Component {
 public:
  void Start() override {
    place_ = transform().local_position();
    range_ = {Any(kRange), Any(kRange)};
    drift_ = EitherWay(Any(kDrift));
    spin_ = EitherWay(Any(kSpin));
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
  // ---- at least and at most
  static constexpr vec2 kRange{1, 3};        // units from its place
  static constexpr vec2 kDrift{0.1f, 0.4f};  // radians a second, on its way round
  static constexpr vec2 kSpin{0.05f, 0.1f};  // radians a second, as it breathes

  static constexpr float kTurning = 50;  // degrees a second, for a spin of 1

  static float Any(vec2 range) { return Random::Real(range.x, range.y); }

  static float EitherWay(float speed) { return Random::Int(0, 2) == 0 ? -speed : speed; }

  vec3 place_{0};
  vec2 range_{0};
  float drift_ = 0, spin_ = 0, angle_ = 0;

  BOOST_DESCRIBE_CLASS(Wobble, (Component), (), (), ())
};

COMPONENTS(Wobble);

}  // namespace
