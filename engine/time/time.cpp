#include "engine/time/time.h"

#include <algorithm>

float Time::delta_ = 0, Time::real_delta_ = 0, Time::scale_ = 1;
double Time::now_ = 0, Time::real_now_ = 0, Time::scene_began_ = 0;
int Time::frame_ = 0, Time::frame_rate_ = 30;

void Time::SetScale(float scale) { scale_ = std::max(scale, 0.0f); }
void Time::SetFrameRate(int frames_per_second) { frame_rate_ = std::max(frames_per_second, 1); }
