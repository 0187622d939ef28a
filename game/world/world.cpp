#include "game/world/world.h"

#include "game/flow/menu.h"
#include "game/presentation/audio.h"

COMPONENTS(World);

Ref<World> World::Instance() {
  Ref<Object> world = FindTagged("world");
  return world ? world->Get<World>() : nullptr;
}

void World::Create() {
  staticGroundLayer = groundLayer;
  staticJustGround = justGround;
  staticWCGround = wCGround;
  fenrirFightPhase = -1;
}

void World::Start() { audioSources = object().GetAll<AudioSource>(); }

void World::PlayMusicDeaf() { Menu::PlayMusicDeaf(); }
