// A button that steps through a row of looks.
#pragma once
#include <string>
#include <vector>

#include "engine/ui/image.h"
#include "engine/ui/text.h"

class ToggleButton : public Component {
 public:
  struct ToggleState {
    std::string translationKey;  // of its label, if it has one
    Color color;                 // of its picture

    BOOST_DESCRIBE_CLASS(ToggleState, (), (translationKey, color), (), ())
  };

  Ref<Image> m_ButtonImage;
  Ref<Text> m_ButtonText;
  std::vector<ToggleState> m_States;

  void InitWithState(int state);
  void SetCurrentState();
  void OnClickToggle();  // the next one, and after the last the first

 private:
  int m_State = 0;

  BOOST_DESCRIBE_CLASS(ToggleButton, (Component),
                       (m_ButtonImage, m_ButtonText, m_States, OnClickToggle), (), ())
};
