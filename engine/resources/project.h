// content/project.json: what belongs to the game as a whole.
#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct Project {
  std::vector<std::string> scenes;          // by build index
  std::vector<std::string> layers;          // names of the layers 0 to 31; "" for an unused one
  std::array<uint32_t, 32> collides;        // per layer, the layers that it meets
  std::vector<std::string> sorting_layers;  // back to front
  std::vector<std::string> tags;            // by which code knows objects; the check looks
  int frame_rate = 30;

  Project() { collides.fill(~0u); }
  static const Project& Get();
  static bool Open();  // reads the file; what is wrong goes to the log, and gives false

  int LayerNamed(std::string_view name) const;         // -1: none
  int SortingLayerNamed(std::string_view name) const;  // -1: none
};
