// The screen of the word scrambler: the word stands on a line, what is left over hangs from it. The
// letters rise there from where they are in the world, and go back the same way.
//
//              keys                  pad                 finger
//   choose     arrows, W A S D       stick               -
//   move       the same with Space,  right trigger       drags a letter
//              held or tapped
//   write      Return                lower               right corner
//   leave      Escape                right, upper        left corner
#pragma once
#include <optional>
#include <vector>

#include "engine/resources/template.h"
#include "game/scrambler/board.h"
#include "game/scrambler/ws_letter.h"

class Animator;
class BoardLine;
class FirstUse;
class WordScrambler;

class WordScramblerUI : public Component {
 public:
  static constexpr int kLateOrder = 200;  // once the camera has found its place

  // ---- set by the template
  Loaded<Template> letter;
  Ref<RectTransform> rows;  // of letters; stands in the middle of the line
  Ref<BoardLine> line;
  Ref<Image> fog, light;                 // light stands behind the chosen letter
  Ref<Animator> drops;                   // of ink, below a letter that was taken
  Ref<Image> left, right;                // there are more letters,
  Ref<Image> leftDeleted, rightDeleted;  // and more that will go
  Ref<Image> write;                      // the right corner
  Ref<Graphic> alert;                    // the word is full
  Ref<Object> prompts;                   // for keys and pads
  Ref<FirstUse> firstUse;

  void Show();
  void Hide(bool passed);  // the letters go to their new places, or are just gone
  bool InLesson() const;   // he is told how it works, until he has moved a letter and closes it

  // ---- its buttons
  void CancleWorldScrambler();
  void SubmitWorldScrambler();
  void NextLeft() { Scroll(Board::Remaining, -1); }
  void NextRight() { Scroll(Board::Remaining, 1); }
  void NextDeletedLeft() { Scroll(Board::Deleted, -1); }
  void NextDeletedRight() { Scroll(Board::Deleted, 1); }

  // ---- fingers
  void TouchDownOnLetter(int letter, int finger);
  void TouchUpOnLetter(int letter);

  void Frame() override;
  void Late() override;

 private:
  void HearKeys();
  bool Keeps(bool presses, bool moves);
  void DragLetters();
  void Sound(const char* deed) const;
  void SetDown() const;
  void ShowAll();
  float veil() const;
  WsLetter::Look LookOf(int number) const;
  Ref<WsLetter> MakeLetter(int number, vec2 place, float size) const;
  void PlaceLetters();
  void ShowAside();
  void ShowMore(const Ref<Image>& arrow, Board::Row row, int direction) const;
  void Scroll(Board::Row row, int direction);
  void ShowLight(std::optional<vec2> place);
  vec2 OnBoard(vec2 world) const;
  float WorldSize() const;
  bool WaitsForLetter() const;  // to be moved, or he hasn't learned it
  void TeachLesson();
  void EndLesson();
  bool Surprised() const;

  Ref<WordScrambler> scrambler_;
  std::vector<Ref<WsLetter>> letters_;  // by their numbers
  Ref<WsLetter> aside_;                 // where the chosen one could hang
  int aside_of_ = -1;                   // its number
  double aside_since_ = 0;              // real time
  bool open_ = false, passed_ = false;
  double opened_ = 0;     // real time
  float shown_ = 0;       // 0 to 1
  bool by_keys_ = false;  // and not by fingers
  bool carries_ = false, keeps_ = false, presses_ = false;
  double tap_ends_ = 0;         // real time
  int held_ = -1, finger_ = 0;  // the letter that a finger holds
  vec2 hand_{0};
  bool refused_ = false;  // the word is full

  BOOST_DESCRIBE_CLASS(WordScramblerUI, (Component),
                       (letter, rows, line, fog, light, drops, left, right, leftDeleted,
                        rightDeleted, write, alert, prompts, firstUse, CancleWorldScrambler,
                        SubmitWorldScrambler, NextLeft, NextRight, NextDeletedLeft,
                        NextDeletedRight),
                       (), ())
};
