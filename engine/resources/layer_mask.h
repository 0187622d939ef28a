// A set of layers, written in data as a list of their names.
#pragma once
#include <cstdint>

class Data;

struct LayerMask {
  uint32_t bits = ~0u;  // all of them
  bool Has(int layer) const { return bits >> layer & 1; }
  friend bool operator==(const LayerMask&, const LayerMask&) = default;
};
void Read(LayerMask& out, const Data& data);
