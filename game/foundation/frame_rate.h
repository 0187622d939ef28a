// Shows developers how fast the game runs.
#pragma once
#include "engine/object/object.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"

// A gauge: its pointer wanders from the left end, no frames at all, to the right end, as many as
// there should be, and its background from red to green.
class FPSCountVisualization : public Component {
 public:
  Ref<RectTransform> pointer;
  Ref<Image> background;
  float maxFPS = 60;

  void Create() override { object().KeepAcrossScenes(); }
  void Frame() override;

 private:
  float deltaTime = 0;  // smoothed

  BOOST_DESCRIBE_CLASS(FPSCountVisualization, (Component), (pointer, background, maxFPS), (), ())
};

// Writes the average of the last moments into the text beside it. A frame in which game time stands
// still counts as none.
class fpsGui : public Component {
 public:
  float updateInterval = 0.5f;

  void Start() override { timeleft = updateInterval; }
  void Frame() override;

 private:
  float accum = 0, timeleft = 0;
  int frames = 0;

  BOOST_DESCRIBE_CLASS(fpsGui, (Component), (updateInterval), (), ())
};
