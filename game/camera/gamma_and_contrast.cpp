#include "engine/graphics/effects.h"
#include "game/foundation/developer_cfg.h"
#include "game/play/game_flow.h"

namespace {

// Shows the picture as bright as the player has set it. Touch screens have a setting of their own.
class GammaAndContrast : public Gamma {
 public:
  void Create() override {
    if (DeveloperCfg::IsMobile()) SetEnabled(false);
  }
  void Frame() override {
    Ref<GameFlow> menu = GameFlow::Instance();
    if (!menu) return;
    brightness = Menu::GetBrightness();
    // In its middle, the slider shows the picture as it was drawn.
    gamma = Menu::GetGamma() / menu->mBrightnessMiddle;
  }

 private:
  BOOST_DESCRIBE_CLASS(GammaAndContrast, (Gamma), (), (), ())
};

COMPONENTS(GammaAndContrast);

}  // namespace
