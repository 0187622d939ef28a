#include "engine/input/key.h"

#include <SDL2/SDL.h>

#include "engine/resources/data.h"

Key KeyNamed(const std::string& name) {
  for (int i = 0; i < kPadButtons; ++i)
    if (name == "Pad" + std::to_string(i)) return PadButton(i);
  if (name == "Mouse0") return Key::Mouse0;
  if (name == "Mouse1") return Key::Mouse1;
  if (name == "Mouse2") return Key::Mouse2;
  return static_cast<Key>(SDL_GetScancodeFromName(name.c_str()));
}

void Read(Key& out, const Data& data) {
  out = KeyNamed(data.Text());
  if (out == Key::None) data.Expect("the name of a key");
}
