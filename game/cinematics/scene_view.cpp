// The eye of a scene: a clip moves it and says how much it sees. Narrower screens see more above
// and below, so that all of them are as wide. Who dies meanwhile sees his death, and nothing else.
#include "engine/object/object.h"
#include "game/play/hero.h"
#include "game/play/stage.h"

namespace {

class SceneView : public Component {
 public:
  bool films = false;
  float height = 20;  // half of what it sees; more on narrow screens
  float follows = 3;  // of the way to there, a second

  void Late() override {
    if (films && !Hero::heroDied) Stage::shot.By(*this, {transform().position(), height, follows});
    else Stage::shot.LetGo(*this);
  }

 private:
  BOOST_DESCRIBE_CLASS(SceneView, (Component), (films, height, follows), (), ())
};

COMPONENTS(SceneView);

}  // namespace
