#include "engine/graphics/screen.h"
void Screen::Open(int, int, bool) {}
void Screen::Draw() {}
void Screen::Close() {}
void Screen::SavePicture(const std::string&) {}
