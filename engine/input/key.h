// Everything that can be pressed: the keyboard's keys, mouse buttons and the buttons of pads.
#pragma once
#include <string>

class Data;

// clang-format off
enum class Key : short {
  None,  // never pressed; what an empty slot of a key table holds
  // The keyboard by place, not by letter: W is above S on every layout.
  A = 4, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Return = 40, Escape = 41, Backspace = 42, Space = 44, F11 = 68,
  Right = 79, Left = 80, Down = 81, Up = 82,
  Mouse0 = 512, Mouse1, Mouse2,  // left, right, middle
  // The buttons of any pad by their place, whatever its maker prints on them.
  PadLower, PadRight, PadLeft, PadUpper, PadLeftShoulder, PadRightShoulder, PadBack, PadStart,
  PadGuide, PadLeftStick, PadRightStick, PadLeftTrigger, PadRightTrigger,
  PadArrowUp, PadArrowDown, PadArrowLeft, PadArrowRight
};
// clang-format on

inline constexpr int kKeys = static_cast<int>(Key::PadArrowRight) + 1;
constexpr bool IsPadButton(Key key) { return key >= Key::PadLower; }

// Keys by the names that are printed on them, the others by their names above; Key::None for any
// other name.
Key KeyNamed(const std::string& name);
void Read(Key& out, const Data& data);
