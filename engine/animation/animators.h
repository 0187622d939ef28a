#pragma once
class Animators {
 public:
  static void Advance();  // transitions, then poses and animated fields, then events
};
