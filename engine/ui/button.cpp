#include "engine/ui/button.h"

#include "engine/ui/ui.h"

void Button::Click() { CallAll(click); }
void Button::PointerDown() { CallAll(down); }
void Button::PointerUp() { CallAll(up); }

// A copy is called, since what is called may change the bindings or end the button.
void Button::CallAll(std::vector<Binding> bindings) {
  if (!interactable) return;
  for (const Binding& binding : bindings)
    Guarded(*this, binding.method.c_str(), [&] { binding.Call(Ui::finger()); });
}

COMPONENTS(Button);
