// The window and all that is drawn into it. Headless, there is no window, and only the pictures
// that are asked for are rasterised; every other step of drawing is done all the same.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/graphics/photo.h"
#include "engine/math.h"

class Screen {
 public:
  struct Size {
    int width = 0, height = 0;
    friend bool operator==(const Size&, const Size&) = default;
  };

  static bool Open(int width, int height, bool headless);  // false: there is no way to draw
  static void Draw();  // cameras by depth, canvases, then the immediate-mode GUI
  static void Close();
  // The next frame's picture as a PNG file, which appears once it is complete. Without a name it is
  // drawn and not kept.
  static void SavePicture(const std::string& file);
  static void ShowPicture(std::function<void(const Photo&)> look);  // to whoever judges it
  // What the cameras see right now, of any size, without the pages over it; headless only.
  static Photo Photograph(int width, int height);

  static int draw_calls();  // that the last frame takes
  static float layers();    // of paint that it lays over every pixel, on average

  // What cameras, interfaces and pointers count in; a window may show it larger or smaller.
  static int width();
  static int height();
  static float dots_per_inch();        // 0: unknown
  static vec2 FromWindow(vec2 point);  // from a window's coordinates, y down, to pixels, y up

  // ---- settings; a change shows in the next frame
  static void SetSize(int width, int height);  // of the window
  static void SetMost(Size size);              // no larger picture is drawn, but it is shown larger
  static void SetFullScreen(bool on);
  static bool full_screen();
  static void SetVsync(bool on);
  static void SetQuality(int level);  // 0: rough and soft, for weak machines
  static void ShowPointer(bool on);
  static void LetSleep(bool on);  // off: it stays lit though nobody touches anything

  static int displays();
  static int display();
  static void SetDisplay(int index);
  static Size native_size();         // of the display in use
  static std::vector<Size> sizes();  // that it supports, smallest first
};
