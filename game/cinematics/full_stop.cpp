#include "game/cinematics/full_stop.h"
#include "engine/animation/animator.h"
#include "engine/physics/physics.h"
#include "engine/time/time.h"
#include "game/land/earth.h"
#include "game/play/world.h"
#include "game/world/world_triggers.h"

namespace {

constexpr float kWeight = 26;       // units a second, by which it falls faster in each
constexpr float kLineBegins = 9;    // units a second, at which the ground is written at first
constexpr float kLineHurries = 18;  // by which that grows in each second
constexpr float kFarEnough = 90;    // units to both sides; then all of it is there

}  // namespace

COMPONENTS(FullStop);

// Until it falls there is no ground to be seen.
void FullStop::Start() {
  ground_ = World::segment->object().GetAllBelow<Earth>();
  WriteGround(-1);
}

void FullStop::Appear() { object().Get<Animator>()->SetTrigger("appear"); }

void FullStop::Fall() {
  vec2 place = transform().position();
  if (RayHit ground = Physics::Ray(place, {0, -1}, 100, World::staticJustGround))
    height_ = ground.point.y;
  falls_ = true;
}

void FullStop::Frame() {
  if (falls_) {
    speed_ += kWeight * Time::delta();
    transform().Translate({0, -speed_ * Time::delta()});
    if (transform().position().y <= height_) Land();
  } else if (lies_ && way_ < kFarEnough) {
    speed_ += kLineHurries * Time::delta();
    way_ += speed_ * Time::delta();
    WriteGround(way_ < kFarEnough ? way_ : INFINITY);
  }
}

void FullStop::Land() {
  falls_ = false;
  lies_ = true;
  speed_ = kLineBegins;
  transform().SetPosition(vec2(transform().position().x, height_));
  object().Get<Animator>()->SetTrigger("land");
}

void FullStop::BecomeGround() {
  falls_ = false;
  way_ = kFarEnough;
  WriteGround(INFINITY);
  object().SetActive(false);
}

void FullStop::WriteGround(float way) {
  for (const Ref<Earth>& earth : ground_)
    if (earth) earth->Write(transform().position().x, way);
}
