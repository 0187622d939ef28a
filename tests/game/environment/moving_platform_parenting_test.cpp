/*
 * Places a lift at different spots below a rider with two feet and checks whose child the rider
 * becomes. IniTialize casts its rays down from rayPositions and from extra points between them,
 * and picks the parent at once, without a frame. Without a lift in reach, the rider goes to the
 * world's spawnParent.
 */
#include "game/environment/moving_platform_parenting.h"

#include "engine/physics/collider.h"
#include "game/play/world.h"
#include "tests/playground.h"

namespace {

struct MovingPlatformParentingTest : Playground {};

TEST_F(MovingPlatformParentingTest, RidesOnWhateverMovesBelowIt) {
  Ref<Object> world = MakeObject("World"), segment = MakeObject("segment");
  world->SetTag("world");
  world->Add<World>().spawnParent = &segment->transform();
  World::staticJustGround = Layers::Only(World::ground);
  Ref<Object> lift = MakeObject("lift");
  lift->SetLayer(World::ground);
  lift->SetTag(World::movingGroundTag);
  lift->Add<BoxCollider>().SetSize({1, 1});

  Ref<Object> rider = MakeObject("rider");
  auto& parenting = rider->Add<MovingPlatformParenting>();
  for (float x : {2.0f, -2.0f}) {
    Ref<Object> foot = MakeObject("foot", rider);
    foot->transform().SetPosition({x, 0});
    parenting.rayPositions.push_back(&foot->transform());
  }
  // The lift is one unit wide and high. At x 0 it spans -0.5 to 0.5, which the feet at 2 and -2
  // miss and a single ray half way between them hits. At x 9 it lies outside both feet, so the
  // extra ray doesn't help.
  struct {
    vec2 lift;
    int between;  // rays
    Ref<Object> parent;
  } cases[] = {
      {{-2, -3.4f}, 0, lift},     // 2.9 below its left foot
      {{-2, -3.6f}, 0, segment},  // out of reach
      {{0, -2}, 0, segment},      // between its feet
      {{0, -2}, 1, lift},        {{9, -2}, 1, segment},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(Log::Join("lift at ", c.lift.x, " ", c.lift.y, ", between: ", c.between));
    // Set free first, so that the parent from the case before can't pass for this one's.
    rider->SetParent(nullptr);
    lift->transform().SetPosition(c.lift);
    parenting.inBitweenRays = c.between;
    parenting.IniTialize();
    EXPECT_EQ(rider->parent(), c.parent);
  }
}

}  // namespace
