#include "engine/input/input.h"
void Input::Open(const std::string&) {}
void Input::Read() {}
