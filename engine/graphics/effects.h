// What can be done to the whole picture once all cameras have drawn, in a single pass. Each effect
// works while it is enabled and its object's camera, if there is one, is too. Of two alike, the one
// that was enabled last counts: a chapter's own colours give way to those of a moment.
#pragma once
#include <vector>

#include "engine/graphics/batch.h"
#include "engine/graphics/sprite_renderer.h"

class Gamma : public Component {
 public:
  float gamma = 1;       // above 1 lifts the dark tones
  float brightness = 0;  // is added to all of them
  void Enabled() override;
  void Disabled() override;
  BOOST_DESCRIBE_CLASS(Gamma, (Component), (gamma, brightness), (), ())
};

// Leads each colour along a line of points [from, to], both from 0 to 1; no points change nothing,
// and more than eight are ignored. Each set of points is a program of its own: few are best.
class ColorCurves : public Component {
 public:
  std::vector<vec2> red, green, blue;
  float saturation = 1;
  void Enabled() override;
  void Disabled() override;
  BOOST_DESCRIBE_CLASS(ColorCurves, (Component), (red, green, blue, saturation), (), ())
};

class FilmNoise : public Component {
 public:
  float strength = 0.1f;
  float grain = 1.5f;  // its size, in pixels of a picture 720 high
  void Enabled() override;
  void Disabled() override;
  BOOST_DESCRIBE_CLASS(FilmNoise, (Component), (strength, grain), (), ())
};

// A sprite that lies over all that its camera sees, such as tint, grain or a vignette. It has no
// edges: beyond them it goes on as in a mirror.
class Film : public SpriteRenderer {
 public:
  void Draw(Batch& batch) override;
  BOOST_DESCRIBE_CLASS(Film, (SpriteRenderer), (), (), ())
};

namespace effects {
struct Look {
  const Gamma* gamma;  // none, where nothing does that
  const ColorCurves* curves;
  const FilmNoise* noise;
};
Look Present();
// Puts the picture that the cameras made, a texture, into the frame buffer that is bound; for a
// weak machine or not.
void Develop(unsigned texture, int width, int height, const std::vector<Batch::Film>& films,
             bool rough);
}  // namespace effects
