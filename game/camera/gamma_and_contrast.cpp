#include "engine/graphics/effects.h"
#include "game/foundation/developer_cfg.h"
#include "game/play/menu.h"

namespace {

// Shows the picture as bright as the player has set it. Touch screens have a setting of their own.
class GammaAndContrast : public Gamma {
 public:
  void Create() override {
    if (DeveloperCfg::IsMobile()) SetEnabled(false);
  }
  void Frame() override {
    brightness = Menu::GetBrightness();
    // In its middle, the slider shows the picture as it was drawn.
    gamma = Menu::GetGamma() / Menu::mBrightnessMiddle;
  }

 private:
  BOOST_DESCRIBE_CLASS(GammaAndContrast, (Gamma), (), (), ())
};

COMPONENTS(GammaAndContrast);

}  // namespace
