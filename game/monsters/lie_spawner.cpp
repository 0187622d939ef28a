#include "game/monsters/lie_spawner.h"

#include "engine/resources/proof.h"
#include "game/monsters/lie.h"

COMPONENTS(LieSpawner);

void LieSpawner::SpawnNewLie() {
  if (!mSpawnLie) mSpawnLie = Run(SpawnLieDelayed());
}

Routine LieSpawner::SpawnLieDelayed() {
  co_await Seconds(mFirstSpawnDelay);
  Ref<Object> made = Instantiate(mLiePrefab, mLieSpawn->position());
  if (!made) co_return;
  Ref<Lie> lie = made->Get<Lie>();
  lie->mLieSpawner = this;
  lie->Run(lie->EnableAllColliders(true, 0, false));  // it stands on its own feet
}

void LieSpawner::Check(Proof& proof) {
  proof.Expect(bool(mLiePrefab), "mLiePrefab", "the template of a Lie");
  proof.Expect(bool(mLieSpawn), "mLieSpawn", "the place where they appear");
}
