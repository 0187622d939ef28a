#pragma once
class Sound {
 public:
  static void Open(bool headless);
  static void Advance(float seconds);  // of real time
  static void Close();
};
