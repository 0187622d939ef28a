#include "engine/time/time.h"
#include "game/foundation/switches.h"
#include "game/play/hero.h"
#include "game/play/menu.h"
#include "game/play/stage.h"
#include "game/play/world.h"

namespace {

constexpr float kFade = 0.3f;  // seconds
constexpr float kHalo = 0.66f;

// A large screen has no button for the board: its key stands beside that of the hints, as long as
// letters beside him can change places.
class BoardKey : public Component {
 public:
  Ref<Image> key, sign, halo;

  void Frame() override {
    Ref<Hero> hero = World::myHeroController;
    bool shown = Menu::IsWorldScramblerIcon() && !Stage::covered && !Stage::bars && hero &&
                 hero->CanScramble();
    alpha_ = MoveTowards(alpha_, shown ? 1 : 0, Time::real_delta() / kFade);
    SetAlpha(key, alpha_);
    SetAlpha(sign, alpha_);
    SetAlpha(halo, alpha_ * kHalo);
  }

 private:
  float alpha_ = 0;

  BOOST_DESCRIBE_CLASS(BoardKey, (Component), (key, sign, halo), (), ())
};

COMPONENTS(BoardKey);

}  // namespace
