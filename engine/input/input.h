#pragma once
#include <string>
class Input {
 public:
  static void Open(const std::string& script);
  static void Read();
};
