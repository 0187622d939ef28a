#include "engine/object/object.h"
#include "game/camera/floor_in_view.h"

namespace {

// As long as he is here, his floor lies elsewhere in the picture: higher where there is something
// to see below him, a gorge, say.
class Framing : public Component {
 public:
  float floor = 0.12f;  // below the middle, as a share of half the picture's height
  bool deep = true;     // false: over water, below which there is only more of it
  // The picture's middle stays as high as this place, whatever carries him up or down in it.
  bool still = false;

  // In each step: a part of him that leaves isn't he, and another place may have ended.
  void TriggerStay(Collider&) override {
    FloorInView::here = {floor, deep, still ? transform().position().y : INFINITY};
  }
  void TriggerExit(Collider&) override { FloorInView::AsEver(); }
  void Disabled() override { FloorInView::AsEver(); }

 private:
  BOOST_DESCRIBE_CLASS(Framing, (Component), (floor, deep, still), (), ())
};

COMPONENTS(Framing);

}  // namespace
