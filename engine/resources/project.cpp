/*
 * Fills the one settings object of the program from project.json, and looks up layers and sorting
 * layers by name. Open starts again from the defaults, reads the plain settings, and only then
 * turns the pairs under "apart" into bit masks, because those pairs name layers that must be known
 * by then. Get hands out a reference to that same object, so a later Open changes what its holders
 * see.
 */
#include "engine/resources/project.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/resources/resources.h"

namespace {
Project project;

int IndexOf(const std::vector<std::string>& names, std::string_view name) {
  auto found = std::find(names.begin(), names.end(), name);
  // Unused layers are stored as "", so an empty name would otherwise find the first of them.
  return found == names.end() || name.empty() ? -1 : static_cast<int>(found - names.begin());
}
}  // namespace

const Project& Project::Get() { return project; }
int Project::LayerNamed(std::string_view name) const { return IndexOf(layers, name); }
int Project::SortingLayerNamed(std::string_view name) const {
  return IndexOf(sorting_layers, name);
}

bool Project::Open() {
  project = Project();
  DataSource source("project.json");
  std::string text;
  if (!Resources::ReadFile(Resources::root() + "/project.json", text))
    return source.Report("", "can't be read in the folder \"" + Resources::root() + "\""), false;
  Json parsed = ParseJson(text, source);
  Data data(parsed, source);
  data.ForEach([&](std::string_view key, const Data& value) {
    if (key == "scenes") Read(project.scenes, value);
    else if (key == "layers") Read(project.layers, value);
    else if (key == "sorting_layers") Read(project.sorting_layers, value);
    else if (key == "tags") Read(project.tags, value);
    else if (key == "frame_rate") Read(project.frame_rate, value);
    else if (key != "apart") value.Fail("no such setting");
  });
  // The masks and collides have room for 32 layers: shorter lists are filled up with "", and names
  // beyond that are dropped.
  project.layers.resize(32);
  // Pairs of layers that pass through each other; "*" stands for all.
  Data apart = data["apart"];
  for (int i = 0; i < apart.size(); ++i) {
    std::vector<std::string> pair;
    Read(pair, apart[i]);
    if (pair.size() != 2) {
      apart[i].Expect("two layers");
      continue;
    }
    int one = project.LayerNamed(pair[0]), other = project.LayerNamed(pair[1]);
    if (one < 0 || (other < 0 && pair[1] != "*")) {
      apart[i].Fail("no such layer");
      continue;
    }
    for (int layer = 0; layer < 32; ++layer) {
      // With "*" other is -1, so no layer is skipped.
      if (layer != other && other >= 0) continue;
      // Both sides are cleared to keep the masks symmetric: for layers 2 and 5, bit 5 leaves
      // collides[2] and bit 2 leaves collides[5].
      project.collides[one] &= ~(1u << layer);
      project.collides[layer] &= ~(1u << one);
    }
  }
  return source.sound();
}
