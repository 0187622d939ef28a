/*
 * Turns a list of layer names into bits: layers 0 and 3 give 1 + 8 = 9, an empty list 0.
 */
#include "engine/resources/layer_mask.h"

#include "engine/resources/data.h"
#include "engine/resources/project.h"

void Read(LayerMask& out, const Data& data) {
  if (!data.IsList()) return data.Expect("a list of layers");
  out.bits = 0;
  for (int i = 0; i < data.size(); ++i) {
    int layer = Project::Get().LayerNamed(data[i].Text());
    if (layer < 0) data[i].Expect("a layer of the project");
    else out.bits |= 1u << layer;
  }
}
