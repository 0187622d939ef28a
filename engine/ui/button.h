// Calls what scene data bind to it when a finger touches its element, or anything below that takes
// touches. `down` and `up` hand the finger's number to methods that take one.
//
//   "Image": {"sprite": "hud/jump", "touchTarget": true},
//   "Button": {"click": [{"target": "hud", "method": "Jump"}]}
#pragma once
#include <vector>

#include "engine/ui/binding.h"

class Button : public Component {
 public:
  bool interactable = true;    // off: it still takes the touch, but calls nothing
  std::vector<Binding> click;  // pressed and let go on it
  std::vector<Binding> down, up;

  void Click();
  void PointerDown() override;
  void PointerUp() override;

 private:
  void CallAll(std::vector<Binding> bindings);

  BOOST_DESCRIBE_CLASS(Button, (Component), (interactable, click, down, up, Click), (), ())
};
