// A gun on two oval wheels ("machines/gun"). A word sets it rolling, to the right, faster and
// faster; it bumps into walls and tries again. Zones along its way lead it through its loading
// station ("machines/loading_station") and to the place where it is armed: see
// ShootMachineConfigurator. From then on it fires whenever something comes past its barrel, and
// whoever bids it move again sees it tug at its place.
#pragma once
#include <string>

#include "engine/animation/animator.h"
#include "engine/object/object.h"

class Audio;
class Munition;

class ShootMachine : public Component {
 public:
  bool weaponActive = false;  // it is armed

  // ---- for its word
  void ActivateMove(bool condition) { moveMachine = condition; }
  void GotToMove(bool condition);
  void PlayMoveSound();
  void PlayStopMoveSound();
  void SetMoveIndex(float moveBlendIndex);  // for its clips: 1 in its station

  // ---- for the zones on its way
  void KeepOnMoving(const std::string& word) {  // whatever becomes of that
    keepOnMoving = true;
    obeyed_ = word;
  }
  void StopAt(vec3 place);
  void Arm();
  void Disarm();  // there is nothing left to fire at

  void DebugWeapon() { Arm(); }  // for whoever tries out a place: armed where it stands
  void SensorTouched();          // something is before its barrel

  void Create() override;
  void Start() override;
  void Frame() override;
  void TriggerEnter(Collider& other) override;
  void Check(Proof& proof) override;

 private:
  void Drive();
  void Tug();
  Routine ActivateBounceBack();
  Routine Shoot();

  Ref<Animator> animator_;
  Ref<Audio> audio_;
  Ref<Munition> munition_;
  bool moveMachine = false, keepOnMoving = false;
  bool bounceBack = false, recoverFromBounce = false;
  float actualSpeed = 0;
  std::string obeyed_;  // the word that it has done with
  Running shooting_;

  BOOST_DESCRIBE_CLASS(ShootMachine, (Component),
                       (weaponActive, ActivateMove, GotToMove, PlayMoveSound, PlayStopMoveSound,
                        SetMoveIndex, DebugWeapon),
                       (), ())
};
