#include "engine/object/object.h"
#include "game/foundation/screen_manager.h"

namespace {

// Is there only with some of the graphics settings.
class AdaptableGraphicsQuality : public Component {
 public:
  bool mLow = true, mMid = true, mHigh = true;

  void Create() override {
    const bool wanted[] = {mLow, mMid, mHigh};
    int setting = ScreenManager::GetInstance()->GetGraphicsSettings();
    if (setting >= 0 && setting < 3 && !wanted[setting]) object().SetActive(false);
  }

 private:
  BOOST_DESCRIBE_CLASS(AdaptableGraphicsQuality, (Component), (mLow, mMid, mHigh), (), ())
};

COMPONENTS(AdaptableGraphicsQuality);

}  // namespace
