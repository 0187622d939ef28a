/*
 * Works out an element's size and place from the rectangle above and writes the place to its
 * Transform. Setters, scene data and a new parent all lead to Fit, which then goes on to the
 * elements below; each builds on the finished size of the one above, so the order is from the top
 * down. A Transform moved by others takes the opposite way: Moved turns the new place into
 * `position`.
 */
#include "engine/ui/rect_transform.h"

#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/ui/canvas.h"

// Plain objects may stand between two elements to gather some of them.
const RectTransform* RectTransform::Above() const {
  // Starts at the parent, as the search would otherwise find this element itself.
  Ref<Object> parent = object().parent();
  return parent ? parent->GetAbove<RectTransform>().get() : nullptr;
}

// Where the position is counted from, in units of the element above.
vec2 RectTransform::AnchorPoint() const {
  const RectTransform* above = Above();
  // With 200 units above, pivot 0.5 and anchor 1 this is 200 * (1 - 0.5), 100 to the right of that
  // pivot. Stretch 1 with anchor 0 and an own pivot of 0.5 gives 0, the middle.
  return above ? above->full_size_ * (anchor + stretch * pivot - above->pivot) : vec2(0);
}

void RectTransform::Fit() {
  const RectTransform* above = Above();
  full_size_ = size + (above ? stretch * above->full_size_ : vec2(0));
  // Noted before the transform is written, so that Moved doesn't take this for a move by others.
  placed_ = AnchorPoint() + position;
  fitted_ = true;
  transform().SetLocalPosition(placed_);
  // An element fits its own children in turn; plain objects are only looked through.
  auto fit_below = [](auto& self, const Object& parent) -> void {
    for (Object* child : parent.children())
      if (auto element = child->Get<RectTransform>()) element->Fit();
      else self(self, *child);
  };
  fit_below(fit_below, object());
}

void RectTransform::Create() { Fit(); }
void RectTransform::Rearranged() { Fit(); }
void RectTransform::Changed() { Fit(); }

void RectTransform::Moved() {
  vec2 now = transform().local_position();
  // Before the first Fit `placed_` means nothing yet, and `position` must stay as the scene wrote
  // it.
  if (fitted_ && now != placed_) {
    // Fit the other way round. The size stays, so nothing below has to be fitted.
    position = now - AnchorPoint();
    placed_ = now;
  }
  transform().pose();  // reading it makes sure that the next move is told as well
}

// One place that is none would reach every element below, and the drawing.
bool RectTransform::Accepts(const char* what, vec2 value) const {
  if (std::isfinite(value.x) && std::isfinite(value.y)) return true;
  Log::Error(object().path(), ": its ", what, " can't be ", value.x, ", ", value.y);
  return false;
}

void RectTransform::SetAnchor(vec2 to, vec2 stretched) {
  if (!Accepts("anchor", to) || !Accepts("stretch", stretched)) return;
  anchor = to;
  stretch = stretched;
  Fit();
}

void RectTransform::SetPivot(vec2 to) {
  if (!Accepts("pivot", to)) return;
  pivot = to;
  Fit();
}

void RectTransform::SetPosition(vec2 to) {
  if (!Accepts("position", to)) return;
  position = to;
  Fit();
}

void RectTransform::SetSize(vec2 to) {
  if (!Accepts("size", to)) return;
  const RectTransform* above = Above();
  // Takes off what the stretch will add: 160 wanted, under 200 with stretch 1, is stored as -40.
  size = to - (above ? stretch * above->full_size_ : vec2(0));
  Fit();
}

Rect RectTransform::rect() const {
  vec2 corner = -pivot * full_size_;
  return {corner.x, corner.y, full_size_.x, full_size_.y};
}

Rect RectTransform::on_canvas() const {
  Ref<Canvas> canvas = object().GetAbove<Canvas>();
  Ref<RectTransform> sheet = canvas ? canvas->object().Get<RectTransform>() : nullptr;
  if (!sheet) return rect();
  Rect own = rect(), whole = sheet->rect();
  vec2 corner(own.x, own.y), size(own.width, own.height);
  vec2 low = sheet->transform().ToLocal(transform().ToWorld({corner, 0}));
  vec2 high = sheet->transform().ToLocal(transform().ToWorld({corner + size, 0}));
  // Counted from the sheet's corner: on a sheet 1280 wide with pivot 0.5 that is -640, so a point
  // there gives 0.
  return {low.x - whole.x, low.y - whole.y, high.x - low.x, high.y - low.y};
}

vec2 RectTransform::FromScreen(vec2 pixel) const {
  // The element's own z keeps the point in its plane.
  return transform().ToLocal({Canvas::ToWorld(object(), pixel), transform().position().z});
}

COMPONENTS(RectTransform);
