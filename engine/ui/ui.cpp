#include "engine/ui/ui.h"

#include <algorithm>

#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/ui/button.h"
#include "engine/ui/canvas.h"
#include "engine/ui/scroll_area.h"

namespace {

constexpr float kDragBegins = 12;  // units that a finger moves before it drags instead of clicking

// What a finger does from its press to its release.
struct Press {
  int finger;
  vec2 began, last;
  std::vector<Ref<Object>> heard;  // the objects that heard the press
  Ref<Object> element;             // the one of them that can be clicked
  Ref<ScrollArea> area;
  bool drags = false;
};
std::vector<Press> presses;
int finger_now = 0;

// The element itself, or the nearest above it that hears presses.
Ref<Object> Hearer(Object* element) {
  while (element && !element->Hears(kPointer)) element = element->parent().get();
  return element;
}

std::vector<Ref<Object>> HearersInTheWorld(vec2 pixel) {
  std::vector<Ref<Object>> hearers;
  Ref<Camera> camera = Camera::Main();
  if (!camera) return hearers;
  for (const Ref<Collider>& collider : Physics::AllAt(camera->ToWorld(pixel))) {
    Ref<Object> object = collider->object();
    bool known = std::find(hearers.begin(), hearers.end(), object) != hearers.end();
    if (!known && object->Hears(kPointer)) hearers.push_back(object);
  }
  return hearers;
}

void Begin(const Touch& touch) {
  Press press{touch.finger, touch.position, touch.position};
  if (Object* touched = Canvas::ElementAt(touch.position)) {
    press.element = Hearer(touched);
    press.area = touched->GetAbove<ScrollArea>();
    press.heard = {press.element};
  } else {
    press.heard = HearersInTheWorld(touch.position);
  }
  for (const Ref<Object>& object : press.heard)
    if (object) Ui::PointerDown(object, press.finger);
  presses.push_back(std::move(press));
}

void Drag(Press& press, vec2 to) {
  Ref<RectTransform> window = press.area ? press.area->object().Get<RectTransform>() : nullptr;
  if (window) {
    vec2 now = window->FromScreen(to);
    press.drags |= glm::distance(window->FromScreen(press.began), now) > kDragBegins;
    if (press.drags) press.area->Scroll(now.y - window->FromScreen(press.last).y);
  }
  press.last = to;
}

void End(const Press& press, bool cancelled) {
  for (const Ref<Object>& object : press.heard)
    if (object) Ui::PointerUp(object, press.finger);
  if (!press.element || press.drags || cancelled) return;
  if (Hearer(Canvas::ElementAt(press.last)) == press.element) Ui::Click(press.element);
}

}  // namespace

int Ui::finger() { return finger_now; }

void Ui::PointerDown(const Ref<Object>& element, int finger) {
  finger_now = finger;
  element->Tell(kPointer, "PointerDown", [](Component& c) { c.PointerDown(); });
}

void Ui::PointerUp(const Ref<Object>& element, int finger) {
  finger_now = finger;
  element->Tell(kPointer, "PointerUp", [](Component& c) { c.PointerUp(); });
}

void Ui::Click(const Ref<Object>& element) {
  if (auto button = element->Get<Button>(); button && button->active()) button->Click();
}

void Ui::DeliverPointers() {
  Canvas::FitAll();
  for (const Touch& touch : Input::touches()) {
    if (touch.phase == Touch::Phase::Began) {
      Begin(touch);
      continue;
    }
    auto press = std::find_if(presses.begin(), presses.end(),
                              [&](const Press& p) { return p.finger == touch.finger; });
    if (press == presses.end()) continue;
    Drag(*press, touch.position);
    bool cancelled = touch.phase == Touch::Phase::Cancelled;
    if (touch.phase != Touch::Phase::Ended && !cancelled) continue;
    Press ended = std::move(*press);
    presses.erase(press);
    End(ended, cancelled);
  }
}

void Ui::DrawCanvases() { Canvas::DrawAll(); }
