/*
 * Once started, the picture's scale moves every frame to the swollen size, then back to the one
 * measured at creation.
 */
#include "game/input/on_tap_button_scaler.h"

#include "engine/object/object.h"
#include "engine/time/time.h"

COMPONENTS(OnTapButtonScaler);

namespace {
constexpr float kSpeed = 8;  // of the scale, a second
}

void OnTapButtonScaler::Create() {
  picture_ = object().parent()->Child("ButtonImage")->Get<Image>();
  rest_ = picture_->transform().local_scale().x;
}

void OnTapButtonScaler::StartScale() {
  if (picture_->color.a == 1) moving_ = true;
}

void OnTapButtonScaler::Frame() {
  if (!moving_) return;
  float target = returning_ ? rest_ : rest_ * scaleMultiplier;
  float scale = MoveTowards(picture_->transform().local_scale().x, target, Time::delta() * kSpeed);
  picture_->transform().SetLocalScale(vec3(scale));
  if (scale != target) return;
  // Reaching the swollen size keeps it moving and turns it back; reaching rest clears both flags.
  moving_ = !returning_;
  returning_ = !returning_;
}
