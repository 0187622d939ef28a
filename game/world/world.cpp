#include "game/world/world.h"

#include "engine/resources/template.h"
#include "game/environment/level_boundaries.h"
#include "game/flow/menu.h"
#include "game/sound/audio.h"

COMPONENTS(World);

Ref<World> World::Instance() {
  Ref<Object> world = FindTagged("world");
  return world ? world->Get<World>() : nullptr;
}

Ref<LevelBoundaries> World::Boundaries() {
  Ref<Object> world = FindTagged("world");
  Ref<Object> boundaries = world ? world->Child("level boundaries") : nullptr;
  return boundaries ? boundaries->Get<LevelBoundaries>() : nullptr;
}

Loaded<Template> World::LetterPrefab(const std::string& letter) {
  return Load<Template>("letters/" + letter);
}

void World::Create() {
  staticGroundLayer = groundLayer;
  staticJustGround = justGround;
  staticWCGround = wCGround;
  fenrirFightPhase = -1;
}

void World::Start() { audioSources = object().GetAll<AudioSource>(); }

void World::PlayMusicDeaf() { Menu::PlayMusicDeaf(); }
