#include "engine/ui/scroll_area.h"

#include "engine/object/object.h"

namespace {

// How far an edge may move on: what is larger than its window covers it, the rest stays.
float Within(float by, float low, float high, float window_low, float window_high) {
  if (high - low <= window_high - window_low) return 0;
  return std::clamp(by, window_high - high, window_low - low);
}

}  // namespace

void ScrollArea::Scroll(vec2 by) {
  Ref<RectTransform> window = object().Get<RectTransform>();
  if (!content || !window) return;
  Rect view = window->rect(), all = content->rect();
  const Transform &own = transform(), &moved = content->transform();
  vec2 low = own.ToLocal(moved.ToWorld({all.x, all.y, 0}));
  vec2 high = own.ToLocal(moved.ToWorld({all.x + all.width, all.y + all.height, 0}));
  vec2 step(horizontal ? Within(by.x, low.x, high.x, view.x, view.x + view.width) : 0,
            vertical ? Within(by.y, low.y, high.y, view.y, view.y + view.height) : 0);
  if (step != vec2(0)) content->SetPosition(content->position + step);
}

COMPONENTS(ScrollArea);
