// Moves all pictures of its object into another layer, so that what was made to stand in the play
// can stand behind a window.
//
//   {"template": "monsters/doom_figure", "Layered": {"layer": "Background", "raise": 16}}
#include "engine/graphics/renderer.h"
#include "engine/object/object.h"

namespace {

class Layered : public Component {
 public:
  SortingLayer layer;
  int raise = 0;  // by so many orders

  void Start() override {
    for (const Ref<Renderer>& picture : object().GetAllBelow<Renderer>(Include::Everything)) {
      picture->sortingLayer = layer;
      picture->order += raise;
    }
  }

 private:
  BOOST_DESCRIBE_CLASS(Layered, (Component), (layer, raise), (), ())
};

COMPONENTS(Layered);

}  // namespace
