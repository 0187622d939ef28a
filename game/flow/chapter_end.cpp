/*
 * Takes the player from a finished chapter into the next, called from code or from events in
 * animation clips. The longer way grants the achievement, saves the next chapter, shows the
 * results, waits, and then takes the short way, which sets the place and loads. Without a menu the
 * chapter's scene is loaded directly, and the step that saves is left out.
 */
#include "game/play/chapter_end.h"

#include "engine/resources/scenes.h"
#include "game/camera/main_camera.h"
#include "game/camera/overlay.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/game_flow.h"
#include "game/play/hud.h"
#include "game/ui/result_panel.h"

// Takes the finished chapter's scene number, so 2 unlocks the achievement of chapter 1; numbers
// other than these three do nothing.
void FinishChapterBefore(int chapter) {
  if (chapter == 1) VellixAchievement::UnlockProloge();
  if (chapter == 2) VellixAchievement::UnlockChapter1();
  if (chapter == 3) VellixAchievement::UnlockChapter2();
}

void LoadChapter(int scene) {
  // Scene 3 becomes chapter 2, segment 0. This is set before the load, which goes where these
  // fields say.
  Menu::chapterNumber = scene - 1;
  Menu::startSegment = Menu::segmentNumber = 0;
  if (Ref<GameFlow> menu = GameFlow::Instance()) menu->LoadEmptyScene();
  else Scenes::Load(story::SceneOf(scene - 1));  // whoever began with a chapter goes on, too
}

Routine LoadChapterAfterResults(int scene, float wait) {
  FinishChapterBefore(scene - 1);
  if (Ref<GameFlow> menu = GameFlow::Instance()) menu->SaveNextChapter(scene - 1);
  Ref<Hud> hud = Hud::Instance;
  if (auto results = hud ? hud->object().Get<ChapterResultPanel>() : nullptr)
    results->ShowResultPanel(true);
  co_await Seconds(wait);
  LoadChapter(scene);
}

namespace {

constexpr float kWait = 0.5f;  // seconds after the results

// For clips with which a chapter ends.
class FenrirAnimationEvents : public Component {
 public:
  // The number is a scene's, so 2 leads to chapter 1, at once and without results or achievement.
  void LoadChapter_ChapternNumber(int chapterNumber) { LoadChapter(chapterNumber); }
  void LoadChapter3AfterResultPanel() { Run(LoadChapterAfterResults(3, kWait)); }
  void LoadChapter4() { Run(LoadChapterAfterResults(4, kWait)); }
  void GoToMenu(float fadeSpeed) { GameFlow::GoToRestartMenu(fadeSpeed); }
  void GoToMainMenu() {
    if (Ref<GameFlow> menu = GameFlow::Instance()) menu->LoadMainMenu();
  }
  void DisableFearEffect() {
    if (!MainCamera::FearEffectActive()) return;
    if (Ref<MainCamera> eye = MainCamera::Instance()) eye->ResetStingEffect();
    else if (Ref<Overlay> paper = Overlay::Instance()) paper->EndPoisonColorEffect();
  }

 private:
  BOOST_DESCRIBE_CLASS(FenrirAnimationEvents, (Component),
                       (LoadChapter_ChapternNumber, LoadChapter3AfterResultPanel, LoadChapter4,
                        GoToMenu, GoToMainMenu, DisableFearEffect),
                       (), ())
};
COMPONENTS(FenrirAnimationEvents);

}  // namespace
