// A double plays on in his place: he glides to it, and is gone.
#include "engine/sound/audio_listener.h"
#include "engine/time/time.h"
#include "game/cinematics/cinematic_inputs.h"
#include "game/cinematics/hero_cinematics.h"
#include "game/hero/hero_controller.h"
#include "game/words/letter_behaviour.h"

namespace {

// Only prepares the change. The glide goes on in Frame, and its end brings in the double and
// starts the scene's animation; without a cinematicHero no glide begins, and so neither follows
// from here.
void GiveHisPart(HeroCinematicReactions& scene) {
  scene.MakeKinematic();
  scene.GotoCinematicIdle();
  scene.StartLerpToCinematicHero();
  scene.ChangeCameraFollowGizmo();
  if (!scene.leapOfFaithCinematic) scene.EnableCinematicBlacks();
}

// Does in one call what otherwise waits for the end of the glide, so he isn't moved to the double
// first.
void GiveHisPartAtOnce(HeroCinematicReactions& scene) {
  scene.MakeKinematic();
  scene.ChangeCameraFollowGizmo();
  scene.CinematicHeroActive(true);
  if (Ref<HeroController> hero = scene.Hero()) scene.Run(hero->DisableHero());
  scene.ActivateCinematicAnimation();
}

const Register<HeroReaction> reactions{{"SwitchToCinematic", {GiveHisPart}},
                                       {"AfterFearBuildUp", {GiveHisPartAtOnce}}};

}  // namespace

void HeroCinematicReactions::Frame() {
  CinematicView::Frame();
  if (lerpToCinematicHero) GlideToCinematicHero();
}

void HeroCinematicReactions::StartLerpToCinematicHero() {
  if (!Hero() || !cinematicHero) return;
  lerpToCinematicHero = true;
  lerpStartPosition = Hero()->transform().position();
}

void HeroCinematicReactions::GlideToCinematicHero() {
  Ref<HeroController> hero = Hero();
  // While he is in the air and lerpInAir is false the glide pauses: its share stays as it is and
  // goes on once he stands.
  if (!hero || !cinematicHero || (!hero->heroIsgrounded && !lerpInAir)) return;
  // A lerpSpeed of 2 at 0.02 seconds a frame adds 0.04, so he arrives after about half a second.
  // The clamp keeps a long frame from carrying him past the double, and at 0 he would never
  // arrive.
  lerpIndex = Clamp01(lerpIndex + Time::delta() * lerpSpeed);
  hero->transform().SetPosition(Lerp(lerpStartPosition, cinematicHero->position(), lerpIndex));
  if (lerpIndex < 1) return;
  lerpToCinematicHero = false;
  CinematicHeroActive(true);
  Run(hero->DisableHero());
  if (leapOfFaithCinematic) CallIn(0, &HeroCinematicReactions::DisableLofH);
  ActivateCinematicAnimation();
}

void HeroCinematicReactions::CinematicHeroActive(bool condition) {
  if (!cinematicHero) return;
  cinematicHero->object().SetActive(condition);
  if (Ref<AudioListener> ears = cinematicHero->object().Get<AudioListener>())
    ears->SetEnabled(condition);
}

// The leap opens its inputs in two steps: the jump here, the rest in DisableLofH once the double
// has taken over.
void HeroCinematicReactions::CameraArrived() {
  Ref<CinematicInputs> inputs = leapOfFaithCinematic ? object().Get<CinematicInputs>() : nullptr;
  if (inputs) inputs->enableJump = true;
}

// The leap of faith ends on a letter. The scene has one of its own to carry the double.
void HeroCinematicReactions::DisableLofH() {
  Ref<Object> lofH = FindTagged("lof_h");
  if (Ref<LetterBehaviour> letter = lofH ? lofH->Get<LetterBehaviour>() : nullptr) {
    letter->EnableAnimator(false);
    if (letter->letterSprite) letter->letterSprite->SetActive(false);
    letter->SetEnabled(false);
  }
  // Outside of the letter's branch, so the inputs open even where no such letter is found.
  if (Ref<CinematicInputs> inputs = object().Get<CinematicInputs>()) inputs->enableInputs = true;
}
