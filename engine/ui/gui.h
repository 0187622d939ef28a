// The immediate-mode GUI: what components draw in their DrawGui.
//
// That call comes exactly twice a frame, first to lay out and then to paint, so whatever advances
// in it keeps its pace; only the second pass draws. Places are pixels from the upper left corner of
// the innermost open group, y down. Measure() of font.h tells a text's size at any time.
#pragma once
#include <string_view>

#include "engine/graphics/font.h"
#include "engine/graphics/sprite.h"
#include "engine/math.h"

class Gui {
 public:
  static bool painting();  // the second pass

  // These hold until the end of the DrawGui that calls them.
  static void SetDepth(int depth);          // the lowest lies on top; 0 unless said
  static void SetColor(const Color& tint);  // multiplies all that follows
  static const Color& color();

  // Moves the origin to the group's corner and cuts off what stands over its edges. Groups can be
  // closed and opened again as often as a page likes.
  static void BeginGroup(const Rect& group);
  static void EndGroup();

  static inline TextStyle label_style;  // of labels that bring none; whoever changes it, for all
  static void Label(const Rect& rect, std::string_view text, const TextStyle& style = label_style);
  // Stretched over the rectangle. A gamma above 1 brightens it.
  static void Picture(const Rect& rect, const Loaded<Sprite>& picture, float gamma = 1);

  // A group that shows a part of some larger content: `position` is the place in it that stands in
  // the view's upper left corner. Returns it, kept within what there is to see.
  static vec2 BeginScroll(const Rect& view, const Rect& content, vec2 position);
  static void EndScroll();
};
