/*
 * Sets one switch on all the parts of a kind in an object's tree, and passes single orders on to
 * bodies and animators. Nothing here remembers an earlier state: switching on also enables parts
 * that had been off for reasons of their own.
 */
#include "game/foundation/object_switches.h"

#include "engine/animation/animator.h"
#include "engine/graphics/sprite_renderer.h"
#include "engine/physics/body.h"
#include "engine/physics/body_3d.h"
#include "engine/physics/collider.h"

namespace myClasses::ColliderManager {

void EnableAll2DColliders(const Object& thisObject, bool condition) {
  for (Ref<Collider> collider : thisObject.GetAllBelow<Collider>()) collider->SetEnabled(condition);
}

void EnableAll2DCollidersIgnoring(std::string_view objectName, const Object& thisObject,
                                  bool condition) {
  // Only the colliders on an object of exactly that name are left alone; those on its children are
  // still set.
  for (Ref<Collider> collider : thisObject.GetAllBelow<Collider>())
    if (collider->object().name() != objectName) collider->SetEnabled(condition);
}

void EnableAll3DColliders(const Object& thisObject, bool condition) {
  // The whole object is switched, so its other components and its children go along.
  for (Ref<BoxCollider3D> collider : thisObject.GetAllBelow<BoxCollider3D>())
    collider->object().SetActive(condition);
}

}  // namespace myClasses::ColliderManager

namespace myClasses::PhysicsManager {

void WakeUpRigidBody2D(const Ref<Body>& myRigidBody) {
  if (myRigidBody) myRigidBody->Wake();
}
void PutRigidBody2DToSleep(const Ref<Body>& myRigidBody) {
  if (myRigidBody) myRigidBody->Sleep();
}

}  // namespace myClasses::PhysicsManager

namespace myClasses::AnimationManager {

void SetStateByBool(Animator& thisAnimator, std::string_view state, bool condition) {
  // Repeated calls with the same condition write nothing.
  if (thisAnimator.GetBool(state) != condition) thisAnimator.SetBool(state, condition);
}

}  // namespace myClasses::AnimationManager

namespace myClasses::SpriteManager {

void EnableAllSprites(bool condition, const Object& myObject) {
  for (Ref<SpriteRenderer> sprite : myObject.GetAllBelow<SpriteRenderer>())
    sprite->SetEnabled(condition);
}

void ChangeSpriteLayer(const Object& spriteContainer, SortingLayer layer,
                       int indexToAddToLayerOrder) {
  for (Ref<SpriteRenderer> sprite : spriteContainer.GetAllBelow<SpriteRenderer>()) {
    sprite->sortingLayer = layer;
    // The layer is replaced, but the order is added to: 2 with 10 becomes 12, and 22 after a
    // second call. Passing -10 takes one step back.
    sprite->order += indexToAddToLayerOrder;
  }
}

}  // namespace myClasses::SpriteManager

namespace MyObjectManager::MyTransformManager {

// Reaches the direct children only and leaves the parents as they are; each entry must hold an
// object.
void EnableChilfren(bool condition, const std::vector<Ref<Object>>& parent) {
  for (const Ref<Object>& each : parent)
    for (Object* child : each->children()) child->SetActive(condition);
}

}  // namespace MyObjectManager::MyTransformManager
