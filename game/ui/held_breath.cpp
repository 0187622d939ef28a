#include <cmath>
#include <numbers>

#include "engine/time/time.h"
#include "engine/ui/image.h"
#include "game/play/hud.h"

namespace {

constexpr float kComes = 2.5f;     // shares of it in a second
constexpr float kBreath = 2.6f;    // seconds
constexpr float kBreathes = 0.3f;  // so much of it comes and goes

// While a lesson holds the play, dusk gathers around him and breathes: so it isn't taken for a
// crash.
class HeldBreath : public Component {
 public:
  Ref<Image> dusk;  // with the alpha that it shall have

  void Start() override { full_ = std::exchange(dusk->color.a, 0.0f); }

  void Frame() override {
    bool held = Hud::Instance && Hud::Instance->pauseIndex > 0;
    gathered_ = MoveTowards(gathered_, held ? 1 : 0, kComes * Time::real_delta());
    held_for_ = gathered_ > 0 ? held_for_ + Time::real_delta() : 0;
    float out = 0.5f - 0.5f * std::cos(held_for_ / kBreath * 2 * std::numbers::pi_v<float>);
    dusk->color.a = full_ * gathered_ * (1 - kBreathes * out);
  }

 private:
  float full_ = 0, gathered_ = 0, held_for_ = 0;

  BOOST_DESCRIBE_CLASS(HeldBreath, (Component), (dusk), (), ())
};

COMPONENTS(HeldBreath);

}  // namespace
