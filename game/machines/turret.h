// A turret ("machines/turret") turns towards the hero when he comes by below it, and shoots once it
// has him in its sights. In the light of a shelter word he is safe from it.
//
// Its clip does the shooting: "target_mode" tells that it has seen somebody, "shoot" that it has
// him in its sights, and "right" where he is. Words make it aim at themselves, overlook him, or
// break down: see turret.cpp.
#pragma once
#include <array>
#include <string>

#include "engine/animation/animator.h"
#include "engine/object/object.h"
#include "engine/physics/layers.h"

class LookAtObject;
class Sonar;

class Shoot : public Component {
 public:
  // ---- set by the template
  // The first nods as it aims, the second is the barrel. Both point to the left as they are drawn.
  std::array<Ref<Transform>, 2> rotationAxes;
  Ref<Transform> shootBarrel;  // the muzzle
  Ref<Transform> idleTarget;   // where it looks while it sees nobody
  Layers targetLayerMask;      // where it meets the light of shelter words
  int shootDistance = 15;      // to both sides
  bool stubborn = false;       // it shoots at him in their light, too, and never gets through
  Ref<Transform> debugSphere;  // lies where the first part aims, if one wants to see that

  // ---- what words have told it
  Ref<Transform> target;               // a letter; none: the hero
  bool error = false, ignore = false;  // it is out of order; it overlooks him

  // ---- for clips and whatever else calls
  void ReplaceTargetWith(const std::string& thing);  // by its name; none: the hero again
  void Error(bool condition) { error = condition; }
  void ResetTargetState() { target_state_ = 0; }  // it has to get him into its sights anew

  Ref<Transform> Aim() const { return aim_; }  // what it shoots at just now

  void Create() override;
  void Frame() override;
  void Check(Proof& proof) override;

 private:
  static bool IsHero(const Transform& one);
  bool Sees(const Transform& one) const;
  Ref<Transform> Prey() const;
  void Rest();
  void RotateToTarget(const Transform& thisTarget, bool checkHeroHit);
  void RotationAxeLookAtTarget(size_t axeIndex, float distanceOffset, const Transform& thisTarget,
                               bool checkHeroHit);
  float DynamicOffset() const;
  bool WhiteBubbleInFrontOfShoot();
  Ref<Sonar> LightBeforeHero() const;
  void Show(const char* flag, bool on);

  Ref<Animator> animator_;
  Ref<LookAtObject> eye_;  // that looks at what it aims at
  Ref<Transform> aim_;
  bool sees_prey_ = false;  // and not just paper
  Ref<Sonar> light_;        // that keeps him from its sights
  float target_state_ = 0;  // from 0 to 1, as it gets him into its sights

  BOOST_DESCRIBE_CLASS(Shoot, (Component),
                       (rotationAxes, shootBarrel, idleTarget, targetLayerMask, shootDistance,
                        stubborn, debugSphere, ReplaceTargetWith, Error, ResetTargetState),
                       (), ())
};
