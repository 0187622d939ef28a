// A set of layers, for whoever asks the physics or a camera for some things and not for others.
// Scene data names them: ["ground", "letter"].
#pragma once
#include <cstdint>

class Data;

struct Layers {
  static constexpr int kCount = 32;
  uint32_t bits = 0;

  static constexpr Layers All() { return {~0u}; }
  static constexpr Layers Only(int layer) { return {Exists(layer) ? 1u << layer : 0}; }
  // A number that is none of a layer, as that of a mistyped name, is reported.
  static constexpr bool Exists(int layer) {
    return (layer >= 0 && layer < kCount) || ReportLayer(layer);
  }

  constexpr bool Has(int layer) const { return bits >> layer & 1; }
  friend constexpr Layers operator|(Layers a, Layers b) { return {a.bits | b.bits}; }
  friend constexpr bool operator==(Layers, Layers) = default;

 private:
  static bool ReportLayer(int layer);
};

void Read(Layers& out, const Data& data);
