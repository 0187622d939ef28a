// The eye of a scene: a clip moves it and says how much it sees. Narrower screens see more above
// and below, so that all of them are as wide. Who dies meanwhile sees his death, and nothing else.
// Who goes on takes the picture along, with what happens beside him; who strolls is filmed with it.
#include <algorithm>
#include <cmath>

#include "engine/object/object.h"
#include "game/play/hero.h"
#include "game/play/stage.h"
#include "game/play/world.h"

namespace {

constexpr float kAround = 8;        // units to either side of what is filmed with him
constexpr float kWide = 16 / 9.0f;  // the picture, in heights

class SceneView : public Component {
 public:
  bool films = false;
  float height = 20;  // half of what it sees; more on narrow screens
  float follows = 3;  // of the way to there, a second

  void GoAlong() { goes_along_ = films; }
  void TakeHimIn() { with_him_ = films; }

  void Late() override {
    goes_along_ = goes_along_ && films;
    with_him_ = with_him_ && films && World::hero;
    if (films && !goes_along_ && !Hero::heroDied) Stage::shot.By(*this, with_him_ ? Both() : It());
    else Stage::shot.LetGo(*this);
    if (goes_along_) Stage::beside.By(*this, It().place);
    else Stage::beside.LetGo(*this);
  }

 private:
  Shot It() const { return {transform().position(), height, follows}; }
  Shot Both() const {
    const vec2 him = World::hero->transform().position(), way = him - It().place;
    const float needs = (std::abs(way.x) / 2 + kAround) / kWide;
    return {It().place + way / 2.0f, std::max(height, needs), follows};
  }

  bool goes_along_ = false, with_him_ = false;

  BOOST_DESCRIBE_CLASS(SceneView, (Component), (films, height, follows, GoAlong, TakeHimIn), (), ())
};

COMPONENTS(SceneView);

}  // namespace
