// The sheet over the play ("machines/board") on which the letters of a machine's board are seen,
// with its lines, its signs and a clock. The calls mean the one that was used last; where there is
// none they do nothing.
#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "engine/object/object.h"

class Canvas;
class Image;
class RectTransform;

class DisplayCamera : public Component {
 public:
  // ---- set by the template
  Ref<Canvas> sheet;
  Ref<RectTransform> letters;                  // they hang here; it covers the sheet
  Ref<RectTransform> hangers;                  // ... from these, below all of them
  std::vector<Ref<Object>> backGroundSprites;  // of a dispenser, and of all others
  std::vector<Ref<Object>> places;             // for those that are ordered, from right to left
  Ref<Object> buttonInstructions;              // for keys and pads
  Ref<Image> light, commit;  // behind the letter, or the sign, that keys have chosen
  Ref<RectTransform> clock;  // a line that grows shorter, while there is a limit

  static constexpr float kUnit = 90;  // of the sheet, for one of the board

  void Show() { shown = this; }
  // What keys have chosen: a letter that stands there, or else the sign that deals. That one also
  // calls when no more letters can be ordered.
  void ShowSelection(bool by_keys, std::optional<vec2> letter, bool full) const;
  // Those that wait for a letter: so one sees how many there can be. None where they have no end.
  void ShowPlaces(int taken, int all) const;
  void Commit();  // its signs
  void Abort();

  static void EnableCamera(bool condition, int displayTypeIndex, bool usingTimer);
  static void EnableUITimer(bool condition);
  static void SetUITimer(std::string_view state);  // "activate": it runs; "reset": it is full
  static void SetUITimerSeconds(float seconds);    // that it runs for
  static void setViewPort(const Rect& part);       // of the screen, from 0 to 1: the board is there

  void Create() override;
  void Frame() override;

 private:
  static inline Ref<DisplayCamera> shown;

  bool on_ = false;
  float visible_ = 0;  // 0 to 1
  float size_ = 1;     // of the board
  bool fits_height_ = false;
  vec2 middle_{0};  // of it, from that of the screen: shares of that
  float seconds_ = 60, left_ = 60;
  bool runs_ = false;
  float full_ = 0;  // width of the clock

  BOOST_DESCRIBE_CLASS(DisplayCamera, (Component),
                       (sheet, letters, hangers, backGroundSprites, places, buttonInstructions,
                        light, commit, clock, Commit, Abort),
                       (), ())
};
