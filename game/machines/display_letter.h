// A letter on the board of a machine. On offer it hangs there on a dot of paper, and ordered it
// stands on the line.
#pragma once
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"

class Display;

class DisplayLetter : public Component {
 public:
  Ref<Image> picture, plate;
  Ref<RectTransform> hanger;  // a dot of paper on its wire

  struct Look {
    vec2 place{0};
    int number = -1;  // among those on offer
    bool selected = false, grabbed = false;
    bool pale = false;   // keys have chosen something else
    bool faint = false;  // no more can be ordered
  };
  void Write(Display& board, Ref<RectTransform> hangers, char character, bool ordered);
  void Begin(vec2 place) { shown_ = place; }  // it comes from there
  void Show(const Look& look);
  void Use() { used_ = 1; }  // it nods, as its copy goes to the others

  char character() const { return character_; }
  vec2 place() const { return look_.place; }

  void Frame() override;
  void Destroyed() override;
  void PointerDown() override;

 private:
  Ref<Display> board_;
  char character_ = 0;
  bool ordered_ = false;
  Look look_;
  vec2 shown_{0};
  bool placed_ = false;
  float size_ = 1, used_ = 0;

  BOOST_DESCRIBE_CLASS(DisplayLetter, (Component), (picture, plate, hanger), (), ())
};
