// What the game runs on; Screen knows about the picture's side of it.
#pragma once
#include <string>

class Device {
 public:
  static std::string language();   // that the player's system speaks: "de", "pt_BR"; may be empty
  static std::string platform();   // "Linux", "Android", "Windows", "iOS" or "Mac OS X"
  static std::string system();     // its name and version
  static std::string processor();  // as its maker calls it; empty when unknown
  static int memory();             // megabytes
  static bool touchscreen();       // a finger can play on it
  static bool development_build();
};
