/*
 * Moves bodies with depth by simple integration and lets trigger boxes notice other boxes. Each
 * trigger compares its upright bounds with those of all boxes in play and remembers who is inside,
 * so that it tells only of changes. Bodies step before boxes, by their kOrder, so triggers see
 * this step's places.
 */
#include "engine/physics/body_3d.h"

#include <algorithm>
#include <glm/common.hpp>

#include "engine/physics/physics.h"
#include "engine/time/time.h"

namespace {
std::vector<BoxCollider3D*> boxes;  // all that are in play; there are never many
}

// ---- boxes ---------------------------------------------------------------------------------

bool BoxCollider3D::Box::Overlaps(const Box& other) const {
  // Boxes that only touch overlap, too.
  return glm::all(glm::lessThanEqual(min, other.max)) &&
         glm::all(glm::greaterThanEqual(max, other.min));
}

BoxCollider3D::Box BoxCollider3D::bounds() const {
  const Pose& pose = transform().pose();
  glm::mat3 turn = glm::mat3_cast(pose.full_rotation());
  vec3 half = glm::abs(size * pose.scale) * 0.5f;
  // Each turned axis adds its share to the reach: a cube of side 2, turned 45 degrees about z,
  // reaches 0.71 + 0.71 = 1.41 along x and y, and 1 along z.
  vec3 reach = glm::abs(turn[0]) * half.x + glm::abs(turn[1]) * half.y + glm::abs(turn[2]) * half.z;
  vec3 center = pose.ToWorld(offset);
  return {center - reach, center + reach};
}

vec3 BoxCollider3D::ClosestPoint(const vec3& point) const {
  Box box = bounds();
  // A point inside comes back unchanged.
  return glm::clamp(point, box.min, box.max);
}

void BoxCollider3D::Enabled() { boxes.push_back(this); }

void BoxCollider3D::Step() {
  if (!trigger) return;
  Box own = bounds();
  for (size_t i = 0; i < boxes.size(); ++i) {  // listeners may add some or switch some off
    BoxCollider3D* other = boxes[i];
    if (other == this) continue;
    auto known = std::find(visitors_.begin(), visitors_.end(), other);
    if (own.Overlaps(other->bounds()) == (known != visitors_.end())) continue;
    if (known == visitors_.end()) {
      // The list is changed before anybody is told, because a listener may switch boxes off and
      // Disabled edits the same lists.
      visitors_.push_back(other);
      entered(*other);
    } else {
      visitors_.erase(known);
      left(*other);
    }
  }
}

void BoxCollider3D::Disabled() {
  std::erase(boxes, this);
  // Goes over a copy, since listeners may change the list of boxes meanwhile.
  for (BoxCollider3D* box : std::vector(boxes))
    if (std::erase(box->visitors_, this)) box->left(*this);
  for (BoxCollider3D* visitor : std::exchange(visitors_, {})) left(*visitor);
}

// ---- bodies --------------------------------------------------------------------------------

void Body3D::Step() {
  vec3 size(1);
  if (auto box = object().Get<BoxCollider3D>()) size = box->size;
  // The mean of the three moments m(y² + z²)/12 and so on, which is m(x² + y² + z²)/18; for a unit
  // cube of mass 1 that is 1/6, the same as about each axis.
  float inertia = mass * glm::dot(size, size) / 18;  // a box's, over all its axes
  velocity += (vec3(0, Physics::kGravity, 0) + force_ / mass) * Time::kStep;
  spin += torque_ / inertia * Time::kStep;
  force_ = torque_ = vec3(0);
  // Goes by the velocity just updated, not by the one before the step.
  transform().SetPosition(transform().position() + velocity * Time::kStep);
  // Without spin there is no axis to divide out. The new turn stands on the left, so spin is about
  // the world's axes.
  if (float speed = glm::length(spin); speed > 0)
    transform().SetRotation(glm::angleAxis(speed * Time::kStep, spin / speed) *
                            transform().rotation());
}

COMPONENTS(Body3D, BoxCollider3D);
