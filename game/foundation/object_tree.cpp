/*
 * Finds parts of an object by name, number or component, without changing the tree. Lists made per
 * child keep an empty entry where nothing was found, so positions in them stay meaningful and
 * callers have to test each entry before use.
 */
#include "game/foundation/object_tree.h"

namespace ExtensionMethods {

// Direct children are tested first, then each child's tree is searched to its full depth before
// the next. So a match deep below the first child wins over a nearer one below the second.
Ref<Object> FindDeepChild(const Object& parent, std::string_view name) {
  if (Ref<Object> child = parent.Child(name)) return child;
  for (const Object* child : parent.children())
    if (Ref<Object> found = FindDeepChild(*child, name)) return found;
  return nullptr;
}

}  // namespace ExtensionMethods

namespace myClasses::ArrayManager {

Ref<Transform> SearchForEnumeratedTransform(const Object& parent, int index,
                                            bool searchGrandChildren) {
  std::string number = std::to_string(index);
  for (const Object* child : parent.children()) {
    if (child->name().find(number) == std::string::npos) continue;
    if (searchGrandChildren && !child->children().empty()) child = child->children().front();
    return child->transform();
  }
  return nullptr;
}

std::vector<Ref<Transform>> GetChildrenTransforms(const Object& parent, bool rightSequence,
                                                  bool searchGrandChildren) {
  std::vector<Ref<Transform>> all;
  // In the right sequence the loop only counts, and the size of the list so far is the number
  // sought, from 0 on. Children "rope_1", "rope_2" and "rope_3" give none, "rope_1" and "rope_2".
  for (const Object* child : parent.children())
    all.push_back(rightSequence ? SearchForEnumeratedTransform(parent, static_cast<int>(all.size()),
                                                               searchGrandChildren)
                                : child->transform());
  return all;
}

std::vector<Ref<Transform>> GetAllChildren(const Object& parent) {
  auto all = parent.GetAllBelow<Transform>(Include::Everything);
  // The search begins with the parent itself, so its own Transform comes first and is taken out.
  all.erase(all.begin());
  return all;
}

void SearchForChildren(const Object& searchParent, std::vector<Ref<Transform>>& children) {
  std::ranges::copy(GetAllChildren(searchParent), std::back_inserter(children));
}

}  // namespace myClasses::ArrayManager

namespace myClasses::RopeManager {

namespace {

template <class B>
std::vector<Ref<B>> BodiesOfChildren(const Object& parent) {
  std::vector<Ref<B>> bodies;
  for (const Object* child : parent.children()) bodies.push_back(child->Get<B>());
  return bodies;
}

}  // namespace

std::vector<Ref<Body>> GetChildrenRigidBodies2D(const Object& parent) {
  return BodiesOfChildren<Body>(parent);
}
std::vector<Ref<Body3D>> GetChildrenRigidBodies(const Object& parent) {
  return BodiesOfChildren<Body3D>(parent);
}

}  // namespace myClasses::RopeManager

namespace MyObjectManager {

std::vector<Ref<Transform>> MyTransformManager::GetChildern(const Object& parent) {
  return myClasses::ArrayManager::GetChildrenTransforms(parent);
}

std::vector<Ref<Object>> MySelectionManager::SelectChildren(const Ref<Object>& myParent) {
  if (!myParent) return {};
  // A copy, so the list stays the same when children are added or removed while a caller goes
  // through it.
  return {myParent->children().begin(), myParent->children().end()};
}

}  // namespace MyObjectManager

namespace myClasses::AnimationManager {

Ref<Animator> GetMainAnimator(const Object& thisObject) {
  // The object's own animator counts whatever its name; one further down needs the mark in its
  // name, even if it is the only one.
  if (Ref<Animator> own = thisObject.Get<Animator>()) return own;
  for (Ref<Animator> animator : thisObject.GetAllBelow<Animator>())
    if (animator->object().name().find("_animation") != std::string::npos) return animator;
  return nullptr;
}

}  // namespace myClasses::AnimationManager
