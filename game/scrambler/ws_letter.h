// A letter on the scrambler's board. It stands on the line or hangs from it, glides to wherever it
// is told, and follows the finger that holds it.
#pragma once
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"

class WsLetter : public Component {
 public:
  static constexpr float kUnit = 44;  // of the board, for one of the world

  Ref<Image> picture;
  Ref<Image> wire, knot;  // by which it hangs from the line

  struct Look {
    vec2 place{0};   // of its foot, from the middle of the line
    float size = 1;  // in the world it has another
    bool hangs = false, hidden = false, chosen = false;
    bool leaves = false;   // the world, once the board is written
    bool carried = false;  // by a key
    bool held = false;     // by a finger: it is there at once
  };
  void Begin(char character, int number, vec2 place, float size);
  void Show(const Look& look);
  vec2 place() const { return place_; }
  float height() const { return size_.y; }
  void SetOpacity(float opacity) { opacity_ = opacity; }

  void Frame() override;
  void PointerDown() override;
  void PointerUp() override;

 private:
  void LerpLetters();
  void Hang();  // from the line, or not any more

  int number_ = 0;
  Look look_;
  vec2 size_{0};
  vec2 startPosition{0}, place_{0};
  float lerpIndex = 1;            // of its way, 0 to 1
  float scaleMagnitudeIndex = 1;  // by which it swells on the way
  float hanging_ = 0, leaving_ = 0, lifted_ = 0, hidden_ = 0, opacity_ = 1;
  float own_size_ = 1;  // 0 to 1
  float landing_ = 1;   // since it was put down, 0 to 1

  BOOST_DESCRIBE_CLASS(WsLetter, (Component), (picture, wire, knot), (), ())
};
