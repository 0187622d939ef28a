// The way back to the main menu for whoever has no time to ask the menu: an empty scene that loads
// it.
#pragma once
#include "engine/object/component.h"

class PreLoadMainMenu : public Component {
 public:
  static void Load();  // that scene

  void Start() override;

 private:
  BOOST_DESCRIBE_CLASS(PreLoadMainMenu, (Component), (), (), ())
};
