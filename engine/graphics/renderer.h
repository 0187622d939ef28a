// The base of all that cameras see. Renderers are drawn by sorting layer, then order, then depth
// (a smaller z is further in front), then in the order of the tree.
#pragma once
#include <string_view>

#include "engine/object/component.h"
#include "engine/physics/layers.h"

class Batch;

// One of the project's sorting layers, by its name.
class SortingLayer {
 public:
  SortingLayer() = default;  // "Default", or the hindmost where the project has none of that name
  SortingLayer(std::string_view name);
  SortingLayer(const char* name) : SortingLayer(std::string_view(name)) {}
  int index() const;
  const std::string& name() const;
  friend bool operator==(const SortingLayer& a, const SortingLayer& b) {
    return a.index() == b.index();
  }

 private:
  friend class Renderer;
  static int Default();
  int index_ = -1;
};
void Read(SortingLayer& out, const Data& data);

class Renderer : public Component {
 public:
  SortingLayer sortingLayer;
  int order = 0;
  float shown = 1;  // less while it comes or goes, whatever its colours are

  virtual Bounds bounds() const = 0;  // in the world; what lies outside a camera's view is skipped
  virtual void Draw(Batch& batch) = 0;

  void Enabled() override;  // a renderer with hooks of its own calls these too
  void Disabled() override;

 private:
  friend class Camera;
  static void Sort();  // once a frame, before all cameras
  static void DrawAll(Batch& batch, const Bounds& view, Layers layers);

  int place_ = -1;  // on the list of all that can be seen

  BOOST_DESCRIBE_CLASS(Renderer, (Component), (sortingLayer, order), (), ())
};
