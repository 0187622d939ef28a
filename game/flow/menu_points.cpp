// What the menu offers, what each of its points does, and how one gets from page to page.
#include "game/flow/menu_points.h"

#include "engine/engine.h"
#include "engine/time/time.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/hints/hint_system.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/platform/screen_manager.h"
#include "game/platform/sdk_bridge.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/stage.h"
#include "game/ui/mobile_manager.h"
#include "game/ui/segment_carousel.h"
#include "game/words/word_craft.h"

namespace {

using Point = GameFlow::MenuPointIndex;
using Sheet = GameFlow::SubMenuType;

constexpr float kPrint = 160;        // units of the canvas: half the print that a tap plays
// Multiplies the finger's way: a quarter of half the canvas is one picture.
constexpr float kStepsAcross = 4;    // of the carousel, for a finger drawn over half the canvas
// A held direction thus takes five seconds from one end to the other.
constexpr float kSlideSpeed = 0.2f;  // of sliders, as a share of their length a second

// The lists: of a title before anything was played and later, and of a game that waits. Each has
// settings of its own.
constexpr unsigned kNewTitle = 1, kTitle = 2, kPause = 4, kTitles = kNewTitle | kTitle;
// The lists take the three lowest bits and their settings the next three: kPause is 4 and its
// settings 32. One mask can so name any of the six, but a fourth list would need a wider shift.
constexpr unsigned SettingsOf(unsigned lists) { return lists << 3; }

bool NoConsole() { return !DeveloperCfg::IsXBoxOne() && !DeveloperCfg::IsPS4(); }

// The number is the place of the text that is shown, so on is 0 and off is 1.
MenuPoint::Choice OnOrOff(bool on) { return {{"menu.on", "menu.off"}, on ? 0 : 1}; }

// How far a held direction moves a slider in this frame; the menu holds the game's time, not this.
float Slide() { return MyInput::GetRawHorizontalAxisValue() * kSlideSpeed * Time::real_delta(); }

// These are left towards the settings, all others towards the first list.
bool BelongsToSettings(Sheet page) {
  return page == Sheet::CONTROLS || page == Sheet::CREDITS || page == Sheet::BRIGHTNESS ||
         page == Sheet::RESET_ALL_PROGRESS || page == Sheet::RESTART_MESSAGE;
}

// Up, up, down, down, left, right, left, right, back, choose: whoever knows that plays the mini
// games at once.
class UnlockSequence {
 public:
  // Asked once a frame, it moves at most one step ahead. A frame without a key of the sequence
  // keeps the stage.
  bool Done() {
    if (stage_ < std::ssize(kSteps)) {
      // A wrong key goes back to the start and isn't itself taken as a first step: after up, up, a
      // third up leaves stage 0, not 1.
      if (kSteps[stage_]()) ++stage_;
      else if (Any()) stage_ = 0;
    }
    if (stage_ < std::ssize(kSteps)) return false;
    // Starts over, so that the sequence can be entered again.
    stage_ = 0;
    return true;
  }

 private:
  // Only keys that occur in the sequence can break it; others go unnoticed.
  static bool Any() {
    return std::any_of(kSteps.begin(), kSteps.end(), [](bool (*step)()) { return step(); });
  }
  static constexpr std::array<bool (*)(), 10> kSteps{
      MyInput::DiferentialUpKeyDown,   MyInput::DiferentialUpKeyDown,
      MyInput::DiferentialDownKeyDown, MyInput::DiferentialDownKeyDown,
      MyInput::DiferentialLeftKeyDown, MyInput::DiferentialRightKeyDown,
      MyInput::DiferentialLeftKeyDown, MyInput::DiferentialRightKeyDown,
      MyInput::MenuBackKeyDown,        MyInput::MenuActionKeyDown};
  int stage_ = 0;
};

}  // namespace

// ---- the points

const std::vector<MenuPoint>& MenuPoint::All() {
  // The order of the rows is the order on the screen, as DefineList goes through them from top to
  // bottom. A row gives the point, its lists, its text and its action, then, if wanted, the choice
  // it shows and a test whether it is offered at all. The functions capture nothing and get the
  // menu handed in, so one table serves throughout.
  static const std::vector<MenuPoint> all{
      {Point::START, kNewTitle, "menu.startnewgame",
       [](GameFlow& menu) {
         ScreenManager::qualitiyFirstInitToLow = false;
         menu.StartFromPrologue();
       }},
      {Point::RESUME, kTitle | kPause, "menu.resume",
       [](GameFlow& menu) {
         // The same point stands in two lists: in a waiting game it only goes on, while from the
         // title the progress has to be read before the scene is loaded.
         if (menu.MenuIsGameMenu()) return menu.ContinueGame();
         ScreenManager::qualitiyFirstInitToLow = false;
         menu.LoadProgress();
         menu.LoadEmptyScene();
       }},
      {Point::RESTART, kPause, "menu.retry", [](GameFlow& menu) { menu.RestartMObile(); }},
      {Point::CHAPTER_SELECTION, kTitle, "menu.selectchapter",
       [](GameFlow& menu) { menu.SubMenuAsChapterSelection(); }},
      {Point::MINI_GAMES, kTitle, "menu.minigames",
       [](GameFlow& menu) {
         menu.checkToUnlockMiniGames();
         menu.ShowPage(Sheet::MINI_GAMES);
       }},
      {Point::SETTINGS, kTitles | kPause, "menu.settings",
       [](GameFlow& menu) {
         // Settings open at their first point. Coming back from one of their pages goes through
         // GoBackToSettings instead, which restores the last one.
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
      {Point::EXIT, kTitles, "menu.exitgame", [](GameFlow&) { Engine::Quit(); }, nullptr,
       NoConsole},

      {Point::CONTROLS, SettingsOf(kTitles | kPause), "menu.showcontrols", Show<Sheet::CONTROLS>},
      {Point::BRIGHTNESS, SettingsOf(kTitles | kPause), "menu.adjustbrightness",
       [](GameFlow& menu) {
         // The slider moves this copy only, so leaving the page without choosing doesn't go
         // through ConfirmGamma.
         Menu::tmpGamma = Menu::gamma;
         menu.ShowPage(Sheet::BRIGHTNESS);
       }},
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
         // With a single display there is nothing to switch to, so the point isn't offered.
         return NoConsole() && !DeveloperCfg::IsOSX() &&
                ScreenManager::GetInstance()->GetNumberOfDisplays() > 1;
       }},
      {Point::VOLUME_SETTINGS, SettingsOf(kTitles | kPause), "menu.volume",
       [](GameFlow&) {}},  // left and right change it while it is selected
      {Point::GRAPHICS_SETTINGS, SettingsOf(kTitles), "menu.resolution",
       [](GameFlow& menu) { menu.SwitchGraphicSettings(); },
       [] {
         // The setting is the place in this list: 0 shows low, 1 medium and 2 high. The order of
         // the texts has to follow it.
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

// The point must have a row in the table. Those in menuIndexes do, since DefineList takes them
// from there.
const MenuPoint& MenuPoint::Of(GameFlow::MenuPointIndex point) {
  return *std::ranges::find(All(), point, &MenuPoint::point);
}

// The selection is kept if the new list is long enough: place 3 stays in a list of five, but falls
// back to 0 in a list of three.
void GameFlow::DefineList(unsigned list) {
  menuIndexes.clear();
  for (const MenuPoint& one : MenuPoint::All())
    if ((one.lists & list) && (!one.offered || one.offered())) menuIndexes.push_back(one.point);
  if (selectionIndex >= std::ssize(menuIndexes)) selectionIndex = 0;
}

void GameFlow::DefineUsedMainMenuPoints() { DefineList(segmentsAchieved > 0 ? kTitle : kNewTitle); }
void GameFlow::DefineGameMenuPoints() { DefineList(kPause); }
void GameFlow::DefineSettings() {
  // A title with progress, for instance, asks for the settings of kTitle, which is 16, and so gets
  // the point that resets progress; the other two don't.
  DefineList(SettingsOf(MenuIsGameMenu() ? kPause : segmentsAchieved > 0 ? kTitle : kNewTitle));
}

void GameFlow::SwitchMenuActions() {
  PlayMenuSound("choose");
  StopMusic();
  StopSpecialMusic();
  // The action comes last and may refill menuIndexes, as the settings do. The row it runs from
  // lies in the fixed table and isn't touched by that.
  if (selectionIndex < std::ssize(menuIndexes))
    MenuPoint::Of(menuIndexes[selectionIndex]).act(*this);
}

// ---- from page to page

// What led here is not heard by the new page again.
void GameFlow::ShowPage(SubMenuType page) {
  subMenuType = page;
  skip_input_ = true;
}

void GameFlow::GoBackToMainMenu() {
  // Without it GoThroughSegmentIndexes does nothing, so no picture moves once the page is left.
  carousel_.reset();
  // This and the hint below depend on the page being left, so subMenuType must not change before
  // ShowPage at the end.
  if (subMenuType == Sheet::CHAPTER_SELECTION && menuSegmentCuts)
    menuSegmentCuts->EnableCuts(false);
  if (subMenuType == Sheet::HINT) HideHint();
  // Set before the list is made, because DefineList checks it against the new length.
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

void GameFlow::SubMenuAsChapterSelection() {
  // Begins at the current place, with no finger on the row.
  carousel_ = {place(), {}};
  ShowPage(Sheet::CHAPTER_SELECTION);
  ShowChosenSegment();
  // Without the pictures the page still opens, and keys can still choose.
  if (!menuSegmentCuts) return;
  menuSegmentCuts->StartSetup();
  menuSegmentCuts->EnableCuts(true);
}

void GameFlow::ShowHint() {
  ShowPage(Sheet::HINT);
  Ref<HintSystem> hints = HintSystem::Instance();
  hints->ShowWordsOfWisdom(false);  // they stand on the page
  // Only a hint that waits to be asked for is moved on; any other phase is left as it is.
  if (hints->HeroIsInHintArea() && hints->hintPhase == HintSystem::HintPhase::ASK_FOR_HINT)
    hints->SwitchHintPhases(false);
}

void GameFlow::HideHint() {
  Ref<HintSystem> hints = HintSystem::Instance();
  // Going back must work even where the hint system is gone.
  if (!hints) return;
  hints->HintPhaseAsAskForHint();
  hints->ShowWordsOfWisdom(true);
}

// ---- input

// Over a touch screen's play the HUD has a menu of its own, which answers to the same keys.
bool GameFlow::PlayerRequestedMenuActivation() const {
  // As long as the action key is held the menu stays away.
  if (DeveloperCfg::IsMobile() || MyInput::MenuActionKeyPressed()) return false;
  if (Stage::noMenu || menuIsLoading || (loadingObject && loadingObject->active())) return false;
  return MyInput::StartButtonDown() || MyInput::MenuActivationKeyDown();
}

void GameFlow::ReadInput() {
  // Static, since the sequence is spread over many frames and has to remember its stage between
  // calls.
  static UnlockSequence unlock;
  // Outside the main menu the sequence isn't even asked, so keys pressed in play neither advance
  // nor break it.
  if (MenuIsMainMenu() && unlock.Done()) {
    unlockMiniGames();
    SaveProgress();
  }
  // There the HUD's page chooses and goes back, and only the pictures are moved here.
  if (MenuIsGameMenu() && DeveloperCfg::IsMobile()) return GoThroughSegmentIndexes();
  // Noted before anything is read: if a point of the list opens a page in this frame, ReadPage
  // still isn't called for it.
  bool list = subMenuType == Sheet::NONE;
  // In the restart menu the activation key doesn't lead back into play, but the back key does.
  if (MenuIsGameMenu() && list &&
      (MyInput::MenuBackKeyDown() || (!restartmenu && MyInput::MenuActivationKeyDown())))
    return ContinueGame();
  // LoadTitle clears this and NotifyThatLoadingSceneIsDone sets it, so no point can be chosen
  // while the title is loading.
  if (!drawMenuPoints) return;
  if (MenuIsGameMenu() && list && MyInput::HintKeyDown() && HintSystem::Instance())
    return ShowHint();
  // From the settings a point may open a page that ReadPage then sees in the same frame. There
  // skip_input_ keeps the same key press from confirming it.
  if (list || subMenuType == Sheet::SETTINGS) GoThroughIndexes();
  if (subMenuType == Sheet::CHAPTER_SELECTION) GoThroughSegmentIndexes();
  if (!list) ReadPage();
}

void GameFlow::GoThroughIndexes() {
  // Both keys at once cancel out to 0.
  int step = MyInput::DiferentialDownKeyDown() - MyInput::DiferentialUpKeyDown();
  // The ends don't wrap: up at place 0 gives -1, which is held at 0, and no sound is played. The
  // list must have at least one point.
  int next = std::clamp<int>(selectionIndex + step, 0, std::ssize(menuIndexes) - 1);
  if (next != selectionIndex) {
    selectionIndex = next;
    PlayMenuSound("move");
  }
  (subMenuType == Sheet::SETTINGS ? last_setting_ : last_point_) = selectionIndex;
  if (menuIndexes[selectionIndex] == Point::VOLUME_SETTINGS && Slide() != 0)
    SetVolume(mVolume + Slide());
  // Comes after the place has been noted, because the action may set selectionIndex anew, and
  // last_point_ or last_setting_ would then hold the wrong one.
  if (MyInput::MenuActionKeyDown()) SwitchMenuActions();
}

void GameFlow::ReadPage() {
  if (skip_input_) return;  // this page has just been opened
  // The factor 2 makes the step a share of the whole range, which reaches mBrightnessRange to
  // either side of the middle.
  if (subMenuType == Sheet::BRIGHTNESS)
    tmpGamma =
        std::clamp(tmpGamma + 2 * mBrightnessRange * Slide(), mBrightnessMiddle - mBrightnessRange,
                   mBrightnessMiddle + mBrightnessRange);
  // There are two mini games, 0 and 1, and the keys stop at either end.
  if (subMenuType == Sheet::MINI_GAMES)
    mMiniGameSceneIndex = std::clamp(mMiniGameSceneIndex + MyInput::DiferentialRightKeyDown() -
                                         MyInput::DiferentialLeftKeyDown(),
                                     0, 1);
  if (MyInput::MenuBackKeyDown() || MyInput::MenuActivationKeyDown()) {
    // This holds for the low system message as well, since the flag is still set while that one is
    // shown.
    if (first_startup_) return;                                   // the brightness is wanted first
    if (DeveloperCfg::IsMobile()) return SDKBridge::LeaveGame();  // the carousel is its only page
    // The settings page isn't counted among its own pages, so from there the way leads to the
    // first list.
    if (!BelongsToSettings(subMenuType)) return GoBackToMainMenu();
    SaveGameWrapper::getInstance().SaveGameStorage();
    GoBackToSettings();
  } else if (MyInput::MenuActionKeyDown()) {
    Confirm();
  }
}

void GameFlow::Confirm() {
  switch (subMenuType) {
    case Sheet::CHAPTER_SELECTION: return TouchMiddleButtonClicked();
    case Sheet::MINI_GAMES:
      if (MiniGamesUnlocked()) loadMiniGame();
      return;
    case Sheet::BRIGHTNESS:
      // On the first start the brightness is followed by the low system message if the quality was
      // set to low, and only then by the menu. Later on, confirming simply returns to the
      // settings.
      ConfirmGamma();
      if (!first_startup_) return GoBackToSettings();
      if (ScreenManager::qualitiyFirstInitToLow) return ShowPage(Sheet::LOW_SYSTEM_MESSAGE);
      first_startup_ = false;
      return GoBackToMainMenu();
    case Sheet::LOW_SYSTEM_MESSAGE:
      // Both flags go together: from now on keys lead back, and the message won't follow the
      // brightness again.
      first_startup_ = ScreenManager::qualitiyFirstInitToLow = false;
      return GoBackToMainMenu();
    case Sheet::HINT:
      if (HintSystem::Instance()->HeroIsInHintArea())
        HintSystem::Instance()->SwitchHintPhases(false);
      return;
    case Sheet::RESET_ALL_PROGRESS: return ResetAllProgress();
    case Sheet::RESTART_MESSAGE: return GoBackToSettings();
    // The settings end here too; their key has been answered by GoThroughIndexes.
    default: return;
  }
}

// ---- choosing a segment: a finger draws the row of pictures, keys take a step at a time

void GameFlow::GoThroughSegmentIndexes() {
  if (!carousel_) return;
  // Worked on as copies and written back below, so the old choice is still there to compare with.
  auto [chosen, from] = *carousel_;
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  if (DeveloperCfg::IsMobile() && finger && menuSegmentCuts) {
    // A tap chooses only in the main menu; in a game the HUD's page does that.
    if (MenuIsMainMenu() && finger->OnTouchUpClick(0)) {
      // Measured from the middle: on a canvas 1000 wide, a tap at 600 is 100 aside and plays,
      // while one at 700 is 200 aside and takes the next picture.
      float aside = finger->GetTouchPosition(0, true).x - finger->canvas().rect().width / 2;
      if (std::abs(aside) < kPrint) return TouchMiddleButtonClicked();
      chosen = story::Browse(chosen, aside > 0 ? 1 : -1, segmentsAchieved);
    }
    bool begins = !from && finger->DoesTouchBegin(0, true);
    bool ends = from && finger->DoesTouchEnd(0);
    // Where the row stood when the finger came down. Steps are counted from here each frame and
    // not from the last picture, so they don't add up.
    if (begins) from = chosen;
    if (ends) from.reset();
    if (begins || ends) menuSegmentCuts->m_Offset = vec3(0);
    if (from) {
      // Drawn 0.6 to the right makes 2.4, so 2 whole steps: the choice goes two pictures back. The
      // remaining 0.4 becomes an offset of -1.6. The cast cuts towards zero, so drawing left gives
      // the same with the signs turned.
      float drawn = finger->GetXWide() * kStepsAcross;
      int steps = static_cast<int>(drawn);
      chosen = story::Browse(*from, -steps, segmentsAchieved);
      menuSegmentCuts->m_Offset.x = (static_cast<float>(steps) - drawn) * kStepsAcross;
    }
  }
  // The finger that draws the row leans on the stick as well, and that isn't meant as a step.
  int step = MyInput::DiferentialRightKeyDown() - MyInput::DiferentialLeftKeyDown();
  if (step != 0 && !from) chosen = story::Browse(chosen, step, segmentsAchieved);
  // Must be asked before the next line overwrites the old choice.
  bool moved = chosen != carousel_->chosen;
  carousel_ = {chosen, from};
  if (!moved) return;
  PlayMenuSound("move");
  ShowChosenSegment();
}

// The HUD's selector says where it is.
void GameFlow::ShowChosenSegment() const {
  Ref<MobileManager> hud = MobileManager::Instance();
  if (!hud) return;
  // Chapter 0 is the prologue and has a name in place of a number.
  int number = Chosen().chapter;
  std::string chapter = number == 0
                            ? LanguageManager::TRANS("menu.prologue")
                            : LanguageManager::TRANS("menu.chapter") + " " + std::to_string(number);
  hud->SetChapterText(chapter, number);
  // The first number shown is 1, even where NumberOf gives 0.
  hud->SetSegmentText(chapter, std::max(1, story::NumberOf(Chosen())));
}

void GameFlow::GoToRestartMenu(float fadeSpeed) {
  // The menu starts out invisible, and menuFadeSpeed is the pace for bringing it in. LoadTransit
  // clears restartmenu again.
  guiColor.a = 0;
  restartmenu = true;
  menuFadeSpeed = fadeSpeed;
}
