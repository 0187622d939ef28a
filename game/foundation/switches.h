// Short ways to show, hide and fade what lies on a canvas; whatever a scene leaves out is passed
// over.
#pragma once
#include "engine/object/object.h"
#include "engine/ui/image.h"

inline void Switch(const Ref<Object>& object, bool on) {
  if (object) object->SetActive(on);
}
inline void Switch(const Ref<Image>& picture, bool on) {
  if (picture) picture->object().SetActive(on);
}
// A button is the element above its picture.
inline void SwitchParent(const Ref<Image>& picture, bool on) {
  if (picture) Switch(picture->object().parent(), on);
}
inline void SetAlpha(const Ref<Image>& picture, float alpha) {
  if (picture) picture->color.a = alpha;
}
// The element "TouchArea" beside a button's picture hears the finger.
inline void TakeTouches(const Ref<Image>& picture, bool on) {
  Ref<Object> button = picture ? picture->object().parent() : nullptr;
  Ref<Object> area = button ? button->Child("TouchArea") : nullptr;
  if (auto image = area ? area->Get<Image>() : nullptr) image->touchTarget = on;
}
