// The hints of the touch screen: a sheet that shows the thoughts of a place, one after the other.
//
// A hint set is a thing of the level with a Hint_Controller and children that are triggers: he
// enters "Hint_In", and the button for hints appears; he enters "Hint_Out", and it is gone.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/physics/collider.h"
#include "engine/ui/text.h"

class Hint_Controller;

class Hint_Menu : public Component {
 public:
  enum HintState { tutorial = 0, hint = 2 };

  static inline Ref<Hint_Menu> Instance;

  // ---- of the scene
  Ref<Text> hintText, hintCounterText;
  Ref<Object> exitButton, showNextButton, retryButton;
  Ref<Object> hintScreen, tutorialScreen;

  void SetHintText(const std::vector<std::string>& hintText);
  void SetPlace(Hint_Controller& place);  // whose hints follow what he has solved
  void NextHint();
  void SetHintMenu(HintState state);
  void ShowMenu();
  void HideMenu();

  // Begins a place anew, or whatever else somebody has it do: until then there is no such button.
  using ButtonDelegate = std::function<void()>;
  void SetRetryButtonDelegate(ButtonDelegate del);
  void PressRetry();

  void Create() override;
  void Frame() override;

 private:
  std::vector<ButtonDelegate> retries_;
  std::vector<std::string> hintTexts;
  int hintCounter = 0;  // counted from 1
  Ref<Hint_Controller> place_;
  int helps_ = -1;  // there; -1: nothing any more

  BOOST_DESCRIBE_CLASS(Hint_Menu, (Component),
                       (hintText, hintCounterText, exitButton, showNextButton, retryButton,
                        hintScreen, tutorialScreen, NextHint, PressRetry),
                       (), ())
};

class Hint_Controller : public Component {
 public:
  int hintIndex = -1;  // its texts are "hints.hint<index>.1" and so on; -1: as the HintArea's
  std::vector<std::string> hintTexts;  // one for each; translated when he comes

  int helps() const;
  void SetHintTranslations();

 private:
  BOOST_DESCRIBE_CLASS(Hint_Controller, (Component), (hintIndex, hintTexts), (), ())
};

// Its object's name says what it does. It acts once.
class Hint_Trigger : public Component {
 public:
  void TriggerEnter(Collider& other) override;
  void Check(Proof& proof) override;

 private:
  bool done_ = false;  // he has several colliders

  BOOST_DESCRIBE_CLASS(Hint_Trigger, (Component), (), (), ())
};
