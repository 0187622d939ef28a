/*
 * Collects lines through static calls, draws them as thin quads and drops them when their time is
 * up. The calls reach the instance that was enabled last; while there is none, they do nothing.
 */
#include "game/foundation/debug_lines.h"

#include "engine/graphics/batch.h"
#include "engine/time/time.h"

COMPONENTS(DebugLines);

namespace {
constexpr float kStays = 0.07f;  // seconds: until the next ray of the same kind, mostly
constexpr float kHalfWidth = 0.015f;
constexpr Color kWord{1, 0, 0, 1};
}  // namespace

void DebugLines::Show(vec2 from, vec2 to, const Color& color) {
  if (shown_) shown_->lines_.push_back({from, to, color, Time::now() + kStays});
}

void DebugLines::ShowBox(const Bounds& box, const Color& color) {
  vec2 upper_left(box.min.x, box.max.y), lower_right(box.max.x, box.min.y);
  Show(upper_left, box.max, color);
  Show(box.min, lower_right, color);
  Show(box.min, upper_left, color);
  Show(lower_right, box.max, color);
}

// Spans the ends of all lines; without lines it stays the empty box.
Bounds DebugLines::bounds() const {
  Bounds all = Bounds::Empty();
  for (const Line& line : lines_) {
    all.Include(line.from);
    all.Include(line.to);
  }
  return all;
}

void DebugLines::Draw(Batch& batch) {
  for (const Line& line : lines_) {
    vec2 along = (line.to - line.from) * 0.5f;
    float length = glm::length(along);
    // Such a line has no direction, and the next step would divide by zero.
    if (length == 0) continue;
    // Half the line turned by a right angle and brought to the length kHalfWidth: along (3, 4) has
    // length 5, which gives (-4, 3) * 0.003 = (-0.012, 0.009), 0.015 long.
    vec2 aside = vec2(-along.y, along.x) * (kHalfWidth / length);
    batch.Quad(nullptr, vec3(line.from + along, 0), along, aside, line.color);
  }
}

void DebugLines::Enabled() {
  Renderer::Enabled();
  shown_ = this;
}
void DebugLines::Disabled() {
  Renderer::Disabled();
  shown_ = nullptr;
  // Otherwise old lines could show up again when it is next enabled.
  lines_.clear();
}

void DebugLines::Frame() {
  std::erase_if(lines_, [](const Line& line) { return line.until <= Time::now(); });
}

namespace myClasses::MyDebugs {

void DebugWordToBox(const Bounds& topBox) { DebugLines::ShowBox(topBox, kWord); }

}  // namespace myClasses::MyDebugs
