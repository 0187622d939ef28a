// What turrets and guns shoot with: some bullets that are made once, and fired one after the other.
//
//   "Munition": {"bulletPrefab": "shooters/bullet", "shootPosition": "muzzle"}
//
// A clip or a gun calls Shoot, and a bullet leaves the muzzle upwards, as that is turned. There
// have to be enough of them for four seconds of fire: a bullet in flight is taken back, too.
#pragma once
#include <vector>

#include "engine/resources/template.h"
#include "game/machines/bullet.h"

class Shoot;

class Munition : public Component {
 public:
  // ---- set by the template
  Loaded<Template> bulletPrefab;
  Ref<Transform> shootPosition;      // the muzzle
  Ref<Transform> munitionContainer;  // where they hang; none: here
  int munitionCount = 6;
  float munitionVelocity = 14;  // units a second
  Ref<::Shoot> shootScript;     // the turret,
  bool shootAtTarget = false;   // whose target they follow

  void Shoot();

  void Create() override;
  void Check(Proof& proof) override;

 private:
  std::vector<Ref<Bullet>> munition_;
  size_t next_ = 0;

  BOOST_DESCRIBE_CLASS(Munition, (Component),
                       (bulletPrefab, shootPosition, munitionContainer, munitionCount,
                        munitionVelocity, shootScript, shootAtTarget, Shoot),
                       (), ())
};
