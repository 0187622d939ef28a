#include "game/foundation/frame_rate.h"

#include <charconv>

#include "engine/time/time.h"

COMPONENTS(FPSCountVisualization, fpsGui);

namespace {
constexpr Color kRed{1, 0, 0, 1}, kYellow{1, 1, 0, 1}, kGreen{0, 1, 0, 1};
}

void FPSCountVisualization::Frame() {
  deltaTime += (Time::real_delta() - deltaTime) * 0.1f;
  float share = Clamp01(1 / deltaTime / maxFPS);
  float width = background->object().Get<RectTransform>()->rect().width;
  pointer->SetPosition({share * width - width / 2, 0});
  background->color = Lerp(kRed, kGreen, share);
}

void fpsGui::Frame() {
  timeleft -= Time::real_delta();
  if (Time::delta() > 0) accum += Time::scale() / Time::delta();
  ++frames;
  if (timeleft > 0) return;

  float average = accum / static_cast<float>(frames);
  char number[32];
  auto end = std::to_chars(number, std::end(number), average, std::chars_format::fixed, 2).ptr;
  Ref<Text> text = object().Get<Text>();
  text->text.assign(number, end) += " FPS";
  text->color = average < 10 ? kRed : average < 30 ? kYellow : kGreen;
  timeleft = updateInterval;
  accum = 0;
  frames = 0;
}
