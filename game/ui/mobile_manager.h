// The HUD of the touch screen. It outlives every scene; a second one makes way for the first.
#pragma once
#include "engine/object/event.h"

class MobileManager : public Component {
 public:
  static inline Ref<MobileManager> Instance;  // none on a desktop

  bool useDpad = false;  // arrows in place of the touch joystick

  // ---- how much the device is asked to draw. It is the player's choice, except on a weak one.
  enum QUALITY_MODE { HIGH, LOW };
  static inline QUALITY_MODE m_Quality = HIGH;  // as it was last asked for or set
  static inline Event<> OnQualityChanged;
  static QUALITY_MODE GetQualityMode();
  static bool IsWeakSystem();
  static void ToggleQuality();

  // ---- the arrows, held down by the fixed joystick or by buttons
  bool upArrow = false, downArrow = false, leftArrow = false, rightArrow = false;
  void RightArrowDown() { rightArrow = true; }
  void RightArrowUp() { rightArrow = false; }
  void LeftArrowDown() { leftArrow = true; }
  void LeftArrowUp() { leftArrow = false; }
  void UpArrowDown();  // lets go by itself soon
  void UpArrowUp() { upArrow = false; }
  void DownArrowDown() { downArrow = true; }
  void DownArrowUp() { downArrow = false; }
  void ResetValues() { upArrow = downArrow = leftArrow = rightArrow = false; }

  void ToggleActionButton();  // as if the player had tapped it

  // ---- which buttons shine: what the hero can do right now. On a desktop nobody sees it.
  bool actionButtonfaded = false, actionButtonfadeAllowed = true;
  bool scrambleButtonfaded = true, jumpButtonfaded = false;
  bool upArrowActive = false, downArrowActive = false, action2ButtonActive = false;
  bool blockedInTutorial = false;
  static void SetUpArrorActive(bool condition);
  static void SetDownArrorActive(bool condition);
  static void FadeJumpButton(bool condition);
  static void ActivateAction2Button(bool condition);
  static void ShowWalkingButtons();  // his hands are free
  void FadetoggleActionButton() { actionButtonfaded = !actionButtonfaded; }
  void FadetoggleScramblerButton() { scrambleButtonfaded = !scrambleButtonfaded; }

  void Create() override;

 private:
  BOOST_DESCRIBE_CLASS(MobileManager, (Component),
                       (useDpad, RightArrowDown, RightArrowUp, LeftArrowDown, LeftArrowUp,
                        UpArrowDown, UpArrowUp, DownArrowDown, DownArrowUp),
                       (), ())
};
