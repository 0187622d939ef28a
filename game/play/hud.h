// The HUD as all others know it: what the player's thumbs find in play, how much the device is
// asked to draw, and the pause that everybody can ask for. What hangs over the paused game, and
// what its buttons do, stands in game/ui. Where there is none, as on a desktop, the static calls do
// nothing.
#pragma once
#include "engine/object/event.h"
#include "engine/resources/resources.h"

class Image;
class Sprite;

class Hud : public Component {
 public:
  static inline Ref<Hud> Instance;

  // ---- how much the device is asked to draw. It is the player's choice, except on a weak one.
  enum QUALITY_MODE { HIGH, LOW };
  static inline QUALITY_MODE m_Quality = HIGH;  // as it was last asked for or set
  static inline Event<> OnQualityChanged;
  static QUALITY_MODE GetQualityMode();
  static bool IsWeakSystem();
  static void ToggleQuality();

  // ---- pause. Time and sound stand still until everybody who asked for it has resumed.
  int pauseIndex = 0;
  virtual void PauseGame() = 0;
  virtual void ResumeGameFromPause() = 0;
  virtual void RetryPressed() = 0;  // the segment begins anew

  // ---- the arrows, held down by the fixed joystick or by buttons
  bool useDpad = false;  // they stand in for the touch joystick
  bool upArrow = false, downArrow = false, leftArrow = false, rightArrow = false;
  void ResetValues() { upArrow = downArrow = leftArrow = rightArrow = false; }
  void RightArrowDown() { rightArrow = true; }
  void RightArrowUp() { rightArrow = false; }
  void LeftArrowDown() { leftArrow = true; }
  void LeftArrowUp() { leftArrow = false; }
  void DownArrowDown() { downArrow = true; }
  void DownArrowUp() { downArrow = false; }
  virtual void LetGoOfControls() = 0;     // stick and arrows, whatever a thumb still holds
  virtual void ResetJoystickTouch() = 0;  // takes the stick out of the player's hand

  // ---- the buttons in play. Faded ones ignore the finger.
  bool actionButtonfaded = true, actionButtonfadeAllowed = true;
  bool scrambleButtonfaded = true, jumpButtonfaded = false;
  Ref<Image> actionButton, actionButton2, scrambleButton, jumpButton, menuButton;
  Ref<Image> upArrowImg, downArrowImg;
  Loaded<Sprite> actionSprite, liftSprite, throwSprite;  // what they can show
  Loaded<Sprite> discardSprite;  // on the first one it keeps the second away
  Ref<Object> allPlayButtons;
  static void SetUpArrorActive(bool condition);
  static void SetDownArrorActive(bool condition);
  static void FadeJumpButton(bool condition);
  static void ActivateAction2Button(bool condition);
  virtual void FadetoggleActionButton() = 0;
  void FadetoggleScramblerButton();
  virtual void ToggleActionButton() = 0;  // what a finger on it does

  // ---- the lesson about the word scrambler
  enum class Lesson {
    ToCome,  // where he gets to the first row of letters
    Owed,    // he has left it: it waits on the next board, wherever that is
    AtTheRow,
    FirstPage,   // about letters, until he has moved one
    SecondPage,  // about writing
    Done
  };
  Lesson lesson = Lesson::ToCome;
  bool isInWSTutorial() const { return lesson >= Lesson::AtTheRow && lesson < Lesson::Done; }
  Ref<Object> hintFinger;      // points at its button
  Ref<Object> wsTutorialLeft;  // the hero who has left it as he came: he isn't held there again
  virtual void ConfirmWSTutorial() = 0;
  virtual void LeaveWSTutorial() = 0;

  bool isInDebugMode = false;  // all segments and quotations count as reached

 private:
  BOOST_DESCRIBE_CLASS(Hud, (Component),
                       (useDpad, allPlayButtons, actionButton, actionButton2, scrambleButton,
                        jumpButton, menuButton, upArrowImg, downArrowImg, actionSprite, liftSprite,
                        throwSprite, discardSprite, hintFinger, RightArrowDown, RightArrowUp,
                        LeftArrowDown, LeftArrowUp, DownArrowDown, DownArrowUp),
                       (), ())
};
