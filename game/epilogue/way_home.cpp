// What the way home needs: feet that find the ground, and a day that goes by while he walks.
#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/physics/physics.h"
#include "engine/resources/proof.h"
#include "game/camera/moods.h"
#include "game/play/world.h"

namespace {

// Stands on whatever ground there is where a clip has put it.
class OnTheGround : public Component {
 public:
  static constexpr int kLateOrder = -10;  // before anybody looks at it

  float above = 0;  // while it hops

  void Late() override {
    vec2 place(transform().position());
    RayHit ground =
        Physics::Ray({place.x, kFromAbove}, {0, -1}, kDeep, Layers::Only(World::ground));
    if (ground) transform().SetPosition(vec2(place.x, ground.point.y + above));
  }

 private:
  static constexpr float kFromAbove = 12, kDeep = 40;

  BOOST_DESCRIBE_CLASS(OnTheGround, (Component), (above), (), ())
};

// The clip of that day calls out its hours, and what he does in them.
class WayHome : public Component {
 public:
  Ref<Animator> him;

  void Light(const std::string& hour) {
    Ref<Moods> moods = Find<Moods>();
    const SegmentMood* mood = moods ? moods->moods.For(hour) : nullptr;
    if (mood) moods->TurnTo(*mood);
    else Log::Error("epilogue: there is no light for \"", hour, "\"");
  }
  void He(const std::string& does) { him->SetTrigger(does); }

  void Check(Proof& proof) override { proof.Expect(bool(him), "him", "who walks home"); }

 private:
  BOOST_DESCRIBE_CLASS(WayHome, (Component), (him, Light, He), (), ())
};

COMPONENTS(OnTheGround, WayHome);

}  // namespace
