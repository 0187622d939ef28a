#include "game/environment/trembling.h"

#include "engine/random.h"
#include "engine/time/time.h"

COMPONENTS(Trembling);

namespace {
constexpr float kStiffness = 70, kDamping = 2.4f, kLongestStep = 0.05f;
constexpr float kRest = 0.02f;  // degrees, and a second: too little to be seen
}  // namespace

void Trembling::Tread(vec2 place, float weight) {
  for (const Ref<Trembling>& thing : FindAll<Trembling>()) {
    float distance = std::abs(thing->transform().position().x - place.x);
    if (distance < thing->reach) thing->Feel(weight * (1 - distance / thing->reach));
  }
}

void Trembling::Start() {
  home_ = transform().local_angle();
  grains_ = object().GetBelow<ParticleSystem>();
}

void Trembling::Feel(float strength) {
  speed_ += (Random::Int(0, 2) ? 1.0f : -1.0f) * strength * swing * std::sqrt(kStiffness);
  if (grains_) grains_->Emit(static_cast<int>(std::lround(strength * static_cast<float>(dust))));
}

void Trembling::Frame() {
  if (std::abs(turned_) + std::abs(speed_) < kRest) return;
  float seconds = std::min(Time::delta(), kLongestStep);
  speed_ += (-kStiffness * turned_ - kDamping * speed_) * seconds;
  turned_ += speed_ * seconds;
  transform().SetLocalAngle(home_ + turned_);
}
