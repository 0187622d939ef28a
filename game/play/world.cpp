/*
 * Copies the ground layers of the chapter's World component into static fields, prepares its sound
 * sources, and puts the light and the chapter's state back when the component goes. The static
 * helpers find that component by its tag, so without one they get null and do nothing.
 */
#include "game/play/world.h"

#include "engine/graphics/light.h"
#include "engine/resources/template.h"
#include "game/play/menu.h"

COMPONENTS(World);

namespace {
constexpr float kSpread = 180;
}  // namespace

Ref<World> World::Instance() {
  Ref<Object> world = FindTagged("world");
  return world ? world->Get<World>() : nullptr;
}

Loaded<Template> World::LetterPrefab(const std::string& letter) {
  return Load<Template>("letters/" + letter);
}

Ref<Object> World::MakeForThisLife(const Loaded<Template>& prefab, vec3 place) {
  Ref<Object> made = Instantiate(prefab, place);
  if (made) destroyOnDeathAdditionalGameObjects.push_back(made);
  return made;
}

void World::GiveToSegment(Object& thing) {
  Ref<World> world = Instance();
  if (world && world->spawnParent) thing.SetParent(world->spawnParent->object());
}

// Climbs to the very top instead of stopping at the first match, so the outermost one wins: for a
// letter on a lift that stands on a boat, both tagged, it is the boat. Null when neither the thing
// nor a parent has the tag.
Object* World::VehicleOf(const Ref<Transform>& thing) {
  Object* vehicle = nullptr;
  for (Ref<Object> one = thing ? &thing->object() : nullptr; one; one = one->parent())
    if (one->tag() == movingGroundTag) vehicle = one.get();
  return vehicle;
}

void World::Create() {
  staticGroundLayer = groundLayer;
  staticJustGround = justGround;
  staticWCGround = wCGround;
  staticLieCheckAssets = lieCheckAssets;
}

void World::Start() {
  audioSources = object().GetAll<AudioSource>();
  for (const Ref<AudioSource>& source : audioSources) {
    source->blend = 0;
    source->spread = kSpread;
  }
}

// At its end, so that nobody who is created before the next world comes too early.
void World::Destroyed() {
  Light::ambient = Menu::GetDefaultChaptersBrightness();  // he may leave it poisoned
  Renewed<ChapterLife>::BeginAnew();
}
