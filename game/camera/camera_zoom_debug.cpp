/*
 * Writes the main camera's size into the text of its own object, and does so only when that size
 * has changed.
 */
#include <cstdio>

#include "engine/graphics/camera.h"
#include "engine/object/object.h"
#include "engine/ui/text.h"

namespace {

// Shows developers how much the camera sees.
class CameraZoom_Debug : public Component {
 public:
  void Frame() override {
    Ref<Camera> camera = Camera::Main();
    Ref<Text> text = object().Get<Text>();
    if (!camera || !text || camera->size == shown_) return;
    shown_ = camera->size;
    char line[40];
    std::snprintf(line, sizeof line, "Camera Zoom: %.2f", shown_);
    text->text = line;
  }

 private:
  // Below what a camera's size normally is, so the first frame already writes a line.
  float shown_ = -1;

  BOOST_DESCRIBE_CLASS(CameraZoom_Debug, (Component), (), (), ())
};

COMPONENTS(CameraZoom_Debug);

}  // namespace
