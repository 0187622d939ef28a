/*
 * Moves a letter from point to point at a speed that grows while it descends, then fixes it at the
 * last point and, once the hero is clear, puts it on the ground layer. Each frame does one of
 * these two jobs, chosen by lerpThroughCurve, and the path must have at least two points before
 * anything moves.
 */
#include "game/words/letter_curve_lerp.h"

#include "engine/time/time.h"
#include "game/play/world.h"
#include "game/words/letter_behaviour.h"

COMPONENTS(LetterCurveLerp);

namespace {

constexpr float kSpeed = 35;           // units a second, to begin with
constexpr float kDownhill = 50;        // what a second downhill adds to that
constexpr vec2 kHeroAway{1.4f, 1.5f};  // from its middle: nearer, he would stand in it

}  // namespace

void LetterCurveLerp::Start() {
  letter_ = object().Get<LetterBehaviour>();
  letter_->passable.By(*this);
  speed_ = kSpeed;
  last_height_ = transform().position().y;
}

void LetterCurveLerp::Frame() {
  if (lerpThroughCurve) FollowCurve();
  else BecomeGround();
}

void LetterCurveLerp::FollowCurve() {
  if (curve_.size() < 2) return;
  float height = transform().position().y;
  if (height < last_height_) speed_ += kDownhill * Time::delta();
  last_height_ = height;

  vec2 start = curve_[from_], end = curve_[from_ + 1];
  float length = glm::distance(start, end);
  // At speed 35 on a stretch of 7 units, a frame of 0.1 s adds 0.5. Two equal points have length 0
  // and count as covered, which avoids a division by zero.
  share_ = length > 0 ? Clamp01(share_ + speed_ * Time::delta() / length) : 1;
  transform().SetPosition(vec3(Lerp(start, end, share_), 0));
  if (share_ < 1) return;
  share_ = 0;
  if (++from_ < std::ssize(curve_) - 1) return;
  lerpThroughCurve = false;
  letter_->passable.LetGo(*this);
  letter_->letterIsGrounded = letter_->ignoreAllUpdates = true;
  letter_->MakeKinematic();
  letter_->thisRigisbody2D->gravityScale = 0;
}

void LetterCurveLerp::BecomeGround() {
  if (object().layer() == World::ground || !World::hero) return;
  vec2 away = World::hero->transform().position() - transform().position();
  if (std::abs(away.x) > kHeroAway.x || away.y > kHeroAway.y) object().SetLayer(World::ground);
}
