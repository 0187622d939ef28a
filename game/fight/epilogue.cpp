// What the clips of the epilogue make happen. They stand on the object by whose name the HUD's
// button for those who have seen enough finds them: "fenrir_showdown_cinematic_animation".
#include "engine/animation/animator.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/time/time.h"
#include "game/flow/game_flow.h"
#include "game/platform/vellix_achievement.h"

namespace {

constexpr float kFades = 2;  // seconds

class RuzizEvents : public Component {
 public:
  Ref<SpriteRenderer> mBlackOverlay;

  void Start() override {
    if (Ref<GameFlow> menu = GameFlow::Instance()) menu->unlockMiniGames();
  }

  void AllowAbort() { VellixAchievement::UnlockEpilog(); }
  void RestartDuringCredits() {
    if (!fading_) fading_ = Run(StartFadingBlack());
  }

 private:
  Routine StartFadingBlack() {
    for (float elapsed = 0; elapsed < kFades; elapsed += Time::delta()) {
      mBlackOverlay->color.a = elapsed / kFades;
      co_await EndOfFrame();
    }
    LoadMainMenu();
  }

  // The game begins anew.
  void LoadMainMenu() {
    Ref<GameFlow> menu = GameFlow::Instance();
    if (!menu) return;
    menu->ResetCurrentChapterAfterGameEnded();
    menu->TouchMiddleButtonClicked();
  }

  Running fading_;
  BOOST_DESCRIBE_CLASS(RuzizEvents, (Component), (mBlackOverlay, AllowAbort, RestartDuringCredits),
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
