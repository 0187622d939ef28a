// All that the menu offers. A new point is a name in GameFlow::MenuPointIndex, and a row in
// menu_points.cpp that says where it stands, what it is called and what it does. On a telephone the
// pause is a page of the HUD, with rows of its own: content/templates/hud.json.
#pragma once
#include <array>
#include <vector>

#include "game/play/game_flow.h"  // whose points they are

struct MenuPoint {
  struct Choice {
    std::array<const char*, 3> texts;  // keys
    int chosen;
  };

  GameFlow::MenuPointIndex point;
  unsigned lists;    // that it stands in, by bits
  const char* text;  // its key
  void (*act)(GameFlow&);
  Choice (*choice)() = nullptr;  // what stands behind its name
  bool (*offered)() = nullptr;   // on this machine, to this player; none: always

  static const std::vector<MenuPoint>& All();  // in the order in which lists show them
  static const MenuPoint& Of(GameFlow::MenuPointIndex point);

 private:
  template <GameFlow::SubMenuType page>
  static void Show(GameFlow& menu) {
    menu.ShowPage(page);
  }
};
