// Every change of scene. The menu survives them all, and so does whatever it runs.
#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "engine/resources/scenes.h"
#include "engine/sound/audio_listener.h"
#include "engine/time/time.h"
#include "game/camera/parallax.h"
#include "game/flow/chapter_end.h"
#include "game/flow/game_flow.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/foundation/switches.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/hero.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/ui/mobile_manager.h"

namespace {

constexpr float kPales = 0.35f;  // seconds
constexpr const char *kMainMenu = "title", *kTransit = "transit", *kMiniGames = "minigames";

// What a scene ends with is what the next one comes out of.
Color PageSeen() {
  Ref<Camera> front;
  for (const Ref<Camera>& camera : FindAll<Camera>())
    if (camera->enabled() && camera->clears && (!front || camera->depth > front->depth))
      front = camera;
  return front ? front->background : GameFlow::page;
}

// Nothing of the old scene moves or sounds any more, and one ear stays open.
void SilenceScene() {
  for (const Ref<AudioSource>& source : FindAll<AudioSource>())
    if (!source->object().kept()) source->SetEnabled(false);
  for (const Ref<Animator>& animator : FindAll<Animator>())
    if (!animator->object().kept()) animator->SetEnabled(false);
  if (!World::hero) return;
  if (Ref<AudioListener> ear = World::hero->GetBelow<AudioListener>(); ear && ear->enabled())
    MakeObject("ear")->Add<AudioListener>();
  World::hero->SetActive(false);
}

// Then what the old scene held makes room before the next one is read.
bool MemoryIsShort() { return !DeveloperCfg::IsLinux() && !DeveloperCfg::IsIOS(); }

void FreeBackground() {
  Ref<World> world = World::Instance();
  Ref<BackgroundParallax> background = world ? world->object().Get<BackgroundParallax>() : nullptr;
  if (!background || !MemoryIsShort()) return;
  background->isUnloading = true;
  Destroy(world->object().Child("Parallax"));
  background->UnloadBackgrounds();
  background->UnloadForegrounds();
}

}  // namespace

void GameFlow::ShowLoading(bool show) {
  if (loadingObject) loadingObject->SetActive(show);
}

void GameFlow::LoadEmptyScene() {
  if (MyInput::m_TouchJoyStick) MyInput::m_TouchJoyStick->SetActionButtonFalse();
  browsing_ = false;
  EnableMusicAudioSources(false);
  if (audioSources[kMenuMusic]) audioSources[kMenuMusic]->Stop();
  menuNotAllowed = true;
  restartmenu = false;
  ActivateMenu(false);
  ShowLoading(true);
  menuIsLoading = true;
  object().KeepAcrossScenes();
  if (startSegment == 0 && chapterNumber == 0 && !mMiniGame) {
    SaveGameWrapper::getInstance().SetInt("sequentiellProgression", 0);
    VellixAchievement::ResetProgress();
  }
  LoadScene(kTransit);
}

void GameFlow::LoadSceneFromEmptyManager() {
  if (MemoryIsShort()) Resources::UnloadUnused();
  if (!mMiniGame) FinishChapterBefore(chapterNumber);
  LoadScene(mMiniGame ? kMiniGames : story::SceneOf(chapterNumber));
  gameStarted = true;
}

void GameFlow::LoadScene(const std::string& name) {
  page = PageSeen();
  SilenceScene();
  FreeBackground();
  Run(WaitAndLoadScene(name));
}

Routine GameFlow::WaitAndLoadScene(std::string name) {
  bool home = name == kMainMenu;
  VellixAchievement::ResetHeroDiedInFireRun();
  SaveProgress();
  co_await EndOfFrame();
  while (name == kTransit && MenuIsMainMenu() && paled_ < 1) {
    paled_ = std::min(paled_ + Time::real_delta() / kPales, 1.0f);
    co_await EndOfFrame();
  }
  if (home) mMiniGame = false;
  SceneLoad load = Scenes::LoadLater(name);
  while (home && !load.done()) co_await EndOfFrame();
  if (home) Resources::UnloadUnused();
  co_await EndOfFrame();
  ScramblerTutorialDone(ScrambleTutSegmentPassed());
}

void GameFlow::NotifyThatLoadingSceneIsDone() {
  drawMenuPoints = true;
  paled_ = 0;
  loadingMainMenu = menuNotAllowed = menuIsLoading = false;
  EnableMusicAudioSources(true);
  ShowLoading(false);
  ShowHud(MenuIsGameMenu());
}

// It outlives the scenes, and the last one may have hidden its buttons.
void GameFlow::ShowHud(bool show) {
  Ref<MobileManager> hud = MobileManager::Instance();
  if (!hud) return;
  Switch(hud->menuButton, show);
  if (!World::playingIntro) MobileManager::SetPlayButtonsActiveFromCinematic(show, 0);
}

void GameFlow::LoadMainMenu() {
  ShowHud(false);
  EnableMusicAudioSources(false);
  ShowLoading(true);
  drawMenuPoints = false;
  PlayMenuAudio();
  menuNotAllowed = true;
  object().KeepAcrossScenes();
  gameStarted = false;
  StopMusic();
  SilenceScene();
  loadingMainMenu = true;
  ActivateMenu(true);
  DefineUsedMainMenuPoints();
  ResetSelection();
  Run(WaitAndLoadScene(kMainMenu));
}

// ---- ways into play

void GameFlow::RestartScene() {
  WordScrambler::ResetScramblerTutorial();
  GoTo(story::WhereToReturn(place()));
  LoadEmptyScene();
}

void GameFlow::RestartMObile() {
  Hero::heroDied = false;
  RestartScene();
}

void GameFlow::TouchMiddleButtonClicked() {
  Hero::heroDied = false;
  startSegment = segmentNumber;
  mMiniGame = false;  // he may have chosen it there
  PlayMenuSound("choose");
  LoadEmptyScene();
}

void GameFlow::StartFromPrologue() {
  GoTo({});
  LoadEmptyScene();
}

void GameFlow::loadMiniGame() {
  mMiniGame = true;
  ScramblerTutorialDone(true);
  LoadEmptyScene();
}
