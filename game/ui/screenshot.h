// Saves what the player sees as a picture, and offers it to his friends.
#pragma once
#include <string>

#include "engine/object/event.h"
#include "engine/ui/rect_transform.h"
#include "game/play/hold.h"  // what hides asks

class ScreenshotNow : public Component {
 public:
  Ref<RectTransform> rectT;  // an element of the canvas

  static inline Hold taking;      // what doesn't belong into the picture hides
  static inline Event<> OnTaken;  // it lies there

  Routine ShareQuoteScreenshot();
  std::string GetScreenShotPath() const;
  void takeScreenShot();  // of that element alone, for developers; it stays on this device

 private:
  std::string screenshotName = "Screenshot.png";

  BOOST_DESCRIBE_CLASS(ScreenshotNow, (Component), (rectT, takeScreenShot), (), ())
};
