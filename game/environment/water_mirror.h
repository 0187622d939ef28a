// The far side of a water's surface. It has the colour of the sky, and whatever shines above it
// lies on it as a path: the sun, lamps, words that work. The ink before it leaves only slices of
// that.
#pragma once
#include "engine/graphics/mesh_renderer.h"

class Moods;

class WaterMirror : public MeshRenderer {
 public:
  Color sky;  // where it stands there, or the share of its colour that lies on the water

  static void Flash(float bright);  // lightning, for a moment

  void Draw(Batch& batch) override;

 private:
  void Reflect(const Batch::View& view);
  Color ShineAt(float x, const Batch::View& view) const;

  Ref<Moods> air_;
  static inline float flash_ = 0;
  static inline double flashed_at_ = 0;

  BOOST_DESCRIBE_CLASS(WaterMirror, (MeshRenderer), (sky), (), ())
};
