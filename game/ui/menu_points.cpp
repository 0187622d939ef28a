// What the menu offers, what each of its points does, and the pages that they lead to.
#include "game/ui/menu_points.h"

#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/screen_manager.h"
#include "game/hints/hint_system.h"
#include "game/platform/vellix_achievement.h"
#include "game/ui/segment_carousel.h"

namespace {

using Point = GameFlow::MenuPointIndex;
using Sheet = GameFlow::SubMenuType;

// The lists: of a title before anything was played and later, and of a game that waits. Each has
// settings of its own.
constexpr unsigned kNewTitle = 1, kTitle = 2, kPause = 4, kTitles = kNewTitle | kTitle;
// The three lists fill the lowest three bits, so a shift by three gives the settings of each a bit
// of their own: kNewTitle goes from 1 to 8, kTitle from 2 to 16, kPause from 4 to 32. A fourth
// list would need a wider shift.
constexpr unsigned SettingsOf(unsigned lists) { return lists << 3; }

bool OnXBoxOne() { return DeveloperCfg::IsXBoxOne(); }
bool NoConsole() { return !DeveloperCfg::IsXBoxOne() && !DeveloperCfg::IsPS4(); }

// "menu.on" comes first, so on is choice 0. The third text stays null and is not chosen here.
MenuPoint::Choice OnOrOff(bool on) { return {{"menu.on", "menu.off"}, on ? 0 : 1}; }

}  // namespace

// ---- the points

const std::vector<MenuPoint>& MenuPoint::All() {
  // Built at the first call and then kept, so a reference to a row stays valid. The functions
  // capture nothing, which is what lets them be stored as plain pointers.
  static const std::vector<MenuPoint> all{
      {Point::START, kNewTitle, "menu.startnewgame",
       [](GameFlow& menu) {
         ScreenManager::qualitiyFirstInitToLow = false;
         menu.StartFromPrologue();
       }},
      {Point::RESUME, kTitle | kPause, "menu.resume",
       [](GameFlow& menu) {
         // A game that waits just goes on, and nothing is loaded. From the title, progress comes
         // before the scene.
         if (menu.MenuIsGameMenu()) return menu.ContinueGame();
         ScreenManager::qualitiyFirstInitToLow = false;
         menu.LoadProgress();
         menu.LoadEmptyScene();
       }},
      {Point::RESTART, kPause, "menu.retry", [](GameFlow& menu) { menu.RestartScene(); }},
      {Point::CHAPTER_SELECTION, kTitle, "menu.selectchapter",
       [](GameFlow& menu) { menu.SubMenuAsChapterSelection(); }},
      {Point::MINI_GAMES, kTitle, "menu.minigames",
       [](GameFlow& menu) {
         menu.checkToUnlockMiniGames();
         menu.ShowPage(Sheet::MINI_GAMES);
       }},
      {Point::SETTINGS, kTitles | kPause, "menu.settings",
       [](GameFlow& menu) {
         // DefineList keeps an index that still fits, so without this the settings would open as
         // far down as the main list was left.
         menu.selectionIndex = 0;
         menu.DefineSettings();
         menu.ShowPage(Sheet::SETTINGS);
       }},
      {Point::HELP, kTitles, "menu.help", Show<Sheet::HELP>, nullptr,
       [] { return !LanguageManager::GetInstance().IsEnglish(); }},
      {Point::STATS, kTitle | kPause, "menu.stats",
       [](GameFlow& menu) {
         VellixAchievement::RefreshFoundWordsLeaderboard();
         VellixAchievement::RefreshWordHunterLeaderboard();
         menu.ShowPage(Sheet::STATS);
       }},
      {Point::SCRAPBOOK, kTitle | kPause, "menu.scrapbook", Show<Sheet::SCRAPBOOK>},
      {Point::MAIN_MENU, kPause, "menu.mainmenu", [](GameFlow& menu) { menu.LoadMainMenu(); }},
      {Point::ACCOUNTPICKER, kTitles, "menu.accountpicker", [](GameFlow&) {},  // the console asks
       nullptr, OnXBoxOne},
      {Point::EXIT, kTitles, "menu.exitgame", Show<Sheet::EXIT>, nullptr, NoConsole},

      {Point::CONTROLS, SettingsOf(kTitles | kPause), "menu.showcontrols", Show<Sheet::CONTROLS>},
      {Point::BRIGHTNESS, SettingsOf(kTitles | kPause), "menu.adjustbrightness",
       [](GameFlow& menu) {
         Menu::tmpGamma = Menu::gamma;
         menu.ShowPage(Sheet::BRIGHTNESS);
       }},
      {Point::FULL_SCREEN, SettingsOf(kTitles | kPause), "menu.fullscreen",
       [](GameFlow&) { ScreenManager::GetInstance()->ToogleFullScreen(); },
       [] { return OnOrOff(Screen::full_screen()); }, NoConsole},
      {Point::VSYNC_ON_OFF, SettingsOf(kTitles | kPause), "menu.vsync",
       [](GameFlow&) { ScreenManager::GetInstance()->ToogleVSync(); },
       [] { return OnOrOff(ScreenManager::IsVSync()); }, NoConsole},
      {Point::DISPLAY_SETTINGS, SettingsOf(kTitles), "menu.toggledisplay",
       [](GameFlow& menu) {
         ScreenManager::GetInstance()->ToogleDisplay();
         if (DeveloperCfg::IsLinux()) menu.ShowPage(Sheet::RESTART_MESSAGE);
       },
       nullptr,
       [] {
         // Asked whenever the list is defined, not while it is shown: a second display that is
         // plugged in meanwhile appears with the next DefineSettings.
         return NoConsole() && !DeveloperCfg::IsOSX() &&
                ScreenManager::GetInstance()->GetNumberOfDisplays() > 1;
       }},
      {Point::VOLUME_SETTINGS, SettingsOf(kTitles | kPause), "menu.volume",
       [](GameFlow&) {}},  // left and right change it while it is selected
      {Point::GRAPHICS_SETTINGS, SettingsOf(kTitles), "menu.resolution",
       [](GameFlow& menu) { menu.SwitchGraphicSettings(); },
       [] {
         return Choice{{"menu.low.short", "menu.medium.short", "menu.high.short"},
                       ScreenManager::GetInstance()->GetGraphicsSettings()};
       },
       NoConsole},
      {Point::WORLDSCRAMBLER_ON_OFF, SettingsOf(kTitles | kPause), "menu.wordscramblericon",
       [](GameFlow& menu) { menu.SwitchWorldScramblerOnOff(); },
       [] { return OnOrOff(Menu::IsWorldScramblerIcon()); }},
      {Point::RESETPROGRESS, SettingsOf(kTitle), "menu.resetallprogress",
       Show<Sheet::RESET_ALL_PROGRESS>},
      {Point::CREDITS, SettingsOf(kTitles), "menu.showcredits", Show<Sheet::CREDITS>},
  };
  return all;
}

// The point must have a row, as the search result is used unchecked. Those in menuIndexes have
// one, since DefineList takes them from the same table.
const MenuPoint& MenuPoint::Of(GameFlow::MenuPointIndex point) {
  return *std::ranges::find(All(), point, &MenuPoint::point);
}

// A row is taken if it shares a bit with the list: for kTitle, which is 2, RESUME with 2 | 4 = 6
// stands in it and START with 1 doesn't. Only then is `offered` asked.
void GameFlow::DefineList(unsigned list) {
  menuIndexes.clear();
  for (const MenuPoint& one : MenuPoint::All())
    if ((one.lists & list) && (!one.offered || one.offered())) menuIndexes.push_back(one.point);
  // The new list may be shorter than the one the index was meant for; an index past its end goes
  // back to the first row.
  if (selectionIndex >= std::ssize(menuIndexes)) selectionIndex = 0;
}

void GameFlow::DefineUsedMainMenuPoints() { DefineList(segmentsAchieved > 0 ? kTitle : kNewTitle); }
void GameFlow::DefineGameMenuPoints() { DefineList(kPause); }
// Before any progress the list is 8, so RESETPROGRESS with 16 drops out. A game that waits asks
// for 32, which also leaves out display, resolution and credits.
void GameFlow::DefineSettings() {
  DefineList(SettingsOf(MenuIsGameMenu() ? kPause : segmentsAchieved > 0 ? kTitle : kNewTitle));
}

// The music stops whatever was chosen; with an empty list nothing more happens. `act` may refill
// menuIndexes, as that of SETTINGS does, but the row it was called from belongs to the table and
// stays.
void GameFlow::SwitchMenuActions() {
  PlayMenuSound("choose");
  StopMusic();
  StopSpecialMusic();
  if (selectionIndex < std::ssize(menuIndexes))
    MenuPoint::Of(menuIndexes[selectionIndex]).act(*this);
}

// ---- from page to page

// What led here is not heard by the new page again.
void GameFlow::ShowPage(SubMenuType page) {
  subMenuType = page;
  skip_input_ = true;
}

// Takes back what the page being left has set up. subMenuType still names that page here, so
// ShowPage, which overwrites it, has to come last.
void GameFlow::GoBackToMainMenu() {
  carousel_.reset();
  if (subMenuType == Sheet::CHAPTER_SELECTION && menuSegmentCuts)
    menuSegmentCuts->EnableCuts(false);
  if (subMenuType == Sheet::HINT) HideHint();
  // Set before the list is defined, so that DefineList can check it against the new length.
  selectionIndex = last_point_;
  if (MenuIsGameMenu()) DefineGameMenuPoints();
  else DefineUsedMainMenuPoints();
  if (!menuIsLoading) PlayMenuSound("back");
  ShowPage(Sheet::NONE);
}

void GameFlow::GoBackToSettings() {
  selectionIndex = last_setting_;
  DefineSettings();
  PlayMenuSound("back");
  ShowPage(Sheet::SETTINGS);
}

// Opens the carousel and switches the cuts on; GoBackToMainMenu undoes both. Where there are no
// cuts, the page still opens and shows the chosen segment.
void GameFlow::SubMenuAsChapterSelection() {
  carousel_ = {place(), {}};
  ShowPage(Sheet::CHAPTER_SELECTION);
  ShowChosenSegment();
  if (!menuSegmentCuts) return;
  menuSegmentCuts->StartSetup();
  menuSegmentCuts->EnableCuts(true);
}

void GameFlow::ShowHint() {
  ShowPage(Sheet::HINT);
  Ref<HintSystem> hints = HintSystem::Instance();
  hints->ShowWordsOfWisdom(false);  // they stand on the page
  // The phase moves on only from ASK_FOR_HINT, so opening the page in another phase leaves it as
  // it is.
  if (hints->HeroIsInHintArea() && hints->hintPhase == HintSystem::HintPhase::ASK_FOR_HINT)
    hints->SwitchHintPhases(false);
}

// The counterpart of ShowHint: the phase returns to asking and the words of wisdom are shown
// again. Without a hint system there is nothing to undo.
void GameFlow::HideHint() {
  Ref<HintSystem> hints = HintSystem::Instance();
  if (!hints) return;
  hints->HintPhaseAsAskForHint();
  hints->ShowWordsOfWisdom(true);
}

// Only sets the start of the fade: wholly transparent, with the speed to be used. Nothing is faded
// here.
void GameFlow::GoToRestartMenu(float fadeSpeed) {
  guiColor.a = 0;
  restartmenu = true;
  menuFadeSpeed = fadeSpeed;
}
