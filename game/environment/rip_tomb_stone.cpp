/*
 * Moves its object from its starting place towards wherever the hero is now, and stops for good
 * once the share index_ reaches 1.
 */
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"

namespace {

// Flies to the hero, faster and faster.
class RipTombStone : public Component {
 public:
  float speed = 0, acceleration = 1;  // shares of the way a second

  void Start() override { start_ = transform().position(); }
  void Frame() override {
    if (index_ == 1 || !World::myHeroController) return;
    // From speed 0 and acceleration 1, with frames of 0.1 s, speed becomes 0.1, then 0.2, and
    // index_ 0.01, then 0.03.
    speed += acceleration * Time::delta();
    index_ = Clamp01(index_ + speed * Time::delta());
    transform().SetPosition(Lerp(start_, World::myHeroController->transform().position(), index_));
  }

 private:
  vec3 start_{0};
  float index_ = 0;

  BOOST_DESCRIBE_CLASS(RipTombStone, (Component), (speed, acceleration), (), ())
};

COMPONENTS(RipTombStone);

}  // namespace
