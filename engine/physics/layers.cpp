/*
 * Reads a list of layer names from scene data into a set of bits, and reports layers that don't
 * exist.
 */
#include "engine/physics/layers.h"

#include "engine/log.h"
#include "engine/object/component.h"
#include "engine/resources/data.h"
#include "engine/resources/project.h"

bool Layers::ReportLayer(int layer) {
  Log::Error(Calling::Now(), ": there is no layer ", layer, "; is its name mistyped?");
  return false;
}

void Read(Layers& out, const Data& data) {
  std::vector<std::string> names;
  Read(names, data);
  // Dropped first, so an empty list gives no layers.
  out = {};
  for (size_t i = 0; i < names.size(); ++i) {
    int layer = Project::Get().LayerNamed(names[i]);
    if (layer < 0) data[static_cast<int>(i)].Fail("there is no layer \"" + names[i] + "\"");
    else out = out | Layers::Only(layer);
  }
}
