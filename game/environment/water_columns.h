// The surface of a water: a row of columns, each of which swings about its rest like a weight on a
// spring and pulls its neighbours along. Heights are units; speeds are units in one swing, of which
// there are thirty a second however fast the game runs.
#pragma once
#include <vector>

class WaterColumns {
 public:
  void Begin(int count, float rest);
  void SetRest(float rest) { rest_ = rest; }  // where they go from now on

  int count() const { return static_cast<int>(height_.size()); }
  float rest() const { return rest_; }
  float height(int column) const { return height_[column]; }
  float before(int column) const { return before_[column]; }  // one swing ago
  float speed(int column) const { return speed_[column]; }
  // As it is seen when the next swing has come so far, 0 to 1. What goes down somewhere comes up
  // elsewhere: a splash doesn't make a river lower.
  float seen(int column, float late) const {
    float from = before_[column] + lift_before_, to = height_[column] + lift_;
    return from + (to - from) * late;
  }

  void Push(int column, float speed) { speed_[column] += speed; }
  void SetSpeed(int column, float speed) { speed_[column] = speed; }

  void Swing(float tension, float dampening);
  // Each gives so much of what it stands above its neighbours to them, several times over.
  void Spread(float share, int times);
  void Level();  // at the end of each swing

 private:
  float rest_ = 0, level_ = 0;
  float lift_ = 0, lift_before_ = 0;  // from what they swing about to the level
  std::vector<float> height_, before_, speed_, gain_;
};
