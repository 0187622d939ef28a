// The eye of a scene: a clip moves it and says how much it sees. Narrower screens see more above
// and below, so that all of them are as wide. Who dies meanwhile sees his death, and nothing else.
// Who goes on takes the picture along, with what happens beside him.
#include "engine/object/object.h"
#include "game/play/hero.h"
#include "game/play/stage.h"

namespace {

class SceneView : public Component {
 public:
  bool films = false;
  float height = 20;  // half of what it sees; more on narrow screens
  float follows = 3;  // of the way to there, a second

  void GoAlong() { goes_along_ = films; }

  void Late() override {
    goes_along_ = goes_along_ && films;
    const vec2 place(transform().position());
    if (films && !goes_along_ && !Hero::heroDied) Stage::shot.By(*this, {place, height, follows});
    else Stage::shot.LetGo(*this);
    if (goes_along_) Stage::beside.By(*this, place);
    else Stage::beside.LetGo(*this);
  }

 private:
  bool goes_along_ = false;

  BOOST_DESCRIBE_CLASS(SceneView, (Component), (films, height, follows, GoAlong), (), ())
};

COMPONENTS(SceneView);

}  // namespace
