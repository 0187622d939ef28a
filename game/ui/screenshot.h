// Saves what the player sees as a picture, and offers it to his friends.
#pragma once
#include <string>

#include "engine/object/component.h"
#include "engine/ui/rect_transform.h"

class ScreenshotNow : public Component {
 public:
  Ref<RectTransform> rectT;  // an element of the canvas

  Routine ShareQuoteScreenshot();
  std::string GetScreenShotPath() const;
  void takeScreenShot();  // of that element alone, for developers; it stays on this device

 private:
  std::string screenshotName = "Screenshot.png";

  BOOST_DESCRIBE_CLASS(ScreenshotNow, (Component), (rectT, takeScreenShot), (), ())
};
