// What a land is made of: a file of content/grounds, such as mud.json. A level only names it:
//
//   "Ground": {"kind": "mud", "floors": [[40, 0], [60, 3]]}
//
// All kinds are drawn by the same hand (earth.cpp); what differs stands in these files.
#pragma once
#include "engine/graphics/particles.h"
#include "engine/resources/template.h"
#include "game/sound/sound_material.h"  // a kind brings its own

// Pictures that lie or stand about by chance. Lengths are units, angles degrees.
struct Strewn {
  std::vector<Loaded<Sprite>> pictures;
  Range every = 2;     // from one group to the next
  Range together = 1;  // so many in a group
  float apart = 0.4f;  // from one to the next in it
  Range size = 1, turn = 0;
  Range depth = 0;  // below the edge; what lies in the soil looks out of it only from above 0
  float rows = 0;   // and again so much deeper, down to the bottom; 0: just once
  float clear = 0;  // so far from where the land falls off: what is tall hides no leap
  float bends = 0;  // in the wind, and before him
  Color color;
  Range strength = 1;  // of that colour
  bool lit = true;
  bool mirrored = true;   // half of them
  bool repeated = false;  // end to end, as a pattern, and cut off with the land
  bool level = false;     // not on a slope: puddles

  BOOST_DESCRIBE_CLASS(Strewn, (),
                       (pictures, every, together, apart, size, turn, depth, rows, clear, bends,
                        color, strength, lit, mirrored, repeated, level),
                       (), ())
};

// A strip that follows the edge: snow, gloss, the white of a page.
struct Coat {
  float from = 0, to = -0.3f;  // heights about the edge
  float frayed = 0;            // how much its lower side goes up and down
  Color color, fades;          // above and below
  bool lit = false;

  BOOST_DESCRIBE_CLASS(Coat, (), (from, to, frayed, color, fades, lit), (), ())
};

class GroundKind : public Resource {
 public:
  static constexpr const char* kFolder = "grounds";
  static std::shared_ptr<GroundKind> Open(const std::string& path);

  // ---- how one walks on it
  std::string tag = "ground";             // on "ice" he slides, and letters glide
  std::vector<LoudClip> steps, landings;  // none: it sounds like stone
  Loaded<Template> dust;                  // what his feet raise

  // ---- how it looks
  Color ink{0.7f, 0.7f, 0.7f, 1}, deep{0.7f, 0.7f, 0.7f, 1};  // at the edge, and far below; lit
  float rough = 0.12f, grain = 0.4f;  // how high its edge lives, and how far from hill to hill
  bool round = false;                 // these are soft
  float torn = 0.35f, layer = 0.8f;   // how far its sides draw back, and from where to where
  std::vector<Coat> coats;
  std::vector<Strewn> holds, hangs, grows;  // in the soil, on its sides, on the edge

  BOOST_DESCRIBE_CLASS(GroundKind, (),
                       (tag, steps, landings, dust, ink, deep, rough, grain, round, torn, layer,
                        coats, holds, hangs, grows),
                       (), ())
};
