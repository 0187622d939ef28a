#include "game/foundation/frame_rate.h"

#include <charconv>

#include "engine/time/time.h"

COMPONENTS(FPSCountVisualization, fpsGui);

namespace {
constexpr Color kRed{1, 0, 0, 1}, kYellow{1, 1, 0, 1}, kGreen{0, 1, 0, 1};
constexpr float kSlow = 10, kFast = 30;  // frames a second
}  // namespace

void FPSCountVisualization::Frame() {
  deltaTime += (Time::real_delta() - deltaTime) * 0.1f;
  float share = Clamp01(1 / deltaTime / maxFPS);
  float width = background->object().Get<RectTransform>()->rect().width;
  pointer->SetPosition({share * width - width / 2, 0});
  background->color = Lerp(kRed, kGreen, share);
}

void fpsGui::Start() {
  text_ = object().Get<Text>();
  if (!text_) SetEnabled(false);
  timeleft = updateInterval;
}

void fpsGui::Frame() {
  timeleft -= Time::real_delta();
  if (Time::scale() > 0 && Time::real_delta() > 0) accum += 1 / Time::real_delta();
  ++frames;
  if (timeleft > 0) return;
  float rate = std::round(accum / static_cast<float>(frames) * 100) / 100;
  char digits[32];
  auto end = std::to_chars(digits, std::end(digits), rate, std::chars_format::fixed, 2).ptr;
  text_->text = std::string(digits, end) + " FPS";
  text_->color = rate < kSlow ? kRed : rate < kFast ? kYellow : kGreen;
  timeleft = updateInterval;
  accum = 0;
  frames = 0;
}
