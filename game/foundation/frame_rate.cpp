#include "game/foundation/frame_rate.h"

#include "engine/time/time.h"

COMPONENTS(FPSCountVisualization);

namespace {
constexpr Color kTooSlow{1, 0, 0, 1}, kFastEnough{0, 1, 0, 1};
constexpr float kReadable = 0.5f;  // seconds between two numbers
}  // namespace

void FPSCountVisualization::Frame() {
  frame_ += (Time::real_delta() - frame_) * 0.1f;
  float rate = 1 / frame_, share = Clamp01(rate / maxFPS);
  float width = background->object().Get<RectTransform>()->rect().width;
  pointer->SetPosition({share * width - width / 2, 0});
  background->color = Lerp(kTooSlow, kFastEnough, share);

  auto now = static_cast<float>(Time::real_now());
  if (now < written_ + kReadable) return;
  written_ = now;
  number->text = std::to_string(static_cast<int>(std::round(rate))) + " FPS";
}
