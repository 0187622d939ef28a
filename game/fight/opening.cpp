// The word that begins the last fight: the hero stands still until it has been shown.
#include "engine/animation/animator.h"
#include "game/fight/fenrir_fight.h"
#include "game/hero/hero_controller.h"
#include "game/machines/use_machine.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/words/letter_behaviour.h"
#include "game/world/assets.h"

namespace {

constexpr float kBeginsAfter = 3;  // seconds
constexpr float kMusicGoes = 10;   // volume a second

void Begin(Assets& engine, bool on, const std::string&) {
  Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
  if (!on || !fight || engine.IsOn()) return;
  engine.SetFlag("activate", true);
  // The word is in nobody's way any more.
  if (Ref<Object> segment = engine.object().parent())
    for (const Ref<LetterBehaviour>& letter : segment->GetAllBelow<LetterBehaviour>())
      letter->IgnoreHero();
  if (World::GetMemorizedPhase() >= 0) return;  // he has come back into the middle of it
  fight->fenrirAnimator->SetTrigger("hearItsName");
  fight->useMachine->FirstBossFightActivation();
  fight->ActivateStartCinematicInSeconds(kBeginsAfter);
  if (Ref<HeroController> hero = HeroController::Instance()) {
    hero->ClearLetter();
    hero->BlockHorizontalMovement(true, true, true);
    hero->CeroOutHorizontalMovement(true);
  }
  if (Ref<Audio> audio = engine.object().Get<Audio>()) {
    audio->MusicVolumeDown(kMusicGoes);
    audio->Sound("begin");
  }
}

const Register<ThingKind> kind{{"Boss_Fight", {.act = Begin}}};

}  // namespace
