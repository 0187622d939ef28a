/*
 * Reads, writes and mixes one animated value as a float, whatever it is on the object. Owner finds
 * the component that holds the value, and Get and Set then work on that component. They cast the
 * field's address by kind without a check, so they need the owner that this same property found.
 */
#include "engine/animation/property.h"

#include "engine/object/object.h"

Component* Property::Owner(Object& animated) const {
  Ref<Object> object = path.empty() ? Ref<Object>(animated) : animated.Child(path);
  if (!object) return nullptr;
  // Without a type the transform stands in, since position, angle, scale and active can all be
  // reached from it.
  if (!type) return &object->transform();
  for (Component* component : object->components())
    if (component->type().Is(*type)) return component;
  return nullptr;
}

float Property::Get(Component& owner) const {
  const Pose& pose = owner.transform().local_pose();
  switch (kind) {
    case Kind::Position: return pose.position[part];
    case Kind::Angle: return pose.angle;
    case Kind::Scale: return pose.scale[part];
    case Kind::Active: return owner.object().active_self();
    case Kind::Enabled: return owner.enabled();
    case Kind::Float: return static_cast<float*>(field->at(owner))[part];
    case Kind::Int: return static_cast<float>(*static_cast<int*>(field->at(owner)));
    case Kind::Bool: return *static_cast<bool*>(field->at(owner));
    case Kind::Thing: break;
  }
  return -1;  // none of those that the keys hold
}

void Property::Set(Component& owner, float value) const {
  Transform& transform = owner.transform();
  vec3 vector;
  switch (kind) {
    case Kind::Position:
      // The vector is read whole and written back, so that the parts this property doesn't move
      // keep their values.
      vector = transform.local_position();
      vector[part] = value;
      return transform.SetLocalPosition(vector);
    case Kind::Scale:
      vector = transform.local_scale();
      vector[part] = value;
      return transform.SetLocalScale(vector);
    case Kind::Angle: return transform.SetLocalAngle(value);
    case Kind::Active: return owner.object().SetActive(value != 0);
    case Kind::Enabled: return owner.SetEnabled(value != 0);
    case Kind::Float: static_cast<float*>(field->at(owner))[part] = value; return;
    case Kind::Int: *static_cast<int*>(field->at(owner)) = static_cast<int>(value); return;
    case Kind::Bool: *static_cast<bool*>(field->at(owner)) = value != 0; return;
    case Kind::Thing: return;
  }
}

float Property::Mix(float from, float to, float weight) const {
  switch (kind) {
    case Kind::Position:
    case Kind::Scale:
    case Kind::Float: return Lerp(from, to, weight);
    case Kind::Angle:  // the shorter way round
      // From 350 to 10 the sum is -160, which folds to 200 and leaves a turn of 20: half the
      // weight gives 360. Full weight gives the target itself, 10 and not 370.
      return weight >= 1 ? to : from + (FoldDegrees(to - from + 180) - 180) * weight;
    // Numbers without fractions and switches can't be mixed, so they change over at half the
    // weight.
    default: return weight < 0.5f ? from : to;
  }
}
