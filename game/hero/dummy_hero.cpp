#include "game/camera/camera_follow.h"

namespace {

// Something that the camera follows where there is no hero.
class DummyHero : public Component {
 public:
  void Create() override { CameraFollow::hero = transform(); }

 private:
  BOOST_DESCRIBE_CLASS(DummyHero, (Component), (), (), ())
};

COMPONENTS(DummyHero);

}  // namespace
