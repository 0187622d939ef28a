#include "game/epilogue/reads.h"

#include "engine/time/time.h"
#include "game/hero/hero_gaze.h"

COMPONENTS(Reads);

namespace {

constexpr float kTurns = 0.5f;   // seconds to the words, and back
constexpr float kReads = 4.5f;   // seconds there
constexpr float kHeight = 0.5f;  // of the line, above its place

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
  vec2 there = PupilTowards(transform(), words_->position() + along);
  float turned = Clamp01(std::min(looked_, back) / kTurns);
  transform().SetLocalPosition(Lerp(vec2(transform().local_position()), there, turned));
}
