#include "game/flow/menu.h"

COMPONENTS(Menu);

const std::array<std::string, 26> Menu::letterStrings = [] {
  std::array<std::string, 26> letters;
  for (char letter = 'a'; std::string & text : letters) text = letter++;
  return letters;
}();

Ref<Menu> Menu::Instance() {
  if (!instance)
    if (Ref<Object> object = FindTagged("menu")) instance = object->Get<Menu>();
  return instance;
}

void Menu::Start() { StartMusic(); }

void Menu::Frame() {
  if (!menuActive && gameStarted) StopMenuMusic();
  if (MenuIsGameMenu()) FadeMusic();
}
