// Reads the first two fingers on the screen. A finger that goes down anywhere holds an invisible
// stick there, which follows when it is dragged far; a fast stroke is a swipe, a short touch a tap.
//
//   if (auto touch = MyInput::m_TouchJoyStick; touch && touch->SwipeUpRecognized()) Lift();
//
// All places are units of the canvas that holds it, from its lower left corner. A slot is a place
// in the list of touches: 0 is the finger that has been down the longest. What happens to a finger
// counts for one frame, for every asker in it. On a desktop it switches itself off.
#pragma once
#include <array>

#include "engine/input/input.h"
#include "engine/object/component.h"
#include "engine/ui/rect_transform.h"
#include "game/input/touch_slot.h"

class TouchJoystick : public Component {
 public:
  static constexpr int kLateOrder = 1000;  // what it forgets there, all others have asked for

  // ---- the stick, from -1 to 1
  float GetX();
  float GetY();
  float GetXWide();  // as a share of half the canvas's diagonal
  float GetYWide();
  void ResetOrigin();  // the finger's place becomes the middle
  void TouchEnded();   // lets go of the stick

  // ---- touches
  bool DoesTouchBegin(int slot, bool noCheck) const;  // wherever it is, if nothing is checked
  bool DoesTouchEnd(int slot) const;
  bool TouchMoved(int slot) const;        // or it holds the stick
  int GetTouchFingerID(int slot) const;   // -1: none
  vec2 GetTouchPosition(int slot) const;  // on the canvas, from its lower left corner
  const RectTransform& canvas() const { return *canvas_; }

  // ---- gestures. A swipe up or down also moves the stick: it takes back what went astray
  // sideways.
  bool LeftSwipe() { return Swiped({-1, 0}); }
  bool RightSwipe() { return Swiped({1, 0}); }
  bool DownSwipe() { return Swiped({0, -1}); }
  bool LiftLetterDown() { return Swiped({0, 1}); }
  bool DropLetterDown() { return DownSwipe(); }
  bool SwipeUpRecognized();       // or a tap of the second finger, or the jump button
  bool OnTouchUpClick(int slot);  // it was a tap

  bool OnTouchUp(int slot);
  // A rectangle was touched and let go, hardly moving, while the hero uses a display or the
  // scrambler. `sheet` is the canvas that it belongs to when it is another one.
  bool SteadyTouchDown(const Rect& inside, int slot, const RectTransform* sheet = nullptr);

  // ---- the HUD's buttons
  void MobileJumpButton() { jump_pressed_ = true; }
  bool IsJumpKeyDown() const { return jump_pressed_; }
  void ToogleButtonState();  // of the action button, which holds the action until the next press
  void SetActionButtonFalse() { action_on_ = false; }
  bool GetActionButtonState() const { return action_on_; }
  bool ThrowButtonDown() const { return action_pressed_; }
  void ResetActionVar() { jump_pressed_ = false; }

  void HoldingLetter(bool holding) { holding_letter_ = holding; }  // the hero does: no taps then

  void Create() override;
  void Start() override;
  void Frame() override;
  void Late() override;

 private:
  void Update();  // once a frame, when somebody asks first
  void UpdateSlot(int slot);
  void Release(TouchSlot& slot, bool cancelled);
  void UpdateStick();
  void FollowFinger();
  bool Swiped(vec2 direction);
  void CorrectStick(vec2 swipe, float off);
  float units_per_pixel() const;

  Ref<RectTransform> canvas_;
  float swipe_length_ = 30;
  int updated_ = -1;  // the frame
  std::array<TouchSlot, 2> slots_;

  bool active_ = false;  // a finger holds the stick
  int driver_ = 0;       // its slot
  int finger_ = 0;       // its number
  vec2 origin_{0};
  vec2 axis_{0}, wide_axis_{0};
  float push_ = 0;        // sideways, from a slanted swipe up; fades
  float jump_block_ = 0;  // seconds of play without taps

  bool swiped_since_touch_ = false;
  bool jump_pressed_ = false, action_pressed_ = false, action_on_ = false;
  bool holding_letter_ = false;

  BOOST_DESCRIBE_CLASS(TouchJoystick, (Component),
                       (MobileJumpButton, ToogleButtonState, SetActionButtonFalse), (), ())
};
