#include "engine/object/object.h"
#include "game/platform/platform_services.h"

namespace {

// What only a publisher can do isn't offered where there is none.
class ByPublisher : public Component {
 public:
  void Create() override {
    if (!PlatformServices::anybody_there()) object().SetActive(false);
  }

  BOOST_DESCRIBE_CLASS(ByPublisher, (Component), (), (), ())
};

COMPONENTS(ByPublisher);

}  // namespace
