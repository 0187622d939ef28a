#include "game/foundation/object_switches.h"

#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/collider.h"

namespace myClasses::ColliderManager {

void EnableAll2DColliders(const Object& thisObject, bool condition) {
  for (Ref<Collider> collider : thisObject.GetAllBelow<Collider>()) collider->SetEnabled(condition);
}

void EnableAll2DCollidersIgnoring(std::string_view objectName, const Object& thisObject,
                                  bool condition) {
  for (Ref<Collider> collider : thisObject.GetAllBelow<Collider>())
    if (collider->object().name() != objectName) collider->SetEnabled(condition);
}

}  // namespace myClasses::ColliderManager

namespace myClasses::SpriteManager {

void EnableAllSprites(bool condition, const Object& myObject) {
  for (Ref<SpriteRenderer> sprite : myObject.GetAllBelow<SpriteRenderer>())
    sprite->SetEnabled(condition);
}

void ChangeSpriteLayer(const Object& spriteContainer, SortingLayer layer,
                       int indexToAddToLayerOrder) {
  for (Ref<SpriteRenderer> sprite : spriteContainer.GetAllBelow<SpriteRenderer>()) {
    sprite->sortingLayer = layer;
    sprite->order += indexToAddToLayerOrder;
  }
}

}  // namespace myClasses::SpriteManager
