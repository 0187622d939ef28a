/*
 * Draws a line of 96 short pieces between 97 points, each of which hangs on a spring of its own.
 * Load gathers the weights, Frame lets the springs give way to them and forgets them, and Draw
 * joins the heights.
 */
#include "game/scrambler/board_line.h"

#include "engine/graphics/painter.h"
#include "engine/object/object.h"
#include "engine/time/time.h"
#include "engine/ui/rect_transform.h"

COMPONENTS(BoardLine);

namespace {

constexpr float kReach = 70;            // to each side of what stands on it
constexpr float kTension = 900;         // with this damping
constexpr float kDamping = 14;          // it swings for a third of a second
constexpr float kLongestFrame = 0.02f;  // seconds: more, and it would begin to rattle
constexpr float kThickness = 8;         // with its soft edges

}  // namespace

float BoardLine::X(int point) const {
  return width_ * (static_cast<float>(point) / (kPoints - 1) - 0.5f);
}

void BoardLine::Load(float x, float weight) {
  for (int i = 0; i < kPoints; ++i) {
    float near = 1 - std::abs(X(i) - x) / kReach;
    // Falls off softly to both sides: 35 units away half of the weight is left. Several loads add
    // up.
    if (near > 0) weight_[i] += weight * near * near * (3 - 2 * near);
  }
}

void BoardLine::Frame() {
  width_ = object().Get<RectTransform>()->rect().width;
  float left = std::min(Time::real_delta(), 0.1f);
  for (float step; left > 0; left -= step) {
    // A frame of 0.05 seconds is swung in steps of 0.02, 0.02 and 0.01.
    step = std::min(left, kLongestFrame);
    for (int i = 0; i < kPoints; ++i) heights_[i].Swing(step, kTension, kDamping, -weight_[i]);
  }
  weight_ = {};
}

void BoardLine::Draw(const Rect&) {
  Pose own = transform().pose();
  for (int i = 1; i < kPoints; ++i) {
    vec2 from(X(i - 1), heights_[i - 1].at), to(X(i), heights_[i].at);
    // Twice the middle of the piece: at half the length and a width of 1280, pieces beyond 320 are
    // left out.
    if (std::abs(from.x + to.x) > width_ * length_) continue;
    vec2 way = to - from;
    Pose piece;
    piece.position = vec3((from + to) / 2.0f, 0);
    piece.angle = FoldDegrees(Degrees(std::atan2(way.y, way.x)));
    Painter::SetPose(own * piece);
    float length = glm::length(way);
    Painter::Picture(stroke, {-length / 2, -kThickness / 2, length, kThickness}, color);
  }
}
