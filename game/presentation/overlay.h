// The sheet of paper before the camera that tints the whole picture.
#pragma once
#include <vector>

#include "engine/graphics/camera.h"

class Overlay : public Component {
 public:
  std::vector<Color> predefinedColors;  // 0: where a cinematic's end returns to
  Color overlayColor;                   // what the sheet turns to
  float colorLerpSpeed = 0;
  static inline int cinematicColorChangeSpeed = 2;

  Ref<Camera> myCamera;     // that it hangs before
  bool lerpToCero = false;  // it glides to the middle of the camera
  float lerpIndex = 0;      // how far it has come, 0 to 1

 private:
  BOOST_DESCRIBE_CLASS(Overlay, (Component), (predefinedColors), (), ())
};
