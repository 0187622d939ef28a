// What was drawn, to be looked at by somebody who can't see a screen.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct Photo {
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;  // red, green, blue; rows from top to bottom

  Photo() = default;
  Photo(int width, int height) : width(width), height(height), pixels(size_t{3} * width * height) {}

  uint8_t* at(int x, int y) { return &pixels[size_t{3} * (size_t(y) * width + x)]; }
  const uint8_t* at(int x, int y) const { return &pixels[size_t{3} * (size_t(y) * width + x)]; }

  void Save(const std::string& file) const;  // as PNG; it appears once it is complete
};
