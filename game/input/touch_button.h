// An area of a canvas that is clicked by a steady touch, on the touch build only. It takes its
// place once, before its first frame.
#pragma once
#include <vector>

#include "engine/object/event.h"
#include "engine/ui/binding.h"
#include "engine/ui/rect_transform.h"

class TouchButton : public Component {
 public:
  using OnClick = Event<>;

  OnClick m_ClickDelegate;              // of its owner
  std::vector<Binding> m_OnClickEvent;  // of the scene

  void Start() override;
  void Frame() override;

 private:
  Ref<RectTransform> sheet_;  // of the canvas that it lies on
  Rect area_;                 // in that one's units

  BOOST_DESCRIBE_CLASS(TouchButton, (Component), (m_OnClickEvent), (), ())
};
