// The door through which a press is fed.
#include "engine/resources/template.h"
#include "game/world/assets.h"

namespace {

void Open(Assets& press, bool on, const std::string&) {
  press.SetFlag("activate", on);
  if (!on || press.triggerObjects.empty() || !press.triggerObjects[0]) return;
  // The mark is set at the first opening that has a door. From then on only the flag follows the
  // word; without activateTriggerObjectsJustOnce each switching on brings new dust.
  if (press.activateTriggerObjectsJustOnce && std::exchange(press.alreadyDone, true)) return;
  Ref<Object> door = press.triggerObjects[0];
  Ref<Object> dust = Instantiate(Load<Template>("particles/press_machine_door_particles"),
                                 door->transform().position());
  if (dust) dust->SetParent(door);
}

const Register<ThingKind> kind{{"feed_mashine", {.act = Open, .flag = "activate"}}};

}  // namespace
