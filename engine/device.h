// What the game runs on.
#pragma once
#include <boost/describe/enum.hpp>
#include <string>

BOOST_DEFINE_ENUM_CLASS(Language, Other, English, Chinese, ChineseSimplified, ChineseTraditional,
                        Japanese, Korean, German, Spanish, Portuguese, Russian, French, Italian)

class Device {
 public:
  static Language language();      // that the player's system speaks
  static std::string platform();   // "Linux", "Android", "Windows", "iOS" or "Mac OS X"
  static std::string system();     // its name and version
  static std::string processor();  // as its maker calls it; empty when unknown
  static std::string graphics();   // the same; known once the screen is open
  static int memory();             // megabytes
  static float dots_per_inch();    // of the screen; 0 when it doesn't say
  static bool development_build();
};
