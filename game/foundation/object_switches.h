// Switches for all colliders or sprites of an object's tree, as far as it is active.
#pragma once
#include <string_view>

#include "engine/graphics/renderer.h"
#include "engine/object/object.h"

namespace myClasses::ColliderManager {

void EnableAll2DColliders(const Object& thisObject, bool condition);
// Passes over the objects of that name.
void EnableAll2DCollidersIgnoring(std::string_view objectName, const Object& thisObject,
                                  bool condition);

}  // namespace myClasses::ColliderManager

namespace myClasses::SpriteManager {

void EnableAllSprites(bool condition, const Object& myObject);
void ChangeSpriteLayer(const Object& spriteContainer, SortingLayer layer,
                       int indexToAddToLayerOrder);

}  // namespace myClasses::SpriteManager
