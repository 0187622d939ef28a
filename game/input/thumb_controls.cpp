#include "engine/object/object.h"
#include "engine/time/time.h"
#include "engine/ui/canvas.h"
#include "game/input/my_input.h"
#include "game/play/hero.h"
#include "game/play/hud.h"
#include "game/play/world.h"

namespace {

// On its canvas lies what thumbs can press. It fades while the player uses keys or a pad, and comes
// back with the first touch, which it hears all the same. It fades, too, while he can only look on.
class ThumbControls : public Component {
 public:
  void Frame() override {
    looks_on_ = HeroIsHeld() ? looks_on_ + Time::real_delta() : 0;
    float& alpha = object().Get<Canvas>()->alpha;
    bool shown = MyInput::IsTouchInUse() && looks_on_ < kPatience;
    float step = Time::real_delta() / (shown ? kComes : -kGoes);
    alpha = Clamp01(alpha + step);
  }

 private:
  static constexpr float kComes = 0.1f, kGoes = 0.4f, kPatience = 1;  // seconds

  // In the lesson about the word scrambler he waits for these very buttons.
  static bool HeroIsHeld() {
    const Hero* hero = World::myHeroController.get();
    const Hud* hud = Hud::Instance.get();
    return hero && hero->blockMovent && !Hero::heroDied && hud && !hud->isInWSTutorial();
  }

  float looks_on_ = 0;  // for so long

  BOOST_DESCRIBE_CLASS(ThumbControls, (Component), (), (), ())
};

COMPONENTS(ThumbControls);

}  // namespace
