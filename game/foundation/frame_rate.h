// How fast the game runs, for developers.
#pragma once
#include "engine/object/object.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"

// A pointer that wanders along its background, from no frames at all to as many as there should be.
class FPSCountVisualization : public Component {
 public:
  Ref<RectTransform> pointer;
  Ref<Image> background;
  float maxFPS = 60;

  void Frame() override;

 private:
  float deltaTime = 0;  // seconds, smoothed

  BOOST_DESCRIBE_CLASS(FPSCountVisualization, (Component), (pointer, background, maxFPS), (), ())
};

// Writes their number into the text beside it, as they were on average since it did so last. A
// frame in which the time is held counts as none.
class fpsGui : public Component {
 public:
  float updateInterval = 0.5f;  // seconds

  void Start() override;
  void Frame() override;

 private:
  Ref<Text> text_;
  float accum = 0, timeleft = 0;
  int frames = 0;

  BOOST_DESCRIBE_CLASS(fpsGui, (Component), (updateInterval), (), ())
};
