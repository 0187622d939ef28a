// What the player wants, whichever device says it: the keyboard, a pad, the arrows of the mobile
// HUD or a finger on the touch joystick.
//
//   if (MyInput::JumpKeyDown()) Jump();
//   Walk(MyInput::GetHorizontalAxisValue());
//
//                        keyboard          pad: its lower, right and upper button
//   move                 A D W S, arrows   stick
//   jump                 W, Up             lower
//   lift, lay down       W, S, Up, Down    right
//   action, throw        Space             right trigger
//   menu: open, choose   Escape, Return    start, lower; back is the right one
//   scrambler, display   Return, Escape    upper, lower, right
//   a hint               H                 left
//
// Names ending in Down ask for what was pressed in this frame, those in Pressed for what is held
// and those in Up for what was let go in this frame. Every asker in a frame gets the same answer.
#pragma once
#include <string>
#include <string_view>

#include "engine/input/key.h"
#include "engine/object/component.h"

class TouchJoystick;

class MyInput : public Component {
 public:
  static constexpr int kLateOrder = 1000;  // what it forgets there, all others have asked for

  static bool AnyPush();  // a key, a button, a stick or a finger, in this frame
  // With any of them whoever knows the story goes on. Not on his way to the menu.
  static bool PlayerGoesOn();

  // ---- the hero
  static bool JumpKeyDown();
  static bool JumpKeyPressed();  // no touch button: that one is never held
  static bool JoystickJumpPressed();
  static bool LiftKeyPressed();
  static bool GamePadLiftKeyDown();
  static bool ThrowKeyDown();
  static bool LayDownKeyPressed();  // in the frame of the press
  static bool ActionKeyDown();
  static bool ActionKeyPressed();  // also while the touch action button is switched on
  static bool ActionKeyUp();

  // ---- menus
  static bool MenuActionKeyDown();
  static bool MenuActionKeyPressed();
  static bool MenuActivationKeyDown();
  static bool MenuActivationKeyPressed();
  static bool MenuBackKeyDown();
  static bool StartButtonDown();
  static bool HintKeyDown();

  // ---- the word scrambler, and the display of a letter dispenser, the "spawnsor"
  static bool ScrambleActivationDown();
  static bool PassScrambleKeyDown();
  static bool ScrambleDeactivationDown();
  static bool PassSpawnsorLetterDown();
  static bool RemoveSpawnsorLetterKeyDown();
  static bool RemoveSpawnsorLetterJoyKeyDown();
  static bool RemoveSpawnsorLetterJoyKeyUp();
  static bool RemoveSpawnsorLetterBoardKeyTapped();  // let go soon after a press that it saw
  static bool TakeBackSpawnsorLetterDown();          // the one that was chosen last
  static bool ApplySpawnsorKeyDown();
  static bool CancelSpawnsorKeyDown();
  // Moves on the clock that tells a tap. Whoever pauses the play but listens for taps does it too.
  static void SetInputTime(float deltaTime);

  // ---- direction keys
  static bool HorizontalKey();
  static bool AnyHorizontalInputPressed() { return HorizontalKey(); }
  static bool AnyVerticalInputPressed();
  static bool LeftKeyDown();
  static bool RightKeyDown();
  static bool UpKeyDown();
  static bool DownKeyDown();
  static bool LeftKeyPressed();
  static bool RightKeyPressed();

  // ---- axes. A direction is "right" or "left", of an upright one "up" or "down". A push counts in
  // the frame in which it passes 0.7, and again only once the axis was back inside that.
  static bool HorizontalAxeDown(std::string_view direction, float sensitivity);
  static bool VerticalAxeDown(int direction, float sensitivity);  // 1: up, -1: down
  static bool IsDpadXDown(std::string_view direction, float sensitivity);
  static bool IsDpadYDown(std::string_view direction, float sensitivity);
  static bool IsControllerAxesPressedThisFrame();
  static bool HorizontalAxePressed(std::string_view direction, float sensitivity);
  static bool IsDpadXPressed(std::string_view direction, float sensitivity);
  static bool IsDpadYPressed(std::string_view direction, float sensitivity);
  static bool HorizontalKeyPressed(std::string_view direction);
  static bool IsHorizontalInputPressedRight();
  static bool IsHorizontalInputPressedLeft();
  static bool MoveAxesPressed();
  static bool HorizontalInput();  // given, and no weaker than when this was last asked

  // ---- one step for each push of anything that points there: for menus and boards
  static bool DiferentialRightKeyDown();
  static bool DiferentialLeftKeyDown();
  static bool DiferentialUpKeyDown();
  static bool DiferentialDownKeyDown();

  // ---- how far, from -1 to 1
  static float GetHorizontalAxisValue();
  static float GetVerticalAxisValue();
  static float GetRawHorizontalAxisValue();
  static float GetRawVerticalAxisValue();

  // ---- devices
  static bool IsKeyboardInUse() { return keyboard_used_; }  // and not a pad
  static bool IsTouchInUse();                               // and neither of them
  static float MouseRests();  // real seconds since it was moved or pressed
  static void SetTouchJoyStick(TouchJoystick& stick);
  static inline Ref<TouchJoystick> m_TouchJoyStick;  // none on a desktop

  // The axes of the pad in use, by their names in content/input.json.
  static inline std::string_view horizontalAxe, verticalAxe;
  static inline std::string_view m_DPadAxis_X = "NOTHING", m_DPadAxis_Y = "NOTHING";
  static bool& horizontalInputDownAlready;  // whoever sets it swallows a push that is under way

  void Create() override;
  void Start() override;
  void Frame() override;
  void Late() override;

 private:
  static void SetUpController(const std::string& pad);
  static void CheckControllerConnection();
  static void CheckDeviceInUse();

  static inline Ref<MyInput> instance_;
  static inline bool keyboard_used_ = true, touch_used_ = true;
  static inline vec2 mouse_{0};
  static inline double mouse_used_ = -INFINITY;

  BOOST_DESCRIBE_CLASS(MyInput, (Component), (), (), ())
};
