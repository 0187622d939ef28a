#include "game/camera/aspect_scaler.h"

#include "engine/object/object.h"
#include "game/camera/aspect.h"

COMPONENTS(AspectScaler);

void AspectScaler::Create() {
  if (_instance) Destroy(object());
  else _instance = this;
}

void AspectScaler::Start() { ratio_ = AspectUtility::ScreenRatio(); }

bool AspectScaler::isTabletAspect() const { return AspectUtility::IsTablet(ratio_); }
