// The pages of the menu, drawn as the flow has left them.
#include "engine/graphics/screen.h"
#include "engine/ui/gui.h"
#include "game/flow/menu.h"
#include "game/foundation/language_manager.h"

namespace {

constexpr float kRow = 39, kFirstRow = 265;  // of a picture 720 high
constexpr Color kInk{0.106f, 0.102f, 0.082f, 1}, kChosen{1, 1, 1, 1};

std::string_view KeyOf(Menu::MenuPointIndex point) {
  static constexpr std::array<std::string_view, 20> kKeys{"menu.startnewgame",
                                                          "menu.showcontrols",
                                                          "menu.retry",
                                                          "menu.settings",
                                                          "menu.mainmenu",
                                                          "menu.selectchapter",
                                                          "menu.showcredits",
                                                          "menu.scrapbook",
                                                          "menu.exitgame",
                                                          "menu.resume",
                                                          "menu.adjustbrightness",
                                                          "menu.resetallprogress",
                                                          "menu.wordscramblericon",
                                                          "menu.stats",
                                                          "menu.resolution",
                                                          "menu.toggledisplay",
                                                          "menu.volume",
                                                          "menu.vsync",
                                                          "menu.minigames",
                                                          "menu.help"};
  return kKeys[static_cast<size_t>(point)];
}

}  // namespace

void Menu::DrawMenu() {
  if (!drawMenuPoints) return;
  float width = static_cast<float>(Screen::width()),
        scale = static_cast<float>(Screen::height()) / 720;
  for (int i = 0; i < std::ssize(menuIndexes); ++i) {
    TextStyle style;
    style.font = LanguageManager::GetInstance().font();
    style.size = kRow * scale * 0.7f;
    style.color = i == selectionIndex ? kChosen : kInk;
    Gui::Label({0, (kFirstRow + kRow * static_cast<float>(i)) * scale, width, kRow * scale},
               LanguageManager::TRANS(KeyOf(menuIndexes[i])), style);
  }
}
