// The bridge between the scene and the physics library. Only engine/physics includes this.
//
// Components tell it when something about them changed; it looks at them again before anything is
// asked or simulated. So transforms and fields are the truth between steps, and the order in which
// they are written doesn't matter.
#pragma once
#include <box2d/box2d.h>

#include <vector>

#include "engine/physics/collider.h"
#include "engine/physics/hinge_joint.h"
#include "engine/physics/layers.h"
#include "engine/physics/overlaps.h"
#include "engine/physics/touches.h"

// Whose shape this is in the library.
inline Collider& ColliderOf(b2Fixture& fixture) {
  return *reinterpret_cast<Collider*>(fixture.GetUserData().pointer);
}

class Simulation : public b2ContactFilter {
 public:
  static Simulation& Get();
  // The library meets things in an order that depends on all that it ever held, so an empty world
  // gives way to a new one.
  void BeginAnew();

  void Add(Body& body);
  void Remove(Body& body);
  void Add(HingeJoint& joint) { joints_.push_back(&joint); }
  void Remove(HingeJoint& joint);
  void Forget(Collider& collider);  // it is about to be freed

  void Written(Body& body);            // its transform was
  void Unsettled(Collider& collider);  // its place, its shape or its body may be another
  void Switched(Collider& collider);   // on or off, or what it can meet
  void Disordered() { disordered_ = true; }
  bool moving(const Body& body) const { return moving_ == &body; }

  // Everything that was told above reaches the library.
  void Settle() {
    if (!written_.empty() || !unsettled_.empty()) SettleAll();
  }
  void Step();
  void ShowBetweenSteps(float share);
  void ShowTruth();
  Pose DrawnPose(const Object& object) const;
  void SetDrawnShare(float share) { drawn_share_ = share; }

  // Which layers meet.
  void SetMeeting(const std::array<uint32_t, 32>& layers) { meeting_ = layers; }
  void SetMeeting(int a, int b, bool meet);
  bool meeting(int a, int b) const { return meeting_[a] >> b & 1; }
  bool meeting(const Collider& a, const Collider& b) const { return meeting(a.layer_, b.layer_); }

  const b2BroadPhase& solids() const { return world_.GetContactManager().m_broadPhase; }
  Collider& solid(int proxy) const {
    return ColliderOf(*static_cast<b2FixtureProxy*>(solids().GetUserData(proxy))->fixture);
  }
  const Overlaps& overlaps() const { return overlaps_; }

 private:
  Simulation();
  void SettleAll();
  bool ShouldCollide(b2Fixture* a, b2Fixture* b) override;

  void Settle(Body& body);
  void Settle(Collider& collider);
  static Shape ShapeInFrame(const Collider& collider);
  void PutIntoPlay(Collider& collider);
  void Withdraw(Collider& collider);
  // The library looks for new contacts only after a change of place.
  static void PutInPlace(b2Body& twin) { twin.SetTransform(twin.GetPosition(), twin.GetAngle()); }
  void Order();
  static void Mend(Body& body);
  void Prepare(Body& body);
  void Prepare(HingeJoint& joint);
  void Weigh(Body& body);
  void TakeBack(Body& body);
  void WriteTransform(Body& body, const Body::Place& now);
  static bool IsBetweenSteps(const Body& body);
  static Pose Between(const Body& body, float share);

  b2World world_;
  Overlaps overlaps_;
  Touches touches_;
  std::array<uint32_t, 32> meeting_;
  std::vector<Body*> bodies_;   // parents first
  std::vector<Body*> ordered_;  // keeps its memory
  std::vector<HingeJoint*> joints_;
  std::vector<Body*> written_, shown_;
  std::vector<Collider*> unsettled_, switched_;
  b2Body* ground_;  // what hangs on nothing hangs on this
  Body* moving_ = nullptr;
  float drawn_share_ = 1;  // of the last step
  bool disordered_ = false;
};
