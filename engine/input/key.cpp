/*
 * Finds a key by its name, first among the mouse and pad names listed here, then among SDL's
 * keyboard names, whose scancodes are the numbers in Key.
 */
#include "engine/input/key.h"

#include <SDL2/SDL.h>

#include <boost/describe.hpp>

#include "engine/resources/data.h"

BOOST_DESCRIBE_ENUM(Key, Mouse0, Mouse1, Mouse2, PadLower, PadRight, PadLeft, PadUpper,
                    PadLeftShoulder, PadRightShoulder, PadBack, PadStart, PadGuide, PadLeftStick,
                    PadRightStick, PadLeftTrigger, PadRightTrigger, PadArrowUp, PadArrowDown,
                    PadArrowLeft, PadArrowRight)

Key KeyNamed(const std::string& name) {
  Key key;
  if (boost::describe::enum_from_string(name.c_str(), key)) return key;
  // SDL gives 0 for an unknown name, which is Key::None.
  return static_cast<Key>(SDL_GetScancodeFromName(name.c_str()));
}

void Read(Key& out, const Data& data) {
  out = KeyNamed(data.Text());
  if (out == Key::None) data.Expect("the name of a key");
}
