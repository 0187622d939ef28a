// The word that begins the last fight: the hero stands still until it has been shown.
#include "game/foundation/object_tree.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"
#include "game/sound/audio.h"
#include "game/world/assets.h"

namespace {

constexpr float kBeginsAfter = 3;  // seconds
constexpr float kMusicGoes = 10;   // volume a second

void Begin(Assets& fight, bool on, const std::string&) {
  if (!on || World::GetMemorizedPhase() >= 0) return;
  myClasses::TellFirstInScene("FirstBossFightActivation");
  myClasses::TellFirstInScene("ActivateStartCinematicInSeconds", kBeginsAfter);
  if (Ref<HeroController> hero = HeroController::Instance()) {
    hero->BlockHorizontalMovement(true, true, true);
    hero->CeroOutHorizontalMovement(true);
  }
  if (Ref<Audio> audio = fight.object().Get<Audio>()) {
    audio->MusicVolumeDown(kMusicGoes);
    audio->Sound("begin");
  }
}

const Register<ThingKind> kind{{"Boss_Fight", {.act = Begin}}};

}  // namespace
