#include "game/foundation/intervall.h"
#include "game/hints/hint_area.h"
#include "game/monsters/gorge.h"

namespace {

// Where a gorge lies in the road. Once it is gorged the next hint helps, until a death brings it
// back hungry.
class GorgeHintArea : public HintArea {
 public:
  void Frame() override {
    HintArea::Frame();
    if (!gorge_ && heroIsInside) FindGorge();
  }
  int helps() const override { return gorge_ && !gorge_->gorgeActive ? next : HintArea::helps(); }

 private:
  void FindGorge() {
    for (const Ref<Gorge>& gorge : FindAll<Gorge>())
      if (object().Get<Intervall>()->Contains(gorge->transform().position())) gorge_ = gorge;
  }

  Ref<Gorge> gorge_;

  BOOST_DESCRIBE_CLASS(GorgeHintArea, (HintArea), (), (), ())
};

COMPONENTS(GorgeHintArea);

}  // namespace
