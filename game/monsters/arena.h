// Where the last fight takes place, as its monsters know it, and what the fight expects of them.
#pragma once
#include "engine/animation/animator.h"
#include "engine/resources/template.h"

class Intervall;

class Arena : public Component {
 public:
  Ref<Animator> gatesAnimator;
  Ref<Intervall> underground;        // the tunnel below the ground
  Ref<Intervall> platformIntervall;  // what lies above it
  Loaded<Template> omen;             // lies where somebody is about to fall in

  void OpenGates() { gatesAnimator->SetBool("open", true); }
  void CloseGates() { gatesAnimator->SetBool("open", false); }

  bool IsUnderground(vec2 place) const;
  bool IsOnPlatform(vec2 place) const;

  void Check(Proof& proof) override;

 private:
  BOOST_DESCRIBE_CLASS(Arena, (Component),
                       (gatesAnimator, underground, platformIntervall, omen, OpenGates, CloseGates),
                       (), ())
};

class EndFightMonsterInterface {
 public:
  virtual ~EndFightMonsterInterface() = default;
  virtual void OnSpawned(Arena& fight) = 0;  // it is there, and begins to fight
  virtual void OnTeleporting() = 0;          // it has come to its tube, and hurts nobody
  virtual void GoToTeleporter(Transform& target) = 0;
};
