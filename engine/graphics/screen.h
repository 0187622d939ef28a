#pragma once
#include <string>
class Screen {
 public:
  static void Open(int width, int height, bool headless);
  static void Draw();  // cameras by depth, canvases, then the immediate-mode GUI
  static void Close();
  static void SavePicture(const std::string& file);  // of the next frame that is drawn
};
