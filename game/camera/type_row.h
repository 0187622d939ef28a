// A line of large letters that stands in the land: a wood of l's, a fence of H's, reeds of i's, a
// town of capitals. It needs no picture, and is painted hardly wider than its ink:
//
//   {"template": "type/far", "position": [10, 0],
//    "TypeRow": {"text": "lill", "width": 40, "height": [5, 8], "gap": [0.3, 1.4], "sways": 0.3}}
//
// content/templates/type.json has it for each distance.
#pragma once
#include <string>
#include <tuple>

#include "engine/graphics/font.h"
#include "engine/graphics/particles.h"
#include "engine/graphics/renderer.h"

class TypeRow : public Renderer {
 public:
  std::string text;
  Loaded<Font> font;                    // none: the game's blackest
  float width = 0;                      // the text is set again and again until it is so wide
  Range height = 3;                     // of its capitals, in units
  Range gap = 0, lean = 0, sunk = 0;    // between two letters; degrees; how deep the feet stand
  Color color{0.14f, 0.13f, 0.11f, 1};  // as all land in the distance: the air does the rest
  Color foot{0.14f, 0.13f, 0.11f, 0};   // what it fades to, down there
  float fades = 0.4f;                   // over so much of its height; 0: not at all
  float alight = 0;                     // so many of its first letters show their color in full
  float sways = 0;                      // how far its tips go in the wind, in units
  bool lit = false;

  void Create() override;
  void Changed() override {
    if (layout() != set_) Set();
  }
  Bounds bounds() const override;
  void Draw(Batch& batch) override;

 private:
  struct Letter {
    std::string sign;
    const std::vector<Bounds>* ink;
    vec2 at;  // where its pen begins
    float size, lean;
  };
  // What they stand by. Colours move no letter.
  using Layout = std::tuple<std::string, float, Range, Range, Range, Range>;
  Layout layout() const { return {text, width, height, gap, lean, sunk}; }
  void Set();

  Layout set_;
  std::vector<Letter> letters_;
  Bounds area_;

  BOOST_DESCRIBE_CLASS(TypeRow, (Renderer),
                       (text, font, width, height, gap, lean, sunk, color, foot, fades, alight,
                        sways, lit),
                       (), ())
};
