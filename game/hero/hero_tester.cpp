// For whoever tries out levels, in a build for "player": P ends this life, and with
// `debuggingMovemet` he flies where the keys say, through everything and behind it.
#include "engine/graphics/sprite_renderer.h"
#include "engine/input/input.h"
#include "engine/time/time.h"
#include "game/foundation/developer_cfg.h"
#include "game/hero/hero_controller.h"
#include "game/input/my_input.h"

namespace {

class HeroTester : public Component {
 public:
  static constexpr int kOrder = 10;  // he has moved by himself

  bool debuggingMovemet = false;

  void Frame() override {
    if (!DeveloperCfg::mPlayerbuild) return;
    HeroController& hero = *object().Get<HeroController>();
    if (Input::Pressed(Key::P)) EndLife(hero);
    if (debuggingMovemet) Fly(hero);
  }

 private:
  static constexpr float debuggingHeroSpeed = 3.5f;

  static void EndLife(HeroController& hero) {
    if (hero.bodyAndHead || !hero.BeginDeath("a tester")) return;
    if (hero.letterLifted()) hero.DropLetter(vec3(0), true);
    hero.Run(hero.KillHero({.deathType = "spikes_death", .unseen = true, .forceKill = true}));
  }

  static void Fly(HeroController& hero) {
    hero.DeactivateAllPhysics();
    vec2 way{MyInput::GetHorizontalAxisValue(), MyInput::GetVerticalAxisValue()};
    hero.transform().Translate(way * debuggingHeroSpeed * Time::delta());
    for (Ref<SpriteRenderer> part : hero.object().GetAllBelow<SpriteRenderer>()) {
      part->sortingLayer = "Background";
      part->order = -1;
    }
  }

  BOOST_DESCRIBE_CLASS(HeroTester, (Component), (debuggingMovemet), (), ())
};

COMPONENTS(HeroTester);

}  // namespace
