// Saves what the player sees as a picture, and offers it to his friends.
#pragma once
#include <string>

#include "engine/object/component.h"

class ScreenshotNow : public Component {
 public:
  Routine ShareQuoteScreenshot();
  std::string GetScreenShotPath() const;

 private:
  std::string screenshotName = "Screenshot.png";

  BOOST_DESCRIBE_CLASS(ScreenshotNow, (Component), (), (), ())
};
