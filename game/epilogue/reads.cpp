#include "game/epilogue/reads.h"

#include "engine/time/time.h"

COMPONENTS(Reads);

namespace {

constexpr float kTurns = 0.5f;       // seconds to the words, and back
constexpr float kReads = 4.5f;       // seconds
constexpr float kHeight = 0.5f;      // units, of the line above its place
constexpr vec2 kMiddle{0, 0.5f};     // of the white
constexpr vec2 kReach{0.11f, 0.2f};  // of the pupil in it

}  // namespace

void Reads::Look(const Transform& words, float width) {
  words_ = &words;
  width_ = width;
  looked_ = 0;
}

void Reads::Late() {
  float back = 2 * kTurns + kReads - looked_;  // seconds until he looks where his clip wants
  if (!words_ || back < 0) return;
  looked_ += Time::delta();
  vec3 along(width_ * (Clamp01((looked_ - kTurns) / kReads) - 0.5f), kHeight, 0);
  vec2 way(transform().object().parent()->transform().ToLocal(words_->position() + along));
  way -= kMiddle;
  vec2 there = kMiddle + way / std::max(glm::length(way), 0.1f) * kReach;
  float turned = Clamp01(std::min(looked_, back) / kTurns);
  transform().SetLocalPosition(Lerp(vec2(transform().local_position()), there, turned));
}
