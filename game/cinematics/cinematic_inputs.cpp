/*
 * Collects a jump press while inputs are open and holds it until the jump is enabled, then starts
 * the leap with its music, animation and black bars.
 */
#include "game/cinematics/cinematic_inputs.h"

#include "engine/object/object.h"
#include "game/cinematics/cinematic_overlay_camera.h"
#include "game/input/my_input.h"
#include "game/play/menu.h"
#include "game/sound/audio.h"

COMPONENTS(CinematicInputs);

namespace {
constexpr float kCrossFadeSeconds = 0.5f;
}  // namespace

void CinematicInputs::Frame() {
  if (!enableInputs) return;
  jumpKeyPressed |= MyInput::JumpKeyDown();
  if (!jumpKeyPressed || !enableJump) return;
  // jumpKeyPressed stays set, so closing the inputs keeps the next frame from starting the leap
  // again.
  enableInputs = false;
  PlayLeapMusic();
  if (myAnimator) myAnimator->SetTrigger("jump");
  CinematicOverlayCamera::Show();
}

void CinematicInputs::PlayLeapMusic() {
  if (Ref<Audio> audio = Audio::OfChapter())
    audio->CrossFadeMusicClips(audio->Find("leap"), kCrossFadeSeconds);
  Menu::PlayMusicDeaf();
}
