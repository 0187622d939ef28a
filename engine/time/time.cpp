#include "engine/time/time.h"

#include <algorithm>

#include "engine/object/component.h"

namespace {
constexpr float kFastest = 100;  // beyond that a frame would have no end of physics steps
}

float Time::delta_ = 0, Time::real_delta_ = 0, Time::scale_ = 1;
double Time::now_ = 0, Time::real_now_ = 0, Time::scene_began_ = 0;
int Time::frame_ = 0, Time::frame_rate_ = 30;

void Time::SetScale(float scale) {
  if (AreNumbers("the speed of time", {scale})) scale_ = std::clamp(scale, 0.0f, kFastest);
}
void Time::SetFrameRate(int frames_per_second) { frame_rate_ = std::max(frames_per_second, 1); }
