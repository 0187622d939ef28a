// Lines in the world for developers: the rays by which things feel their way, the edges of a word.
// They are there when the game was started with --debug, and P hides them with the rest.
#pragma once
#include <vector>

#include "engine/graphics/renderer.h"

class DebugLines : public Renderer {
 public:
  // Seen for a moment; where nobody watches, it costs nothing.
  static void Show(vec2 from, vec2 to, const Color& color);
  static void ShowBox(const Bounds& box, const Color& color);

  Bounds bounds() const override;
  void Draw(Batch& batch) override;
  void Enabled() override;
  void Disabled() override;
  void Frame() override;

 private:
  struct Line {
    vec2 from, to;
    Color color;
    double until;
  };
  static inline Ref<DebugLines> shown_;
  std::vector<Line> lines_;

  BOOST_DESCRIBE_CLASS(DebugLines, (Renderer), (), (), ())
};

namespace myClasses::MyDebugs {

void DebugWordToBox(const Bounds& topBox);

}  // namespace myClasses::MyDebugs
