#include "engine/object/object.h"
#include "game/foundation/developer_cfg.h"

namespace {

// Keeps what is only for fingers off a desktop.
class DisableIfNotMobile : public Component {
 public:
  void Create() override {
    if (!DeveloperCfg::IsMobile()) object().SetActive(false);
  }

 private:
  BOOST_DESCRIBE_CLASS(DisableIfNotMobile, (Component), (), (), ())
};

COMPONENTS(DisableIfNotMobile);

}  // namespace
