#include "engine/ui/scroll_area.h"

#include "engine/object/object.h"

// What is higher than its window covers it, the rest stays.
void ScrollArea::Scroll(float by) {
  Ref<RectTransform> window = object().Get<RectTransform>();
  if (!content || !window) return;
  Rect view = window->rect(), all = content->rect();
  const Transform &own = transform(), &moved = content->transform();
  float low = own.ToLocal(moved.ToWorld({all.x, all.y, 0})).y;
  float high = own.ToLocal(moved.ToWorld({all.x, all.y + all.height, 0})).y;
  if (high - low <= view.height) return;
  float step = std::clamp(by, view.y + view.height - high, view.y - low);
  if (step != 0) content->SetPosition(content->position + vec2(0, step));
}

COMPONENTS(ScrollArea);
