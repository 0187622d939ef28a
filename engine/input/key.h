// Everything that can be pressed: the keyboard's keys, mouse buttons and the buttons of pads.
#pragma once
#include <string>

class Data;

// clang-format off
enum class Key : short {
  None,  // never pressed; what an empty slot of a key table holds
  // The keyboard by place, not by letter: W is above S on every layout.
  A = 4, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Return = 40, Escape = 41, Space = 44,
  Right = 79, Left = 80, Down = 81, Up = 82,
  Mouse0 = 512, Mouse1, Mouse2,  // left, right, middle
  Pad0 = 515,  // to Pad19: see PadButton
};
// clang-format on

inline constexpr int kPadButtons = 20, kKeys = static_cast<int>(Key::Pad0) + kPadButtons;

// Button 0 to 19 of any pad.
constexpr Key PadButton(int number) {
  return static_cast<Key>(static_cast<int>(Key::Pad0) + number);
}

// Keys by the names that are printed on them, "Mouse1", "Pad3"; Key::None for any other name.
Key KeyNamed(const std::string& name);
void Read(Key& out, const Data& data);
