// A view of the world. Enabled cameras draw by depth, the highest last and on top.
#pragma once
#include "engine/math.h"
#include "engine/object/component.h"
#include "engine/physics/layers.h"

class Batch;

class Camera : public Component {
 public:
  // The late order from which on the main one has found its place: for whoever goes by that.
  static constexpr int kIsThere = 101;

  float size = 5;  // half the height that it sees, in world units
  // A narrower view sees as much sideways as one of this shape, and more above and below instead.
  float leastAspect = 0;
  int depth = 0;
  Rect viewport{0, 0, 1, 1};  // in fractions of the screen; may reach beyond it
  bool clears = true;         // begins by filling its viewport with the background
  Color background{0, 0, 0, 1};
  Layers mask = Layers::All();  // the layers that it sees
  bool main = false;

  Camera();
  ~Camera() override;

  // The enabled camera that is marked so. The running scene's comes before a kept one, and is found
  // from that scene's first creation call on.
  static Ref<Camera> Main();

  float aspect() const;            // width of the view by its height
  vec2 reach() const;              // from the middle of the view to its upper right corner
  Bounds view() const;             // what it sees of the world
  vec3 ToWorld(vec2 pixel) const;  // at depth 0 of the world; pixels from the screen's lower left
  vec2 ToScreen(const vec3& world) const;
  vec2 ToViewport(const vec3& world) const;  // (0, 0) to (1, 1) across the view

  void Enabled() override;
  void Disabled() override;

 private:
  friend class Screen;
  static void DrawAll(Batch& batch);

  BOOST_DESCRIBE_CLASS(Camera, (Component),
                       (size, leastAspect, depth, viewport, clears, background, mask, main), (), ())
};
