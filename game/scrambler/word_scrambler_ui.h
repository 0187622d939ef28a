// The screen of the word scrambler: the word stands on a line, what is left over hangs from it. The
// letters rise there from where they are in the world, and go back the same way.
//
//              keys                  pad                 finger
//   choose     arrows, W A S D       stick               -
//   move       the same with Space   right trigger       drags a letter
//   write      Return                lower               right corner
//   leave      Escape                right, upper        left corner
#pragma once
#include <vector>

#include "engine/resources/template.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "game/scrambler/board.h"

class BoardLine;
class WordScrambler;
class WsLetter;

class WordScramblerUI : public Component {
 public:
  // ---- set by the template
  Loaded<Template> letter;
  Ref<RectTransform> rows;  // of letters; stands in the middle of the line
  Ref<BoardLine> line;
  Ref<Image> fog, light;   // light stands behind the chosen letter
  Ref<Image> left, right;  // there are more letters
  Ref<Graphic> alert;      // the word is full
  Ref<Object> prompts;     // for keys and pads

  void Show();
  void Hide(bool passed);  // the letters go to their new places, or are just gone

  // ---- its buttons
  void CancleWorldScrambler();
  void SubmitWorldScrambler();
  void NextLeft();
  void NextRight();

  // ---- fingers
  void TouchDownOnLetter(int letter, int finger);
  void TouchUpOnLetter(int letter);

  void Frame() override;

 private:
  void HearKeys();
  void DragLetters();
  void PlaceLetters();
  void ShowLight();
  vec2 OnBoard(vec2 world) const;
  static void EndLesson();

  Ref<WordScrambler> scrambler_;
  std::vector<Ref<WsLetter>> letters_;  // by their numbers
  bool open_ = false, passed_ = false;
  float shown_ = 0;       // 0 to 1
  bool by_keys_ = false;  // and not by fingers
  bool carries_ = false;
  int held_ = -1, finger_ = 0;  // the letter that a finger holds
  vec2 hand_{0};
  bool refused_ = false;  // the word is full

  BOOST_DESCRIBE_CLASS(WordScramblerUI, (Component),
                       (letter, rows, line, fog, light, left, right, alert, prompts,
                        CancleWorldScrambler, SubmitWorldScrambler, NextLeft, NextRight),
                       (), ())
};
