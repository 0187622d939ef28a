// A sheet over the picture that carries buttons, pictures and texts. It draws them in the order of
// the tree: what comes later lies on top. A canvas within another only switches what it carries.
//
// What it carries can be faded; faded out, it still hears fingers.
//
// It is laid out for a screen of `referenceSize` units and keeps those proportions on every other:
// one unit grows with the geometric mean of the screen's width and height. (0, 0) counts pixels.
#pragma once
#include "engine/math.h"
#include "engine/object/component.h"

class Camera;

class Canvas : public Component {
 public:
  static constexpr int kOrder = -100;  // others read their places when they are created

  int order = 0;    // among canvases; the highest lies on top
  float alpha = 1;  // of all that it carries
  // Its elements get their places in the world, where this camera sees them. Without one the world
  // below a canvas is measured in pixels of the screen.
  Ref<Camera> camera;

  vec2 referenceSize{1280, 720};  // written by scenes; code uses the setter
  void SetReferenceSize(vec2 size);

  // ---- for the engine
  static void FitAll();  // the screen or the cameras may have changed
  static void DrawAll();
  static Object* ElementAt(vec2 pixel);  // the topmost that takes touches
  // From pixels to the world in which an element has its place.
  static vec2 ToWorld(const Object& element, vec2 pixel);

  void Create() override;
  void Enabled() override;
  void Disabled() override;
  void Changed() override;

 private:
  void Fit();

  BOOST_DESCRIBE_CLASS(Canvas, (Component), (order, alpha, camera, referenceSize), (), ())
};
