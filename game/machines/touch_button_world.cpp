#include "engine/object/object.h"
#include "engine/time/time.h"
#include "game/foundation/developer_cfg.h"
#include "game/machines/display.h"
#include "game/play/hero.h"

namespace {

// Where a finger touches a letter dispenser, on the touch build only. It reaches this collider even
// while touches of the canvas are not heard of.
class TouchButtonWorld : public Component {
 public:
  void Create() override { SetEnabled(DeveloperCfg::IsMobile()); }
  void Start() override { display_ = object().parent()->GetBelow<Display>(); }
  void PointerDown() override {
    if (Time::scale() <= 0) return;
    if (display_->displayOn) Hero::m_TouchButtonDown = true;
    else display_->PressInVain();
  }
  void PointerUp() override { Hero::m_TouchButtonDown = false; }

 private:
  Ref<Display> display_;

  BOOST_DESCRIBE_CLASS(TouchButtonWorld, (Component), (), (), ())
};

COMPONENTS(TouchButtonWorld);

}  // namespace
