// Lets a clip say which hint helps here from now on.
#include "game/hints/hint_area.h"

namespace {

class OtherHint : public Component {
 public:
  void HelpWith(int hint) {
    if (Ref<HintArea> area = HintArea::Around(object())) area->instead.By(*this, hint);
  }

 private:
  BOOST_DESCRIBE_CLASS(OtherHint, (Component), (HelpWith), (), ())
};

COMPONENTS(OtherHint);

}  // namespace
