/*
 * Stretches strands of goo towards their targets and pulls them in again. Gooify just sets the
 * state: Late then lengthens the strands while sticks_ holds, or shrinks them while visible_ is
 * still set. Strands, targets_ and scaleMultiplyers belong together by index, so the order of the
 * children counts.
 */
#include "game/environment/goo_controller.h"

#include "engine/time/time.h"
#include "game/words/letter_behaviour.h"

COMPONENTS(GooController);

namespace {

constexpr float kGrows = 5;     // of a strand's length, a second
constexpr float kShrinks = 10;  // of what is left, a second
constexpr float kGone = 0.01f;  // what is shorter isn't seen

std::vector<Ref<Transform>> Below(Ref<Object> holder) {
  std::vector<Ref<Transform>> all;
  if (holder)
    for (Object* child : holder->children()) all.push_back(&child->transform());
  return all;
}

void SetLength(Transform& strand, float scale) {
  strand.SetLocalScale({scale, strand.local_scale().y});
}

}  // namespace

void GooController::Create() {
  strands_ = Below(object().Child(0));
  if (!myLetterBehaviour) myLetterBehaviour = object().GetAbove<LetterBehaviour>();
}

std::vector<Ref<Transform>> GooController::GetThisTargets() const {
  // The second child holds the targets, but just when there are exactly two children; otherwise
  // the list is empty.
  return object().children().size() == 2 ? Below(object().Child(1)) : std::vector<Ref<Transform>>();
}

void GooController::Gooify(bool condition) {
  sticks_ = condition;
  // Letting go leaves visible_ set, so that Late still pulls the strands in; grown_ goes back to 0
  // for the next time.
  if (condition) visible_ = true;
  else grown_ = 0;
}
Routine GooController::GooifyInSeconds(float seconds, bool condition) {
  co_await Seconds(seconds);
  Gooify(condition);
}

void GooController::FixRotation(bool condition) {
  if (!myLetterBehaviour || !myLetterBehaviour->thisRigisbody2D) return;
  myLetterBehaviour->thisRigisbody2D->fixedAngle = condition;
  myLetterBehaviour->letterIsPartOfGoo = condition;
}

void GooController::Late() {
  if (sticks_) Stretch();
  else if (visible_) Retract();
}

void GooController::Stretch() {
  grown_ = Clamp01(grown_ + kGrows * Time::delta());
  for (size_t i = 0; i < std::min(strands_.size(), targets_.size()); ++i) {
    if (!targets_[i]) continue;
    vec2 way = vec2(targets_[i]->position()) - vec2(strands_[i]->position());
    strands_[i]->SetAngle(Degrees(std::atan2(way.y, way.x)));
    float scale = i < scaleMultiplyers.size() ? scaleMultiplyers[i] : 1;
    SetLength(*strands_[i], glm::length(way) * scale * grown_);
  }
}

void GooController::Retract() {
  for (const Ref<Transform>& strand : strands_) {
    // At 0.02 seconds a frame a fifth of the length goes each time: 1, 0.8, 0.64. The clamp keeps
    // a frame longer than 0.1 seconds from turning the strand round.
    float scale = Lerp(strand->local_scale().x, 0, Clamp01(kShrinks * Time::delta()));
    SetLength(*strand, scale < kGone ? 0 : scale);
    if (scale < kGone) visible_ = false;
  }
}
