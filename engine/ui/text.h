// A text on a canvas, with colours and pictures in it:
//
//   "They spelled <color=#c0392bff>fire</color> <sprite=0>"
//
// Colours nest; <sprite=n> shows one of `sprites`, as large as the letters. It is laid out again
// only when something about it or its box has changed.
#pragma once
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/graphics/font.h"
#include "engine/graphics/sprite.h"
#include "engine/ui/graphic.h"
#include "engine/ui/rich_text.h"

class Text : public Graphic {
 public:
  std::string text;
  Loaded<Font> font;
  float size = 24;
  Align align = Align::MiddleCenter;
  bool wrap = true;
  bool bestFit = false;  // takes the largest size between these two at which it fits its box
  float smallestSize = 10, largestSize = 40;
  bool fitHeight = false;  // its element becomes as high as the text
  std::vector<Loaded<Sprite>> sprites;

  // Writes the text out letter by letter, in real time, until it stands there or another is set.
  void Type(std::string text);
  void FinishTyping();  // shows all of it at once
  bool typing() const;

  void Draw(const Rect& rect) override;

 private:
  struct Piece {  // of one line and one look
    std::string_view text;
    vec2 at;  // the left end of its baseline
    const RichText::Span* look;
  };
  // All that the layout depends on.
  using Cause = std::tuple<std::string, Loaded<Font>, float, Align, bool, bool, float, float,
                           std::vector<Loaded<Sprite>>, Rect>;
  void LayOut(const Rect& rect);
  float BestSize(TextStyle style, const Rect& rect) const;
  size_t shown() const;  // bytes of the plain text

  Cause cause_;
  RichText rich_;
  float size_ = 0, height_ = 0;
  std::vector<Piece> pieces_;
  std::string typed_;  // what is being written out, and from when to when
  double typed_from_ = 0, typed_until_ = 0;

  BOOST_DESCRIBE_CLASS(Text, (Graphic),
                       (text, font, size, align, wrap, bestFit, smallestSize, largestSize,
                        fitHeight, sprites),
                       (), ())
};
