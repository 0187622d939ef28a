// Switches for all colliders or sprites of an object's tree, as far as it is active.
#pragma once
#include "engine/object/object.h"

namespace myClasses::ColliderManager {

void EnableAll2DColliders(const Object& thisObject, bool condition);

}  // namespace myClasses::ColliderManager

namespace myClasses::SpriteManager {

void EnableAllSprites(bool condition, const Object& myObject);

}  // namespace myClasses::SpriteManager
