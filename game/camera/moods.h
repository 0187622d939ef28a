// The light of a chapter, segment by segment. A mood is five colours, and all lights, fogs and
// tints follow from them. It stands on the camera's air:
//
//   "Moods": {"moods": {
//     "up": {"paper": "#ecd29c", "haze": "#fff2c4", "veil": "#f2d8a4b0", "vignette": "#261808a0",
//     "sun": "#fffef4"},
//     ...}}
//
// A segment that isn't among them has the light of the one before it.
#pragma once
#include <string>
#include <vector>

#include "engine/graphics/light.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/object/object.h"

struct SegmentMood {
  std::string segment;
  Color paper;               // the sky, and whatever is far enough
  Color haze;                // around the sun; its alpha is how strongly it shines
  Color veil;                // between the distances; its alpha is how thick the air is
  Color vignette;            // at the edges of the picture
  Color sun;                 // its disc; its alpha is how strong its beams are
  Color clouds{0, 0, 0, 0};  // before it: none, unless they are asked for
  vec2 place{3.2f, 0.4f};    // where it stands, seen from the picture's middle
  float disc = 1;            // how large it is; 0: it has set
  float fade = 4;            // seconds until this light is there; 0: with a cut
  BOOST_DESCRIBE_CLASS(SegmentMood, (),
                       (paper, haze, veil, vignette, sun, clouds, place, disc, fade), (), ())
};

struct MoodTable : std::vector<SegmentMood> {
  const SegmentMood* For(std::string_view segment) const;  // none, if it isn't among them
};
void Read(MoodTable& out, const Data& data);

class Moods : public Component {
 public:
  MoodTable moods;
  bool farSun = false;  // it keeps its place and its size in the picture, however much that shows

  void TurnTo(const SegmentMood& mood);  // at once, if there was no light yet
  const SegmentMood& light() const { return now_; }

  void Start() override;
  void Frame() override;

 private:
  void Paint();
  void Breathe();
  void PlaceSun();
  void Tint(const char* part, const Color& color, float alpha);

  SegmentMood from_, now_;
  const SegmentMood* to_ = nullptr;
  float way_ = 1;  // that it has gone from one to the other

  BOOST_DESCRIBE_CLASS(Moods, (Component), (moods, farSun), (), ())
};
