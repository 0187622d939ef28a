/*
 * Sees to it that a graphic stands beside a RectTransform, without which a canvas wouldn't draw
 * it.
 */
#include "engine/ui/graphic.h"

#include "engine/object/object.h"
#include "engine/ui/rect_transform.h"

void Graphic::Create() {
  if (!object().Get<RectTransform>()) object().Add<RectTransform>();
}

COMPONENTS(Graphic);
