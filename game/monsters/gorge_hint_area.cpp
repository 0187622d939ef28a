#include "game/foundation/intervall.h"
#include "game/hints/hint_area.h"
#include "game/monsters/gorge.h"

namespace {

// Where a gorge lies in the road. Once it is gorged the next hint helps, until a death brings it
// back hungry.
class GorgeHintArea : public HintArea {
 public:
  bool shutOff = false;  // then none does

  void Frame() override {
    HintArea::Frame();
    if (!gorge_ && heroIsInside) FindGorge();
    bool full = gorge_ && !gorge_->gorgeActive;
    if (std::exchange(was_full_, full) == full) return;
    if (!full) MoveOn(sentence_);
    else MoveOn(shutOff ? -1 : sentence_ + 1);
  }

 private:
  void FindGorge() {
    for (const Ref<Gorge>& gorge : FindAll<Gorge>())
      if (object().Get<Intervall>()->Contains(gorge->transform().position())) gorge_ = gorge;
  }

  Ref<Gorge> gorge_;
  bool was_full_ = false;

  BOOST_DESCRIBE_CLASS(GorgeHintArea, (HintArea), (shutOff), (), ())
};

COMPONENTS(GorgeHintArea);

}  // namespace
