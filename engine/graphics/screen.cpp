#include "engine/graphics/screen.h"

#include "engine/ui/ui.h"

namespace {
Screen::Size size{1280, 720};
}

void Screen::Open(int width, int height, bool) { size = {width, height}; }
void Screen::Draw() {
  Ui::DrawCanvases();
  Ui::DrawGui();
}
void Screen::Close() {}
void Screen::SavePicture(const std::string&) {}
int Screen::width() { return size.width; }
int Screen::height() { return size.height; }
float Screen::dots_per_inch() { return 0; }
vec2 Screen::FromWindow(vec2 point) { return {point.x, size.height - point.y}; }
void Screen::SetSize(int width, int height, bool) { size = {width, height}; }
bool Screen::full_screen() { return false; }
void Screen::SetVsync(bool) {}
void Screen::SetQuality(int) {}
void Screen::ShowPointer(bool) {}
int Screen::displays() { return 1; }
int Screen::display() { return 0; }
void Screen::SetDisplay(int) {}
Screen::Size Screen::native_size() { return size; }
std::vector<Screen::Size> Screen::sizes() { return {size}; }
std::string Screen::graphics_card() { return ""; }
