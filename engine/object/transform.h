// Where a scene object stands. Angles are degrees about z, counted against the clock.
#pragma once
#include "engine/math.h"
#include "engine/object/component.h"

// A place, a turn and a size. The play is flat: only what is tilted out of the plane (a mirrored
// figure, a shaken camera) carries a full rotation.
struct Pose {
  vec3 position{0};
  float angle = 0;  // in [0, 360)
  vec3 scale{1};
  bool tilted = false;
  quat rotation{1, 0, 0, 0};  // only when tilted

  vec3 ToWorld(vec3 local) const;
  vec3 ToLocal(vec3 world) const;
  quat full_rotation() const;
  void Turn(const quat& rotation);  // needs no unit length
};
Pose operator*(const Pose& parent, const Pose& local);
Pose Inside(const Pose& parent, const Pose& world);  // what makes parent * it == world

class Transform : public Component {
 public:
  const Pose& pose() const {  // in the world
    if (dirty_) Refresh();
    return world_;
  }
  const Pose& local_pose() const { return local_; }
  void SetPose(const Pose& world);
  void SetLocalPose(const Pose& local);

  const vec3& position() const { return pose().position; }
  void SetPosition(const vec3& position);
  void SetPosition(const vec2& position);  // keeps z
  const vec3& local_position() const { return local_.position; }
  void SetLocalPosition(const vec3& position);
  void SetLocalPosition(const vec2& position);
  void Translate(const vec2& by) { SetPosition(vec3(vec2(position()) + by, position().z)); }

  float angle() const { return pose().angle; }
  void SetAngle(float degrees);
  float local_angle() const { return local_.angle; }
  void SetLocalAngle(float degrees);
  quat rotation() const { return pose().full_rotation(); }
  void SetRotation(const quat& rotation);
  void SetLocalRotation(const quat& rotation);

  const vec3& local_scale() const { return local_.scale; }
  void SetLocalScale(const vec3& scale);
  void SetLocalScale(const vec2& scale);
  const vec3& scale() const { return pose().scale; }  // in the world

  vec2 up() const { return Rotate({0, 1}, angle()); }
  vec2 right() const { return Rotate({1, 0}, angle()); }
  vec3 ToWorld(const vec3& local) const { return pose().ToWorld(local); }
  vec3 ToLocal(const vec3& world) const { return pose().ToLocal(world); }

  // Writes the local pose for the length of a drawing, without anyone being told.
  void Show(const Pose& local);

 private:
  friend class Object;
  void Refresh() const;
  void Touch(bool quiet = false);
  void Soil(bool quiet, std::vector<Component*>& listeners);
  bool Accepts(const vec3& numbers) const;

  Pose local_;
  mutable Pose world_;
  mutable bool dirty_ = true;
  mutable bool told_ = false;  // Moved was called since the pose was last read

  BOOST_DESCRIBE_CLASS(Transform, (Component), (), (), ())
};
