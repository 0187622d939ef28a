// What the game runs on; Screen knows about the picture's side of it.
#pragma once
#include <string>

class Device {
 public:
  static std::string language();  // that the player's system speaks: "de", "pt_BR"; may be empty
  static std::string platform();  // "Linux", "Android", "Windows", "iOS" or "Mac OS X"
  static std::string system();    // its name and version
  static int memory();            // megabytes
  static bool handheld();         // a telephone or a tablet: thumbs play on it
  static bool development_build();
};
