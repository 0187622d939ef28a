/*
 * Makes a scene's special templates findable by name and loads what they need ahead of time.
 * Create fills a static map and a static holder, which the static lookups and KeepReady share, so
 * each Create replaces what the one before had gathered.
 */
#include "game/foundation/special_prefabs.h"

#include <nlohmann/json.hpp>

#include "engine/log.h"

COMPONENTS(SpecialPrefabs);

void SpecialPrefabs::Create() {
  staticSpecialPrefabs.clear();
  needs_.LetGo();
  for (const auto* prefabs : {&monsterPrefabs, &specialPrefabs})
    for (const Loaded<Template>& prefab : *prefabs) {
      KeepReady(prefab);
      std::string name = prefab->description().value("name", "");
      if (!staticSpecialPrefabs.emplace(name, prefab).second)
        Log::Error(object().path(), ": two special templates make a \"", name, "\"");
    }
}

// Tries out what it makes, then what that would make: a word that comes alive must not hold up the
// play.
void SpecialPrefabs::KeepReady(const Loaded<Template>& prefab) {
  // Only what is added from here on is followed up. The list grows while the loop runs: if trying
  // A adds template B, and trying B adds C, the loop reaches C too. It ends when no trial adds
  // more.
  size_t known = needs_.held().size();
  auto try_out = [](const Loaded<Template>& it) {
    needs_.Watch([&it] { Destroy(InstantiateInactive(it)); });
  };
  try_out(prefab);
  for (; known < needs_.held().size(); ++known)
    if (auto made = std::dynamic_pointer_cast<Template>(needs_.held()[known]))
      try_out(Loaded<Template>(made));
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
  // Unlike Named, a miss is no error here, so callers must expect null.
  return nullptr;
}
