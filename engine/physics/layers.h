// A set of layers, for whoever asks the physics or a camera for some things and not for others.
// Scene data names them: ["ground", "letter"].
#pragma once
#include <cstdint>

class Data;

struct Layers {
  uint32_t bits = 0;

  static constexpr Layers All() { return {~0u}; }
  static constexpr Layers Only(int layer) { return {1u << layer}; }

  constexpr bool Has(int layer) const { return bits >> layer & 1; }
  friend constexpr Layers operator|(Layers a, Layers b) { return {a.bits | b.bits}; }
  friend constexpr bool operator==(Layers, Layers) = default;
};

void Read(Layers& out, const Data& data);
