// Ways to find the parts of an object.
#pragma once
#include <algorithm>
#include <string_view>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/physics/body.h"
#include "engine/physics/body_3d.h"

namespace ExtensionMethods {

// A child of that name or path; else the first that this finds below a child, in their order.
// Inactive ones count too.
Ref<Object> FindDeepChild(const Object& parent, std::string_view name);

}  // namespace ExtensionMethods

namespace myClasses::ArrayManager {

// One entry per child. In the right sequence entry i is the first child whose name holds the number
// i ("rope_3", but "rope_13" as well), or none; or the first child of that one, when it has any and
// grandchildren are searched.
std::vector<Ref<Transform>> GetChildrenTransforms(const Object& parent, bool rightSequence = false,
                                                  bool searchGrandChildren = false);
Ref<Transform> SearchForEnumeratedTransform(const Object& parent, int index,
                                            bool searchGrandChildren);

// All that hangs below, depth first, inactive ones too.
std::vector<Ref<Transform>> GetAllChildren(const Object& parent);
void SearchForChildren(const Object& searchParent, std::vector<Ref<Transform>>& children);  // adds

}  // namespace myClasses::ArrayManager

namespace myClasses::RopeManager {

// One entry per child; none where a child has no body.
std::vector<Ref<Body>> GetChildrenRigidBodies2D(const Object& parent);
std::vector<Ref<Body3D>> GetChildrenRigidBodies(const Object& parent);

}  // namespace myClasses::RopeManager

namespace MyObjectManager {

namespace MyTransformManager {
std::vector<Ref<Transform>> GetChildern(const Object& parent);
}
namespace MySelectionManager {
std::vector<Ref<Object>> SelectChildren(const Ref<Object>& myParent);  // there may be no parent
}

}  // namespace MyObjectManager

namespace myClasses {

// Calls the first component from here down that has an answer; says whether there was one. It may
// well be that there is none.
template <class... A>
bool TellFirst(const Object& from, std::string_view call, A... arguments) {
  const Value values[] = {Value(arguments)..., Value()};
  return object_search::Walk(from, Include::Active, [&](const Object& object) {
    return std::any_of(object.components().begin(), object.components().end(),
                       [&](Component* c) { return Call(*c, call, values, sizeof...(A)); });
  });
}

// The same, wherever in the scene it stands.
template <class... A>
bool TellFirstInScene(std::string_view call, A... arguments) {
  const std::vector<Object*>& roots = object_search::Roots();
  return std::any_of(roots.begin(), roots.end(),
                     [&](const Object* root) { return TellFirst(*root, call, arguments...); });
}

}  // namespace myClasses

namespace myClasses::AnimationManager {

// The object's own, else the first active one below whose object's name holds "_animation".
Ref<Animator> GetMainAnimator(const Object& thisObject);

}  // namespace myClasses::AnimationManager
