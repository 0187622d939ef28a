#include "game/play/game_flow.h"

#include "engine/graphics/screen.h"
#include "engine/log.h"
#include "engine/resources/limits.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/renewed.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/foundation/screen_manager.h"
#include "game/foundation/wait.h"
#include "game/platform/achievement_engine.h"
#include "game/platform/game_stats_manager.h"
#include "game/platform/quotation_manager.h"
#include "game/play/stage.h"
#include "game/words/lexicon.h"

COMPONENTS(GameFlow);
// The darkest picture that somebody can choose still is one.
const Limits<GameFlow> limits{{"mBrightnessMiddle", 0.5, 4}, {"mBrightnessRange", 0.05, 0.45}};

Ref<GameFlow> GameFlow::Instance() {
  if (!instance)
    if (Ref<Object> object = FindTagged("menu")) instance = object->Get<GameFlow>();
  return instance;
}
bool GameFlow::KeepsProgress() { return Instance() && !Instance()->visits_; }

void GameFlow::Create() { startSegment = 0; }

void GameFlow::Start() {
  StartMusic(object());
  if (!BothLogosDrawnAtStart()) Run(DrawLogosFor());
  if (FindTagged("world")) menuType = GAME_MENU;
  SaveGameWrapper::OnStorageChanged.Add(this, &GameFlow::ResetMenu);
}

// The main menu's scene calls it. The player is in the prologue's first segment, or where he was.
void GameFlow::InitMenu() {
  lesson = isDemoMenu ? "ongine" : "catwalk";
  if (!mLexicon) mLexicon = std::make_shared<Lexicon>();
  Ref<ScreenManager> screen = ScreenManager::GetInstance();  // on the display that was chosen
  if (!DeveloperCfg::IsMobile()) screen->SetGraphicQualitySettings();
  Game_Stats_Manager::CreateDeathCounterPrefs();
  LoadProgress();
  checkForRemovedWords();
  if (shouldHaveAccessToAllSegments) {
    Log::Game("(Debug) setting access to all segments");
    segmentsAchieved = story::Count();
    unlockMiniGames();
    SaveProgress();
  }
  DefineUsedMainMenuPoints();
  mMenuIsInitialized = true;
}

void GameFlow::ResetMenu() {
  if (!mMenuIsInitialized && !resets_) return;  // it hasn't begun
  mMenuIsInitialized = false;
  resets_.Stop();
  resets_ = Run(InitMenuAgain());
}

Routine GameFlow::InitMenuAgain() {
  drawMenuPoints = false;
  ShowLoading(true);
  do co_await EndOfFrame();
  while (!SaveGameWrapper::getInstance().IsInitialized());
  AchievementWrapper::getInstance().ReInitialize();
  ForgetProgress();
  InitMenu();
  QuotationManager::SetFoundQuotations();
  ShowLoading(false);
  if (BothLogosDrawnAtStart()) LoadMainMenu();
}

// The main menu's scene is there again, and it is another menu that it would have made.
void GameFlow::ReturnToMainMenu() {
  menuType = MAIN_MENU;
  mMiniGame = gameStarted = false;
  if (visits_) {
    Renewed<StoryLife>::BeginAnew();
    ForgetProgress();
    Game_Stats_Manager::CreateDeathCounterPrefs();  // he hasn't got through where he was
    LoadProgress();
  }
  DefineUsedMainMenuPoints();
  ActivateMenu(true);  // the pictures of the segments are new ones
}

void GameFlow::Frame() {
  if (MenuIsGameMenu() && !menuIsLoading && !menuActive) Stage::covered.LetGo(*this);
  else Stage::covered.By(*this);
  Stage::Settle();
  if (!menuActive && gameStarted) StopMenuMusic();
  if (MenuIsGameMenu()) FadeMusic();
  if (!BothLogosDrawnAtStart()) return;
  if (!mMenuIsInitialized) return ShowLoading(true);
  if (menuActive) {
    if (!std::exchange(skip_input_, false)) ReadInput();
  } else if (PlayerRequestedMenuActivation()) {
    ActivateMenu(true);
    SaveGameWrapper::getInstance().SaveGameStorage();
  }
}

// On a touch screen the open menu is the carousel of the segments; its other pages are the HUD's.
void GameFlow::ActivateMenu(bool open) {
  last_setting_ = last_point_ = 0;
  GoBackToMainMenu();
  menuActive = open;
  Screen::LetSleep(open);  // who plays may have his hands on a pad, or read for long
  Run(myClasses::Wait::CallMethodAtEndFrame([open] { menuWasActive = open; }));
  if (!open || !DeveloperCfg::IsMobile() || !menuSegmentCuts) return;
  drawMenuPoints = true;
  SubMenuAsChapterSelection();
}

void GameFlow::Quit() { SaveGameWrapper::getInstance().SaveGameStorage(); }
