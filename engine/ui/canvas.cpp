/*
 * Keeps the enabled canvases in a list, fits them to the screen, draws their trees and finds the
 * element under a pixel. Nested canvases are in the list as well, but the loops pass over them,
 * since the walk through the outermost one's tree reaches them. Draw goes from back to front and
 * Touched from front to back, so the element seen on top is also the first to be asked. Both rely
 * on the order that FitAll last gave the list.
 */
#include "engine/ui/canvas.h"

#include <algorithm>

#include "engine/graphics/camera.h"
#include "engine/graphics/painter.h"
#include "engine/graphics/screen.h"
#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/ui/graphic.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/scroll_area.h"

namespace {

std::vector<Canvas*> canvases;  // the enabled ones, the topmost last

// GetAbove starts at the object itself, so the climb has to go on from the parent or it would find
// the same canvas again. Null when the object is on no canvas.
const Canvas* Outermost(const Object& object) {
  const Canvas* found = nullptr;
  for (Ref<Canvas> canvas = object.GetAbove<Canvas>(); canvas;) {
    found = canvas.get();
    Ref<Object> parent = found->object().parent();
    canvas = parent ? parent->GetAbove<Canvas>() : nullptr;
  }
  return found;
}

// What there is to know of an object before it is drawn or touched.
struct Element {
  // Draw and Touched both start from this, so they agree on what is shown. An inactive canvas
  // hides its whole branch, while an inactive scroll area merely stops cutting off.
  explicit Element(const Object& object) {
    shown = object.active();
    for (Component* component : object.components()) {
      if (auto* found = As<RectTransform>(component)) rect = found;
      if (auto* found = As<ScrollArea>(component); found && found->active()) area = found;
      if (auto* found = As<Canvas>(component)) {
        shown &= found->active();
        alpha = found->alpha;
      }
    }
  }
  bool shown = false;
  float alpha = 1;
  RectTransform* rect = nullptr;
  ScrollArea* area = nullptr;
};

// From the world in which a canvas stands to pixels.
Pose OnScreen(const Pose& world, const Camera* camera) {
  if (!camera) return world;
  Pose pose = world;
  // Pixels per unit of the world: a screen 720 high, a viewport height of 1 and a reach.y of 5
  // give 72.
  float pixels = Screen::height() * camera->viewport.height / (2 * camera->reach().y);
  pose.position = vec3(camera->ToScreen(world.position), 0);
  pose.scale *= pixels;
  return pose;
}

// The upright box around all four corners; a turned rectangle gets a box larger than itself.
Rect Around(const Rect& rect, const Pose& pose) {
  Bounds around = Bounds::Empty();
  for (vec2 corner : {vec2(0, 0), vec2(1, 0), vec2(0, 1), vec2(1, 1)})
    around.Include(
        pose.ToWorld({rect.x + corner.x * rect.width, rect.y + corner.y * rect.height, 0}));
  return {around.min.x, around.min.y, around.size().x, around.size().y};
}

// Tints multiply on the way down, so 0.5 within 0.5 is drawn at 0.25. Both early returns stand
// before the tint and the clip are set, which keeps those balanced.
void Draw(const Object& object, const Camera* camera) {
  Element element(object);
  if (!element.shown || element.alpha <= 0) return;
  const Color around = Painter::tint();
  Painter::SetTint(around * Color{1, 1, 1, element.alpha});
  if (element.rect) {
    Pose pose = OnScreen(element.rect->transform().pose(), camera);
    if (element.area) Painter::PushClip(Around(element.rect->rect(), pose));
    for (Component* component : object.components()) {
      auto* graphic = As<Graphic>(component);
      if (!graphic || !graphic->active()) continue;
      // Set anew for each graphic, so that none depends on what the one before left in the
      // painter.
      Painter::SetPose(pose);
      Guarded(*graphic, "Draw", [&] { graphic->Draw(element.rect->rect()); });
    }
  }
  // Children come after the object's own graphics, and before its clip is taken away, so a scroll
  // area cuts them off too.
  for (Object* child : object.children()) Draw(*child, camera);
  if (element.rect && element.area) Painter::PopClip();
  Painter::SetTint(around);
}

// The point is in the world of the outermost canvas. Fading plays no part here.
Object* Touched(Object& object, vec2 world) {
  Element element(object);
  if (!element.shown) return nullptr;
  bool inside = element.rect && element.rect->rect().Contains(element.rect->transform().ToLocal(
                                    vec3(world, element.rect->transform().position().z)));
  // What a scroll area cuts off can't be touched either.
  if (element.area && !inside) return nullptr;
  // The last child lies on top and is asked first. Children are asked even when the point is
  // outside this element, as they may stand over its edges.
  for (size_t i = object.children().size(); i-- > 0;)
    if (Object* found = Touched(*object.children()[i], world)) return found;
  if (!inside) return nullptr;
  // A scroll area takes what its children leave, without needing a graphic of its own.
  if (element.area) return &object;
  for (Component* component : object.components())
    if (auto* graphic = As<Graphic>(component);
        graphic && graphic->active() && graphic->touchTarget)
      return &object;
  return nullptr;
}

}  // namespace

void Canvas::Create() {
  // Must come before Fit, which does nothing without a rectangle.
  if (!object().Get<RectTransform>()) object().Add<RectTransform>();
  Fit();
}
// Goes to the end whatever its `order` is; the next FitAll puts it in its place.
void Canvas::Enabled() { canvases.push_back(this); }
// The list holds bare pointers, so a canvas has to leave it before it is gone.
void Canvas::Disabled() { std::erase(canvases, this); }
void Canvas::Changed() { Fit(); }

void Canvas::SetReferenceSize(vec2 size) {
  if (!std::isfinite(size.x) || !std::isfinite(size.y))
    return Log::Error(object().path(), ": a canvas can't be ", size.x, " by ", size.y, " large");
  referenceSize = size;
  Fit();
}

// The camera of the outermost canvas counts; one set on a nested canvas has no effect here.
vec2 Canvas::ToWorld(const Object& element, vec2 pixel) {
  const Canvas* canvas = Outermost(element);
  return canvas && canvas->camera ? vec2(canvas->camera->ToWorld(pixel)) : pixel;
}

// Spreads the sheet over the whole screen.
void Canvas::Fit() {
  Ref<RectTransform> sheet = object().Get<RectTransform>();
  if (!sheet || Outermost(object()) != this) return;
  vec2 screen(Screen::width(), Screen::height());
  bool scaled = referenceSize.x > 0 && referenceSize.y > 0;
  // For 1280 by 720 on a screen of 2560 by 720 the growth is (2, 1) and its mean about 1.41, so
  // the sheet measures about 1810 by 509 units.
  vec2 growth = scaled ? screen / referenceSize : vec2(1);
  vec2 units = screen / std::sqrt(growth.x * growth.y);
  Rect now = sheet->rect();
  // SetSize fits everything below again, so it is called only for a real change.
  if (vec2(now.width, now.height) != units) sheet->SetSize(units);

  vec2 low = ToWorld(object(), vec2(0)), high = ToWorld(object(), screen);
  Pose pose;
  pose.position = vec3((low + high) * 0.5f, transform().position().z);
  // The height sets one scale for both axes, so nothing is distorted. Without a camera the example
  // above gives 720 / 509, about 1.41 pixels per unit.
  pose.scale = vec3(vec2((high.y - low.y) / units.y), 1);
  if (pose.position != transform().position() || pose.scale != transform().scale())
    transform().SetPose(pose);
}

void Canvas::FitAll() {
  auto below = [](const Canvas* a, const Canvas* b) { return a->order < b->order; };
  // Canvases of equal `order` keep their places in the list, so they don't swap from frame to
  // frame.
  if (!std::is_sorted(canvases.begin(), canvases.end(), below))
    std::stable_sort(canvases.begin(), canvases.end(), below);
  for (Canvas* canvas : canvases) canvas->Fit();
}

void Canvas::DrawAll() {
  FitAll();
  for (Canvas* canvas : canvases)
    if (Outermost(canvas->object()) == canvas) Draw(canvas->object(), canvas->camera.get());
}

Object* Canvas::ElementAt(vec2 pixel) {
  for (size_t i = canvases.size(); i-- > 0;) {
    Canvas& canvas = *canvases[i];
    if (Outermost(canvas.object()) != &canvas) continue;
    if (Object* found = Touched(canvas.object(), ToWorld(canvas.object(), pixel))) return found;
  }
  return nullptr;
}

COMPONENTS(Canvas);
