// What keys, pads and fingers do in the menu: they go through its lists, leaf through its pages,
// and draw the row of segments.
#include "engine/engine.h"
#include "engine/time/time.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/language_manager.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/foundation/screen_manager.h"
#include "game/hints/hint_system.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/platform/sdk_bridge.h"
#include "game/play/game_flow.h"
#include "game/play/stage.h"
#include "game/ui/mobile_manager.h"
#include "game/ui/segment_carousel.h"

namespace {

using Point = GameFlow::MenuPointIndex;
using Sheet = GameFlow::SubMenuType;

constexpr float kPrint = 160;        // units of the canvas: half the print that a tap plays
constexpr float kStepsAcross = 4;    // of the carousel, for a finger drawn over half the canvas
constexpr float kSlideSpeed = 0.2f;  // of sliders, as a share of their length a second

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
  bool Done() {
    if (stage_ < std::ssize(kSteps)) {
      if (kSteps[stage_]()) ++stage_;
      else if (Any()) stage_ = 0;
    }
    if (stage_ < std::ssize(kSteps)) return false;
    stage_ = 0;
    return true;
  }

 private:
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

// Over a touch screen's play the HUD has a menu of its own, which answers to the same keys.
bool GameFlow::PlayerRequestedMenuActivation() const {
  if (DeveloperCfg::IsMobile() || MyInput::MenuActionKeyPressed()) return false;
  if (Stage::noMenu || menuIsLoading || (loadingObject && loadingObject->active())) return false;
  return MyInput::StartButtonDown() || MyInput::MenuActivationKeyDown();
}

void GameFlow::ReadInput() {
  static UnlockSequence unlock;
  if (MenuIsMainMenu() && unlock.Done()) {
    unlockMiniGames();
    SaveProgress();
  }
  // There the HUD's page chooses and goes back, and only the pictures are moved here.
  if (MenuIsGameMenu() && DeveloperCfg::IsMobile()) return GoThroughSegmentIndexes();
  bool list = subMenuType == Sheet::NONE;
  if (MenuIsGameMenu() && list &&
      (MyInput::MenuBackKeyDown() || (!restartmenu && MyInput::MenuActivationKeyDown())))
    return ContinueGame();
  if (!drawMenuPoints) return;
  if (MenuIsGameMenu() && list && MyInput::HintKeyDown() && HintSystem::Instance())
    return ShowHint();
  if (list || subMenuType == Sheet::SETTINGS) GoThroughIndexes();
  if (subMenuType == Sheet::CHAPTER_SELECTION) GoThroughSegmentIndexes();
  if (!list) ReadPage();
}

void GameFlow::Select(int point) {
  if (std::exchange(selectionIndex, point) != point) PlayMenuSound("move");
}

void GameFlow::GoThroughIndexes() {
  int step = MyInput::DiferentialDownKeyDown() - MyInput::DiferentialUpKeyDown();
  Select(std::clamp<int>(selectionIndex + step, 0, std::ssize(menuIndexes) - 1));
  (subMenuType == Sheet::SETTINGS ? last_setting_ : last_point_) = selectionIndex;
  if (menuIndexes[selectionIndex] == Point::VOLUME_SETTINGS && Slide() != 0)
    SetVolume(mVolume + Slide());
  if (MyInput::MenuActionKeyDown()) SwitchMenuActions();
}

void GameFlow::ReadPage() {
  if (skip_input_) return;  // this page has just been opened
  if (subMenuType == Sheet::BRIGHTNESS)
    tmpGamma =
        std::clamp(tmpGamma + 2 * mBrightnessRange * Slide(), mBrightnessMiddle - mBrightnessRange,
                   mBrightnessMiddle + mBrightnessRange);
  if (subMenuType == Sheet::MINI_GAMES)
    mMiniGameSceneIndex = std::clamp(mMiniGameSceneIndex + MyInput::DiferentialRightKeyDown() -
                                         MyInput::DiferentialLeftKeyDown(),
                                     0, 1);
  if (MyInput::MenuBackKeyDown() || MyInput::MenuActivationKeyDown()) {
    if (first_startup_) return;                                   // the brightness is wanted first
    if (DeveloperCfg::IsMobile()) return SDKBridge::LeaveGame();  // the carousel is its only page
    if (!BelongsToSettings(subMenuType)) return GoBackToMainMenu();
    SaveGameWrapper::getInstance().SaveGameStorage();
    GoBackToSettings();
  } else if (MyInput::MenuActionKeyDown() ||
             (subMenuType == Sheet::HINT && MyInput::HintKeyDown())) {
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
      ConfirmGamma();
      if (!first_startup_) return GoBackToSettings();
      if (ScreenManager::qualitiyFirstInitToLow) return ShowPage(Sheet::LOW_SYSTEM_MESSAGE);
      first_startup_ = false;
      return GoBackToMainMenu();
    case Sheet::LOW_SYSTEM_MESSAGE:
      first_startup_ = ScreenManager::qualitiyFirstInitToLow = false;
      return GoBackToMainMenu();
    case Sheet::HINT:
      if (HintSystem::Instance()->HeroIsInHintArea())
        HintSystem::Instance()->SwitchHintPhases(false);
      return;
    case Sheet::RESET_ALL_PROGRESS: return ResetAllProgress();
    case Sheet::RESTART_MESSAGE: return GoBackToSettings();
    case Sheet::EXIT: return Engine::Quit();
    default: return;
  }
}

// ---- choosing a segment: a finger draws the row of pictures, keys take a step at a time

void GameFlow::GoThroughSegmentIndexes() {
  if (!carousel_) return;
  auto [chosen, from] = *carousel_;
  Ref<TouchJoystick> finger = MyInput::m_TouchJoyStick;
  if (DeveloperCfg::IsMobile() && finger && menuSegmentCuts) {
    if (MenuIsMainMenu() && finger->OnTouchUpClick(0)) {
      float aside = finger->GetTouchPosition(0).x - finger->canvas().rect().width / 2;
      if (std::abs(aside) < kPrint) return TouchMiddleButtonClicked();
      chosen = story::Browse(chosen, aside > 0 ? 1 : -1, segmentsAchieved);
    }
    bool begins = !from && finger->DoesTouchBegin(0, true);
    bool ends = from && finger->DoesTouchEnd(0);
    if (begins) from = chosen;
    if (ends) from.reset();
    if (begins || ends) menuSegmentCuts->m_Offset = vec3(0);
    if (from) {
      float drawn = finger->GetXWide() * kStepsAcross;
      int steps = static_cast<int>(drawn);
      chosen = story::Browse(*from, -steps, segmentsAchieved);
      menuSegmentCuts->m_Offset.x = (static_cast<float>(steps) - drawn) * kStepsAcross;
    }
  }
  // The finger that draws the row leans on the stick as well, and that isn't meant as a step.
  int step = MyInput::DiferentialRightKeyDown() - MyInput::DiferentialLeftKeyDown();
  if (step != 0 && !from) chosen = story::Browse(chosen, step, segmentsAchieved);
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
  int number = Chosen().chapter;
  std::string chapter = number == 0
                            ? LanguageManager::TRANS("menu.prologue")
                            : LanguageManager::TRANS("menu.chapter") + " " + std::to_string(number);
  hud->SetChapterText(chapter, number);
  hud->SetSegmentText(std::max(1, story::NumberOf(Chosen())));
}
