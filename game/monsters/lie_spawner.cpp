#include "game/monsters/lie_spawner.h"

#include "engine/resources/proof.h"
#include "game/monsters/lie.h"

COMPONENTS(LieSpawner);

void LieSpawner::SpawnNewLie() {
  if (!mSpawnLie) mSpawnLie = Run(SpawnLieDelayed());
}

Routine LieSpawner::SpawnLieDelayed() {
  co_await Seconds(mFirstSpawnDelay);
  if (Ref<Object> lie = Instantiate(mLiePrefab, mLieSpawn->position()))
    lie->Get<Lie>()->mLieSpawner = this;
}

void LieSpawner::Check(Proof& proof) {
  proof.Expect(bool(mLiePrefab), "mLiePrefab", "the template of a Lie");
  proof.Expect(bool(mLieSpawn), "mLieSpawn", "the place where they appear");
}
