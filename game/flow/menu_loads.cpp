// Every change of scene. The menu survives them all, and so does whatever it runs.
#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "engine/resources/scenes.h"
#include "engine/resources/template.h"
#include "engine/sound/audio_listener.h"
#include "engine/time/time.h"
#include "game/camera/parallax.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/input/my_input.h"
#include "game/input/touch_joystick.h"
#include "game/machines/display.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/chapter_end.h"
#include "game/play/game_flow.h"
#include "game/play/hero.h"
#include "game/play/stage.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/ui/mobile_manager.h"
#include "game/ui/segment_carousel.h"

namespace {

constexpr float kPales = 0.35f;  // seconds
constexpr const char *kMainMenu = "title", *kTransit = "transit", *kMiniGames = "minigames";

// What a scene ends with is what the next one comes out of.
Color PageSeen() {
  // Only an enabled camera that clears counts, and the greatest depth wins: with clearing cameras
  // at depths 0 and 2 the colour comes from the one at 2. Of equal depths the first found stays,
  // as the comparison is strict.
  Ref<Camera> front;
  for (const Ref<Camera>& camera : FindAll<Camera>())
    if (camera->enabled() && camera->clears && (!front || camera->depth > front->depth))
      front = camera;
  // Without such a camera the colour stays what it was at the last change of scene.
  return front ? front->background : GameFlow::page;
}

// Nothing of the old scene moves or sounds any more, and one ear stays open.
void SilenceScene() {
  // Kept objects are passed over. The menu is one of them, so its own sources go on across the
  // change.
  for (const Ref<AudioSource>& source : FindAll<AudioSource>())
    if (!source->object().kept()) source->SetEnabled(false);
  for (const Ref<Animator>& animator : FindAll<Animator>())
    if (!animator->object().kept()) animator->SetEnabled(false);
  if (!World::hero) return;
  // A new listener is made only where the hero carries an enabled one, as that one falls silent
  // with him below. If the scene listens elsewhere, nothing is added.
  if (Ref<AudioListener> ear = World::hero->GetBelow<AudioListener>(); ear && ear->enabled())
    MakeObject("ear")->Add<AudioListener>();
  World::hero->SetActive(false);
}

// Then what the old scene held makes room before the next one is read.
bool MemoryIsShort() { return !DeveloperCfg::IsLinux() && !DeveloperCfg::IsIOS(); }

// The flag goes up before the first layer is taken away. Without a world, without a parallax on
// it, or on Linux and iOS, nothing is freed.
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

// ---- into play, without a title

void GameFlow::ComeAlong(int chapter) {
  bool in_story = Scenes::name() == story::SceneOf(chapter);
  if (!comesAlong || (!in_story && Scenes::name() != kMiniGames) || Instance()) return;
  // Taken before the menu is made and set up, so that neither step can change which segment is
  // begun.
  int begins = startSegment;
  GameFlow& menu = *Instantiate(Load<Template>("menu"))->Get<GameFlow>();
  menu.object().KeepAcrossScenes();
  // All logos count as shown before InitMenu runs.
  menu.logos_shown_ = static_cast<int>(menu.mLogos.size());
  menu.InitMenu();
  // A visit leaves the story's records alone: LoadTransit then resets no progression and
  // LoadSceneFromEmptyManager finishes no chapter.
  menu.visits_ = true;
  mMiniGame = Scenes::name() == kMiniGames;
  if (mMiniGame) startSegment = mMiniGameSceneIndex = begins;  // the story waits where he left it
  else menu.GoTo({chapter, begins});
  menu.menuType = GAME_MENU;
  menu.drawMenuPoints = gameStarted = true;
  menuActive = false;
  StartMusic(menu.object());
  if (!DeveloperCfg::IsMobile()) return;
  MenuSegmentCuts& carousel = MakeObject("carousel")->Add<MenuSegmentCuts>();
  carousel.allCuts = MakeObject("cuts");
  carousel.notAchievedCutSprite = Load<Sprite>("prints/empty");
}

// ---- out of play

void GameFlow::Leave(To where, story::Place place) {
  // Play is ended while its scene still stands. mMiniGame has to be set before LoadTransit, which
  // asks for it.
  EndPlay();
  mMiniGame = where == To::MiniGame;
  if (where == To::Segment) GoTo(place);
  EnableMusicAudioSources(false);
  object().KeepAcrossScenes();
  if (where == To::Title) LoadTitle();
  else LoadTransit();
}

void GameFlow::EndPlay() {
  if (Hero* hero = World::myHeroController.get()) hero->CancelScramble();
  if (WordScrambler::mInstanceMe) WordScrambler::mInstanceMe->CancelScramble();  // it still writes
  if (Display::open) Display::open->Close();
  if (Ref<MobileManager> hud = MobileManager::Instance()) hud->CloseSheets();
  if (MyInput::m_TouchJoyStick) MyInput::m_TouchJoyStick->SetActionButtonFalse();
  StopSpecialMusic();
  // FadeMusic hushes the special music for as long as this is set, so it must not outlast the
  // scene.
  Hero::heroDied = false;
  Stage::EndScenes();
}

void GameFlow::LoadTransit() {
  if (audioSources[kMenuMusic]) audioSources[kMenuMusic]->Stop();
  restartmenu = false;
  // Until NotifyThatLoadingSceneIsDone clears this, the menu can't be called up and going back
  // makes no sound.
  menuIsLoading = true;  // nobody has gone back
  ActivateMenu(false);
  // Only the very first segment of the story starts the records afresh: chapter 0 with segment 1
  // keeps them, and so do mini games and visits.
  if (startSegment == 0 && chapterNumber == 0 && !mMiniGame && !visits_) {
    SaveGameWrapper::getInstance().SetInt("sequentiellProgression", 0);
    VellixAchievement::ResetProgress();
  }
  LoadScene(kTransit);
}

void GameFlow::LoadTitle() {
  drawMenuPoints = false;
  PlayMenuAudio();
  gameStarted = false;
  StopMusic();
  SilenceScene();
  ActivateMenu(true);
  DefineUsedMainMenuPoints();
  ResetSelection();
  Run(WaitAndLoadScene(kMainMenu));
}

void GameFlow::RestartScene() {
  Leave(mMiniGame ? To::MiniGame : To::Segment, story::WhereToReturn(place()));
}

void GameFlow::TouchMiddleButtonClicked() {
  PlayMenuSound("choose");
  Leave(To::Segment, Chosen());
}

// ---- through the empty scene

void GameFlow::LoadSceneFromEmptyManager() {
  if (MemoryIsShort()) Resources::UnloadUnused();
  if (!mMiniGame && !visits_) FinishChapterBefore(chapterNumber);
  LoadScene(mMiniGame ? kMiniGames : story::SceneOf(chapterNumber));
  gameStarted = true;
}

void GameFlow::LoadScene(const std::string& name) {
  // The cameras are asked first, since SilenceScene switches off the hero with everything below
  // him.
  page = PageSeen();
  SilenceScene();
  FreeBackground();
  Run(WaitAndLoadScene(name));
}

// The name is taken by value because the routine goes on after its caller has returned, when a
// reference might point at nothing.
Routine GameFlow::WaitAndLoadScene(std::string name) {
  bool home = name == kMainMenu;
  VellixAchievement::ResetHeroDiedInFireRun();
  SaveProgress();
  co_await EndOfFrame();
  // Only the way from the main menu into play pales first. It runs on real time, and a frame of
  // 0.07 s adds 0.2, so five such frames fill it.
  while (name == kTransit && MenuIsMainMenu() && paled_ < 1) {
    paled_ = std::min(paled_ + Time::real_delta() / kPales, 1.0f);
    co_await EndOfFrame();
  }
  ShowLoading(true);
  // Only the way to the title waits here for the load to end, because what is unused can be told
  // only after that.
  SceneLoad load = Scenes::LoadLater(name);
  while (home && !load.done()) co_await EndOfFrame();
  if (home) Resources::UnloadUnused();
  co_await EndOfFrame();
  ScramblerTutorialDone(ScrambleTutSegmentPassed());
}

void GameFlow::NotifyThatLoadingSceneIsDone() {
  drawMenuPoints = true;
  // Back to zero, or the next departure from the title would skip its paling.
  paled_ = 0;
  menuIsLoading = false;
  EnableMusicAudioSources(true);
  ShowLoading(false);
}
