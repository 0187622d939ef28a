#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/flow/menu.h"
#include "game/input/my_input.h"
#include "game/sound/audio.h"

namespace {

constexpr int kLeapMusic = 4;  // a clip of the base music
constexpr float kCrossFadeSeconds = 0.5f;

// Leaves the player one thing to do while a figure plays its scene: the leap of faith. A press that
// comes too early counts as soon as it may.
class CinematicInputs : public Component {
 public:
  bool enableInputs = false, enableJump = false;  // the figure's clips set them
  Ref<Animator> myAnimator;

  void Frame() override {
    if (!enableInputs) return;
    jumpKeyPressed |= MyInput::JumpKeyDown();
    if (!jumpKeyPressed || !enableJump) return;
    enableInputs = false;
    PlayLeapMusic();
    if (myAnimator) myAnimator->SetTrigger("jump");
    CinematicOverlayCamera::Show();
  }

 private:
  static void PlayLeapMusic() {
    Ref<Object> music = FindTagged("base_music");
    if (Ref<Audio> audio = music ? music->Get<Audio>() : nullptr)
      audio->CrossFadeMusicClips(kLeapMusic, kCrossFadeSeconds);
    Menu::PlayMusicDeaf();
  }

  bool jumpKeyPressed = false;

  BOOST_DESCRIBE_CLASS(CinematicInputs, (Component), (enableInputs, enableJump, myAnimator), (), ())
};

COMPONENTS(CinematicInputs);

}  // namespace
