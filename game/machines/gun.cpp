// What words do to a gun and to its loading station: see shoot_machine.h.
#include "game/sound/audio.h"
#include "game/world/assets.h"

namespace {

constexpr float kHatchOpensAfter = 0.5f, kLoads = 5, kRestsAfterLoading = 1;  // seconds

void Move(Assets& gun, bool on, const std::string&) {
  gun.object().Send("ActivateMove", on);
  gun.object().Send("GotToMove", on);
  gun.object().Send(on ? "PlayMoveSound" : "PlayStopMoveSound");
}

Routine Load(Ref<Assets> loader) {
  loader->SetFlag("reload", true);
  co_await Seconds(kHatchOpensAfter);
  loader->SwitchObject(0, true);
  co_await Seconds(kLoads);
  loader->SetFlag("reload", false);
  loader->TellChildren(true, "");
  if (!loader->childAssets.empty() && loader->childAssets[0])
    if (Ref<Audio> gun = loader->childAssets[0]->object().GetBelow<Audio>()) gun->Sound("loaded");
  co_await Seconds(kRestsAfterLoading);
  loader->Trigger("activate");
  loader->childAssets.clear();
  loader->alreadyDone = false;
}

// Once, and only while there is a gun in it.
void LoadOnce(Assets& loader, bool on, const std::string&) {
  if (!on || loader.childAssets.empty() || std::exchange(loader.alreadyDone, true)) return;
  loader.Run(Load(loader));
}

const Register<ThingKind> kinds{
    {"shoot_machine", {.act = Move, .animated = false}},
    {"load_machine", {.act = LoadOnce, .flag = "reload"}},
};

}  // namespace
