#include "game/foundation/special_prefabs.h"

#include <nlohmann/json.hpp>

#include "engine/log.h"

COMPONENTS(SpecialPrefabs);

void SpecialPrefabs::Create() {
  staticSpecialPrefabs.clear();
  for (const auto* prefabs : {&monsterPrefabs, &specialPrefabs})
    for (const Loaded<Template>& prefab : *prefabs) {
      std::string name = prefab->description().value("name", "");
      if (!staticSpecialPrefabs.emplace(name, prefab).second)
        Log::Error(object().path(), ": two special templates make a \"", name, "\"");
    }
}

Loaded<Template> SpecialPrefabs::Named(std::string_view name) {
  auto found = staticSpecialPrefabs.find(name);
  if (found != staticSpecialPrefabs.end()) return found->second;
  Log::Error("no special template of this scene makes a \"", name, "\"");
  return nullptr;
}

Loaded<Template> SpecialPrefabs::Listed(std::string_view path) {
  for (const auto& [name, prefab] : staticSpecialPrefabs)
    if (prefab->path() == path) return prefab;
  return nullptr;
}
