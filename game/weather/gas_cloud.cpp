// Gas that comes while its word stands.
#include "engine/graphics/particles.h"
#include "game/foundation/object_tree.h"
#include "game/world/assets.h"

namespace {

void Switch(Assets& cloud, bool on, const std::string&) {
  myClasses::TellFirst(cloud.object(), "GasActive", on);
  // Entries that are empty or have no particle system are passed over.
  for (const Ref<Object>& object : cloud.triggerObjects)
    if (Ref<ParticleSystem> gas = object ? object->Get<ParticleSystem>() : nullptr)
      gas->emission = on;
}

void Begin(Assets& cloud) {
  cloud.SetSpeed(0);
  // The state at the start takes the same path as later switches, so "GasActive" and the listed
  // particles get the same value.
  Switch(cloud, cloud.isActivatedAtStart, "");
}

const Register<ThingKind> kind{{"gas_cloud", {.act = Switch, .begin = Begin}}};

}  // namespace
