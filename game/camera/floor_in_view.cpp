#include "game/camera/floor_in_view.h"

#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/play/hero.h"
#include "game/play/world.h"

namespace {

constexpr float kKnee = 0.6f;                      // above his feet the look for a floor begins,
constexpr float kDeepest = 40;                     // and so far below that it ends
constexpr float kFallen = 0.3f;                    // who is so far below the last one has left it
constexpr float kBeside[] = {-7, -3.5f, 3.5f, 7};  // where an edge is looked beyond
constexpr float kEdge = 2;                         // what is less deep is no edge
// Shares of half the picture's height, below its middle:
constexpr float kSeen = 0.88f;     // there the lower floor lies then,
constexpr float kHighest = 0.16f;  // his own at the highest
constexpr float kLost = 1;         // where his feet touch the edge of the picture
constexpr float kStiff = 3.2f;     // a spring that never swings beyond: half a second to get there

float FloorBelow(vec2 place) {
  RayHit floor = Physics::Ray(place + vec2(0, kKnee), {0, -1}, kDeepest, World::staticJustGround);
  return floor ? floor.point.y : INFINITY;
}

}  // namespace

void FloorInView::Stand(vec2 feet, bool stands) {
  feet_ = feet;
  if (!stands && arrives_ == 0 && feet.y > floor_ - kFallen) return;
  if (float floor = FloorBelow(feet); floor < INFINITY) floor_ = floor;  // none: an abyss
  stood_ = stands;
}

// In the air, and no lower than where he left the ground.
bool FloorInView::Jumps() {
  Ref<Hero> he = World::myHeroController;
  if (!he || arrives_ > 0) return false;
  float feet = he->transform().position().y;
  if (he->heroIsgrounded) left_ = feet;
  return !he->heroIsgrounded && he->Is(Hero::Way::OnFoot) && feet > left_ - kFallen;
}

void FloorInView::Settle(float size) {
  if (!Jumps()) seen_ = here;
  if (floor_ == kNone) return;
  float aim = Aim(size);
  if (arrives_ > 0) --arrives_, least_ = aim, speed_ = 0;
  float time = Time::delta(), held = 1 + kStiff * time;
  speed_ = (speed_ + kStiff * kStiff * time * (aim - least_)) / (held * held);
  least_ += speed_ * time;
  if (stood_) most_ = least_ + (kLost - seen_.low) * size;
}

float FloorInView::Aim(float size) const {
  if (seen_.still < INFINITY) return seen_.still;
  float aim = floor_ + seen_.low * size, highest = std::min(aim, floor_ + kHighest * size);
  if (!seen_.deep) return aim;
  for (float beside : kBeside)
    if (float below = FloorBelow({feet_.x + beside, floor_}); below < floor_ - kEdge)
      aim = std::clamp(below + kSeen * size, highest, aim);
  return aim;
}
