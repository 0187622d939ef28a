// Bodies that something holds: where they land, or while a clip plays.
#include "engine/physics/collider.h"
#include "game/play/world.h"

namespace {

// Below a body that stays where it lands.
class CollisionEvents : public Component {
 public:
  bool makeKinematic = false;
  float waitForMakeKinematic = 0;  // seconds; 0: the usual time

  void MakeKinematik() {
    if (body_) body_->StandStill();
  }

  void Create() override {
    if (object().parent()) body_ = object().parent()->Get<Body>();
    object().SetLayer(World::fallen_letter);
    if (waitForMakeKinematic == 0) waitForMakeKinematic = kUsualWait;
  }
  void ContactBegin(const Contact& contact) override {
    const Object& other = contact.other.object();
    if (!makeKinematic || other.tag() == "Player") return;
    Ref<Body> holder = other.parent() ? other.parent()->Get<Body>() : nullptr;
    if (other.tag() == "ground" || (holder && holder->kinematic))
      CallIn(waitForMakeKinematic, &CollisionEvents::MakeKinematik);
  }

 private:
  static constexpr float kUsualWait = 0.2f;

  Ref<Body> body_;

  BOOST_DESCRIBE_CLASS(CollisionEvents, (Component),
                       (makeKinematic, waitForMakeKinematic, MakeKinematik), (), ())
};

// Lets clips hold bodies and let them go.
class AnimationPhysicsEvent : public Component {
 public:
  bool m_OnlyFirst = true;  // its own, or the first below it

  void RigidToKinematic() { HoldAll(true); }
  void RigidToDynamic() { HoldAll(false); }

  void Create() override {
    if (!m_OnlyFirst) bodies_ = object().GetAllBelow<Body>();
    else if (Ref<Body> first = object().GetBelow<Body>()) bodies_ = {first};
  }

 private:
  void HoldAll(bool kinematic) {
    for (const Ref<Body>& body : bodies_) {
      if (!body) continue;
      body->StandStill();
      body->kinematic = kinematic;
    }
  }

  std::vector<Ref<Body>> bodies_;

  BOOST_DESCRIBE_CLASS(AnimationPhysicsEvent, (Component),
                       (m_OnlyFirst, RigidToKinematic, RigidToDynamic), (), ())
};

COMPONENTS(CollisionEvents, AnimationPhysicsEvent);

}  // namespace
