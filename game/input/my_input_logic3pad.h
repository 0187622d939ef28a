// What the player wants, by the buttons of an older pad. They lie elsewhere than on those that
// MyInput knows, so a level that is played with one brings this and asks it instead:
//
//                  keyboard   pad
//   jump           W, Up      right button
//   lift, throw    W, Up      upper button
//   action         Space      right trigger
//   open a menu    Escape     right shoulder
//   choose there   Return     right button
//
// A direction is "right" or "left", "up" or "down".
#pragma once
#include <string_view>

#include "engine/object/component.h"

class MyInput_Logic3Pad : public Component {
 public:
  static bool JumpKeyDown();
  static bool JumpKeyPressed();
  static bool JoystickJumpPressed();
  static bool LiftKeyPressed();
  static bool ThrowKeyDown();
  static bool ActionKeyDown();
  static bool ActionKeyPressed();
  static bool ActionKeyUp();
  static bool MenuActionKeyDown();
  static bool MenuActivationKeyDown();

  static bool LeftKeyDown();
  static bool RightKeyDown();
  static bool HorizontalKey();
  static bool HorizontalKeyPressed(std::string_view direction);  // as far as it goes
  static bool MoveAxesPressed();
  static bool HorizontalInput();  // given, and no weaker than when this was last asked
  // One answer for each push: the next one only when the stick was asked about near its middle.
  static bool HorizontalAxeDown(std::string_view direction);
  static bool VerticalAxeDown(std::string_view direction);

  void Start() override;
  void Frame() override;
  void Late() override;

 private:
  BOOST_DESCRIBE_CLASS(MyInput_Logic3Pad, (Component), (), (), ())
};
