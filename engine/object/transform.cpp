/*
 * Keeps each object's pose relative to its parent as the truth and its pose in the world as a
 * cache. A write to the local pose marks this transform and all below it as dirty, then calls
 * Moved on the components that hook it. The world pose is worked out only when somebody reads it,
 * from the parent's. Setters in world space convert through the parent and end in the local ones.
 * Flat poses are combined by their angles alone, tilted ones by quaternions.
 */
#include "engine/object/transform.h"

#include <glm/gtc/quaternion.hpp>

#include "engine/object/object.h"

namespace {

// A flip of just one of x and y reverses the sense of turning: (-1, 1) gives -1. A flip of both is
// only a half turn, so (-1, -1) gives 1.
float Mirror(const vec3& scale) { return scale.x * scale.y < 0 ? -1.0f : 1.0f; }
// An axis scaled to 0 has no inverse; 0 keeps infinities and NaN out of the pose.
float Divide(float a, float b) { return b == 0 ? 0 : a / b; }
quat AboutZ(float degrees) {
  return {std::cos(Radians(degrees) / 2), 0, 0, std::sin(Radians(degrees) / 2)};
}

}  // namespace

quat Pose::full_rotation() const { return tilted ? rotation : AboutZ(angle); }

// A quaternion of length 0 counts as no turn. The angle is kept up for tilted poses, too, as the
// heading of the turned x axis in the plane, so angle() has an answer either way.
void Pose::Turn(const quat& q) {
  float length = glm::length(q);
  quat unit = length > 0 ? q / length : quat(1, 0, 0, 0);
  tilted = std::abs(unit.x) > 1e-6f || std::abs(unit.y) > 1e-6f;
  rotation = unit;
  vec3 x = unit * vec3(1, 0, 0);
  angle = tilted ? FoldDegrees(Degrees(std::atan2(x.y, x.x)))
                 : FoldDegrees(Degrees(2 * std::atan2(unit.z, unit.w)));
}

// Scale, then turn, then shift; ToLocal undoes the three in reverse, so a change to one needs its
// match in the other.
vec3 Pose::ToWorld(vec3 local) const {
  vec3 scaled = local * scale;
  if (tilted) return position + rotation * scaled;
  return position + vec3(Rotate(scaled, angle), scaled.z);
}

vec3 Pose::ToLocal(vec3 world) const {
  vec3 d = world - position;
  // The conjugate is the inverse only of a unit quaternion, which Turn sees to.
  d = tilted ? glm::conjugate(rotation) * d : vec3(Rotate(d, -angle), d.z);
  return {Divide(d.x, scale.x), Divide(d.y, scale.y), Divide(d.z, scale.z)};
}

Pose operator*(const Pose& parent, const Pose& local) {
  Pose world;
  world.position = parent.ToWorld(local.position);
  world.scale = parent.scale * local.scale;
  // Under a mirrored parent a flat child turns the other way: a parent at 30 with scale (-1, 1)
  // and a child at 20 give 30 - 20 = 10. Inside takes the same factor to get back: -1 * (10 - 30)
  // = 20.
  if (parent.tilted || local.tilted) world.Turn(parent.full_rotation() * local.full_rotation());
  else world.angle = FoldDegrees(parent.angle + Mirror(parent.scale) * local.angle);
  return world;
}

Pose Inside(const Pose& parent, const Pose& world) {
  Pose local;
  local.position = parent.ToLocal(world.position);
  local.scale = {Divide(world.scale.x, parent.scale.x), Divide(world.scale.y, parent.scale.y),
                 Divide(world.scale.z, parent.scale.z)};
  if (parent.tilted || world.tilted)
    local.Turn(glm::conjugate(parent.full_rotation()) * world.full_rotation());
  else local.angle = FoldDegrees(Mirror(parent.scale) * (world.angle - parent.angle));
  return local;
}

void Transform::Refresh() const {
  // The parent's pose() refreshes the parent first if need be, so one read cleans the whole chain
  // above. Clearing told_ lets the next write call Moved again.
  const Object* parent = object().parent_;
  world_ = parent ? parent->transform().pose() * local_ : local_;
  dirty_ = told_ = false;
}

bool Transform::Accepts(const vec3& v) const {
  return AreNumbers("a place, an angle or a size", {v.x, v.y, v.z});
}

// Whoever is dirty has dirty children, so a second write costs nothing until somebody reads.
void Transform::Soil(bool quiet, std::vector<Component*>& listeners) {
  // Dirty but not told is the state after Show: a later write that isn't quiet must still go down
  // the tree to collect listeners.
  if (dirty_ && (told_ || quiet)) return;
  dirty_ = true;
  if (!quiet) {
    told_ = true;
    if (object().hooks_ & kMoved)
      for (Component* component : object().components())
        if (component->type().hooks & kMoved) listeners.push_back(component);
  }
  for (Object* child : object().children()) child->transform().Soil(quiet, listeners);
}

// The whole tree has its new place before anybody hears of it: listeners may rearrange it, or move
// others, whose listeners are put on top of these.
void Transform::Touch(bool quiet) {
  static std::vector<Component*> listeners;
  // Nested calls share the one list: each works from its own start and cuts the list back to it at
  // the end. The loop goes by index because a nested call may make the vector move its storage.
  size_t first = listeners.size();
  Soil(quiet, listeners);
  for (size_t i = first; i < listeners.size(); ++i) {
    Component& component = *listeners[i];
    Guarded(component, "Moved", [&component] { component.Moved(); });
  }
  listeners.resize(first);
}

void Transform::SetLocalPose(const Pose& local) {
  // Checked before anything is written, so a bad number leaves the old pose whole.
  if (!Accepts(local.position) || !Accepts(local.scale) || !Accepts(vec3(local.angle))) return;
  local_ = local;
  Touch();
}

void Transform::SetPose(const Pose& world) {
  const Object* parent = object().parent_;
  SetLocalPose(parent ? Inside(parent->transform().pose(), world) : world);
}

void Transform::Show(const Pose& local) {
  local_ = local;
  Touch(true);
}

void Transform::SetPosition(const vec3& position) {
  const Object* parent = object().parent_;
  SetLocalPosition(parent ? parent->transform().ToLocal(position) : position);
}
void Transform::SetPosition(const vec2& position) {
  SetPosition(vec3(position, this->position().z));
}
void Transform::SetLocalPosition(const vec3& position) {
  if (local_.position == position || !Accepts(position)) return;
  local_.position = position;
  Touch();
}
void Transform::SetLocalPosition(const vec2& position) {
  SetLocalPosition(vec3(position, local_.position.z));
}

void Transform::SetAngle(float degrees) {
  // A copy, so that place and size in the world stay as they are while the turn is replaced and
  // any tilt dropped.
  Pose world = pose();
  world.tilted = false;
  world.angle = FoldDegrees(degrees);
  SetPose(world);
}
void Transform::SetLocalAngle(float degrees) {
  if (!Accepts(vec3(degrees))) return;
  degrees = FoldDegrees(degrees);
  // The angle alone can't tell: a tilted pose may have the same heading and still has to be laid
  // flat.
  if (local_.angle == degrees && !local_.tilted) return;
  local_.angle = degrees;
  local_.tilted = false;
  Touch();
}
void Transform::SetRotation(const quat& rotation) {
  Pose world = pose();
  world.Turn(rotation);
  SetPose(world);
}
void Transform::SetLocalRotation(const quat& rotation) {
  local_.Turn(rotation);
  Touch();
}

void Transform::SetLocalScale(const vec3& scale) {
  if (local_.scale == scale || !Accepts(scale)) return;
  local_.scale = scale;
  Touch();
}
void Transform::SetLocalScale(const vec2& scale) { SetLocalScale(vec3(scale, local_.scale.z)); }

COMPONENTS(Component, Transform);
