/*
 * Moves one row of columns as damped springs. Begin comes first, as it sizes the vectors that the
 * others index; then each swing runs Swing, Spread and Level in this order.
 */
#include "game/environment/water_columns.h"

#include <numeric>

namespace {
constexpr float kRises = 0.08f;  // of the way to a new rest, in each swing
}

void WaterColumns::Begin(int count, float rest) {
  rest_ = level_ = rest;
  lift_ = lift_before_ = 0;
  height_.assign(count, rest);
  before_ = height_;
  speed_.assign(count, 0);
  gain_ = speed_;
}

void WaterColumns::Swing(float tension, float dampening) {
  for (size_t i = 0; i < height_.size(); ++i) {
    before_[i] = height_[i];
    speed_[i] += (rest_ - height_[i]) * tension - speed_[i] * dampening;
    height_[i] += speed_[i];
  }
}

void WaterColumns::Spread(float share, int times) {
  const int last = count() - 1;
  if (last < 1) return;
  for (; times > 0; --times) {
    // All gains are taken before one is applied, so neither side is favoured. With a share of
    // 0.25, heights 0, 1, 0 become 0.25, 0.5, 0.25.
    gain_[0] = share * (height_[1] - height_[0]);
    for (int i = 1; i < last; ++i)
      gain_[i] = share * (height_[i - 1] - 2 * height_[i] + height_[i + 1]);
    gain_[last] = share * (height_[last - 1] - height_[last]);
    for (int i = 0; i <= last; ++i) {
      speed_[i] += gain_[i];
      height_[i] += gain_[i];
    }
  }
}

void WaterColumns::Level() {
  level_ += (rest_ - level_) * kRises;
  lift_before_ = lift_;
  // With the level at 1 and a mean of 0.9, seen raises each column by 0.1.
  lift_ =
      level_ - std::accumulate(height_.begin(), height_.end(), 0.0f) / static_cast<float>(count());
}
