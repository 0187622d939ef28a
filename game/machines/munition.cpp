/*
 * Makes its bullets once, in Create, and fires them in turn, so that Shoot never has to
 * instantiate one. With a munitionCount of 3 the shots take bullets 0, 1, 2 and then 0 again,
 * whether or not that one is still flying.
 */
#include "game/machines/munition.h"

#include "engine/resources/limits.h"
#include "engine/resources/proof.h"
#include "game/machines/turret.h"

COMPONENTS(Munition);
const Limits<Munition> limits{{"munitionCount", 1, 100}};

void Munition::Create() {
  Ref<Object> holder = munitionContainer ? munitionContainer->object() : object();
  // Without a bulletPrefab the list stays empty, which Check reports.
  while (bulletPrefab && std::ssize(munition_) < munitionCount) {
    Ref<Object> bullet = Instantiate(bulletPrefab, holder->transform().position());
    bullet->SetParent(holder);
    munition_.push_back(bullet->Get<Bullet>());
    munition_.back()->ResetBullet();
  }
}

void Munition::Check(Proof& proof) {
  proof.Expect(!munition_.empty(), "bulletPrefab", "a template with a Bullet");
  proof.Expect(!!shootPosition, "shootPosition", "the muzzle");
  proof.Expect(!shootAtTarget || shootScript, "shootScript", "the turret whose target they follow");
}

void Munition::Shoot() {
  Ref<Transform> target = shootAtTarget && shootScript ? shootScript->Aim() : nullptr;
  munition_.at(next_)->Fly(*shootPosition, munitionVelocity, target);
  next_ = (next_ + 1) % munition_.size();
}
