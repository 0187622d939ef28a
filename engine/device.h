// What the game runs on; Screen knows about the picture's side of it.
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
  static int memory();             // megabytes
  static bool development_build();
};
