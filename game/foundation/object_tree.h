// Ways to find the parts of an object.
#pragma once
#include <string_view>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/physics/body.h"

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

// All that hangs below, depth first, inactive ones too.
std::vector<Ref<Transform>> GetAllChildren(const Object& parent);

}  // namespace myClasses::ArrayManager

namespace myClasses::RopeManager {

// One entry per child; none where a child has no body.
std::vector<Ref<Body>> GetChildrenRigidBodies2D(const Object& parent);

}  // namespace myClasses::RopeManager

namespace myClasses::AnimationManager {

// The object's own, else the first active one below whose object's name holds "_animation".
Ref<Animator> GetMainAnimator(const Object& thisObject);

}  // namespace myClasses::AnimationManager
