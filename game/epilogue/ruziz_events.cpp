// The hero on his way home (Ruziz): what the clip of the epilogue makes happen, and how it ends.
#include "engine/animation/animator.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/screen.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/resources/proof.h"
#include "engine/resources/scenes.h"
#include "engine/sound/audio_source.h"
#include "engine/time/time.h"
#include "game/platform/vellix_achievement.h"
#include "game/play/game_flow.h"
#include "game/play/stage.h"

namespace {

constexpr float kFades = 2;  // seconds

class RuzizEvents : public Component {
 public:
  Ref<SpriteRenderer> mBlackOverlay;

  void Start() override {
    Stage::noMenu.By(*this);  // nobody plays here
    Stage::bars.By(*this);
    Ref<GameFlow> menu = GameFlow::Instance();
    if (!menu) return;
    menu->unlockMiniGames();
    menu->NotifyThatLoadingSceneIsDone();
  }

  void DisableScreenDimming() { Screen::LetSleep(false); }  // nobody touches anything for long
  void AllowAbort() { VellixAchievement::UnlockEpilog(); }
  void RestartDuringCredits() {
    if (!fading_) fading_ = Run(StartFadingBlack());
  }
  // The game begins anew.
  void LoadMainMenu() {
    if (std::exchange(left_, true)) return;
    if (Ref<Camera> eye = Camera::Main()) eye->background = {0, 0, 0};  // it comes out of that
    Ref<GameFlow> menu = GameFlow::Instance();
    if (!menu) {  // this scene was opened directly
      Scenes::Load("prologue");
      return;
    }
    menu->ResetCurrentChapterAfterGameEnded();
    menu->TouchMiddleButtonClicked();
  }

  void Check(Proof& proof) override {
    proof.Expect(bool(mBlackOverlay), "mBlackOverlay", "what covers the picture in the end");
  }

 private:
  Routine StartFadingBlack() {
    for (float elapsed = 0; elapsed < kFades; elapsed += Time::delta()) {
      mBlackOverlay->color.a = elapsed / kFades;
      for (const Ref<AudioSource>& source : FindAll<AudioSource>())
        if (!source->object().kept())  // nobody would turn the others up again
          source->volume = std::min(source->volume, 1 - elapsed / kFades);
      co_await EndOfFrame();
    }
    LoadMainMenu();
  }

  Running fading_;
  bool left_ = false;

  BOOST_DESCRIBE_CLASS(RuzizEvents, (Component),
                       (mBlackOverlay, DisableScreenDimming, AllowAbort, RestartDuringCredits,
                        LoadMainMenu),
                       (), ())
};

// Lets him, who walks home by himself, stand still or go on.
class Ruziz_Movement_Trigger : public Component {
 public:
  void toggleWalkIdle() {
    if (Ref<Object> he = FindNamed("ruziz_cinematic_animation"))
      he->Get<Animator>()->SetTrigger("toggleWalk");
  }

 private:
  BOOST_DESCRIBE_CLASS(Ruziz_Movement_Trigger, (Component), (toggleWalkIdle), (), ())
};

COMPONENTS(RuzizEvents, Ruziz_Movement_Trigger);

}  // namespace
