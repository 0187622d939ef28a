#include "engine/input/input.h"

bool Input::Held(Key) { return false; }
bool Input::Pressed(Key) { return false; }
bool Input::Released(Key) { return false; }
bool Input::any_held() { return false; }
bool Input::any_pressed() { return false; }
const std::vector<std::string>& Input::pads() {
  static std::vector<std::string> none;
  return none;
}
float Input::Axis(std::string_view) { return 0; }
float Input::RawAxis(std::string_view) { return 0; }
const std::vector<Touch>& Input::touches() {
  static std::vector<Touch> none;
  return none;
}
void Input::SetMultiTouch(bool) {}
vec2 Input::mouse() { return vec2(0); }
void Input::Open(const std::string&, bool) {}
void Input::Read() {}
void Input::Close() {}
void Input::Play(std::string_view, const std::string&) {}
