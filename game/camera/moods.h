// The light of a chapter, segment by segment. A mood is five colours, and all lights, fogs and
// tints follow from them. It stands on the camera's air:
//
//   "Moods": {"moods": {
//     "up": {"paper": "#ddc08a", "haze": "#fff2c4", "shine": 0.8, "veil": "#f2d8a4",
//            "thickness": 0.7, "vignette": "#261808a0", "sun": "#fffef4"},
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
  Color paper;          // the sky, and with it most of the picture: a red chapter has red paper
  Color haze;           // the glow around the sun, its beams, and what falls into soil and water
  float shine = 1;      // how bright that glow is
  Color veil;           // the air before each distance: it takes this colour, the farther the more
  float thickness = 1;  // of that air; 0: the farthest is as clear as the nearest
  Color vignette;       // at the edges of the picture; its alpha is how much it covers there
  Color sun;            // its disc, and nothing else
  float beams = 1;      // how bright they are
  Color clouds{0, 0, 0, 0};  // before the sun, covering it by their alpha: none, if nobody asks
  vec2 place{3.2f, 0.4f};    // where the sun stands, seen from the picture's middle
  float disc = 1;            // how large it is; 0: it has set
  float fade = 4;            // seconds until this light is there; 0: with a cut
  BOOST_DESCRIBE_CLASS(SegmentMood, (),
                       (paper, haze, shine, veil, thickness, vignette, sun, beams, clouds, place,
                        disc, fade),
                       (), ())
};

struct MoodTable : std::vector<SegmentMood> {
  const SegmentMood* For(std::string_view segment) const;  // none, if it isn't among them
};
void Read(MoodTable& out, const Data& data);

class Moods : public Component {
 public:
  MoodTable moods;
  static inline std::string now;  // the one that there is: a segment's, or a showroom's own
  bool farSun = false;  // it keeps its place and its size in the picture, however much that shows

  void TurnTo(const SegmentMood& mood);  // at once, if there was no light yet
  const SegmentMood& light() const { return now_; }
  float PaperBrightness() const;  // as an eye sees it, from 0 to 1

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
