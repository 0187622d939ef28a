// Moves all pictures of its object into another layer, so that what was made to stand in the play
// can stand behind a window, or far away, where all is of one colour.
//
//   {"template": "monsters/doom_figure", "Layered": {"layer": "Background", "raise": 16}}
#include "engine/graphics/line_renderer.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"

namespace {

class Layered : public Component {
 public:
  SortingLayer layer;
  int raise = 0;            // by so many orders
  Color color{1, 1, 1, 0};  // of all of it; none: as it is

  void Start() override {
    for (const Ref<Renderer>& picture : object().GetAllBelow<Renderer>(Include::Everything)) {
      picture->sortingLayer = layer;
      picture->order += raise;
    }
    if (color.a > 0) Paint();
  }

 private:
  // Ink is drawn so pale, for light to catch it.
  static constexpr float kPaleInk = 0.7f;

  void Paint() {
    for (const Ref<SpriteRenderer>& picture : object().GetAllBelow<SpriteRenderer>()) {
      picture->lit = false;
      picture->materialColor = {color.r / kPaleInk, color.g / kPaleInk, color.b / kPaleInk,
                                color.a};
    }
    for (const Ref<LineRenderer>& line : object().GetAllBelow<LineRenderer>())
      line->startColor = line->endColor = color;
  }

  BOOST_DESCRIBE_CLASS(Layered, (Component), (layer, raise, color), (), ())
};

COMPONENTS(Layered);

}  // namespace
