// Switches for all colliders or sprites of an object's tree, as far as it is active, and for what
// moves.
#pragma once
#include <string_view>
#include <vector>

#include "engine/graphics/renderer.h"
#include "engine/object/object.h"

class Animator;
class Body;

namespace myClasses::ColliderManager {

void EnableAll2DColliders(const Object& thisObject, bool condition);
// Passes over the objects of that name.
void EnableAll2DCollidersIgnoring(std::string_view objectName, const Object& thisObject,
                                  bool condition);
// Those with depth go with their objects, so whoever switches them off has to remember them.
void EnableAll3DColliders(const Object& thisObject, bool condition);

}  // namespace myClasses::ColliderManager

namespace myClasses::PhysicsManager {  // there may be no body

void WakeUpRigidBody2D(const Ref<Body>& myRigidBody);
void PutRigidBody2DToSleep(const Ref<Body>& myRigidBody);

}  // namespace myClasses::PhysicsManager

namespace myClasses::AnimationManager {

void SetStateByBool(Animator& thisAnimator, std::string_view state, bool condition);

}  // namespace myClasses::AnimationManager

namespace myClasses::SpriteManager {

void EnableAllSprites(bool condition, const Object& myObject);
void ChangeSpriteLayer(const Object& spriteContainer, SortingLayer layer,
                       int indexToAddToLayerOrder);

}  // namespace myClasses::SpriteManager

namespace MyObjectManager::MyTransformManager {

void EnableChilfren(bool condition, const std::vector<Ref<Object>>& parent);  // those of each

}  // namespace MyObjectManager::MyTransformManager
