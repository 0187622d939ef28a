/*
 * Waits out a delay, then until the place is free, makes a Lie there and hands it a way back here,
 * by which it asks for its successor as it starts to absorb.
 */
#include "game/monsters/lie_spawner.h"

#include <algorithm>
#include <utility>

#include "engine/resources/proof.h"
#include "game/monsters/lie.h"
#include "game/words/letter.h"
#include "game/words/word_craft.h"

COMPONENTS(LieSpawner);

void LieSpawner::SpawnNewLie() {
  if (!mSpawnLie) mSpawnLie = Run(SpawnLieDelayed());
}

Routine LieSpawner::SpawnLieDelayed() {
  // The exchange yields the old began_, so the first is never late: with laterDelay at 5, the
  // waits are 2, 5, 5.
  bool later = std::exchange(began_, true) && laterDelay > 0;
  co_await Seconds(later ? laterDelay : mFirstSpawnDelay);
  auto is_wanted = [this] { return IsWanted(); };
  co_await Until(is_wanted);
  Ref<Object> made = Instantiate(mLiePrefab, mLieSpawn->position());
  if (!made) co_return;
  Ref<Lie> lie = made->Get<Lie>();
  lie->mLieSpawner = this;
  lie->Run(lie->EnableAllColliders(true, 0, false));  // it stands on its own feet
}

bool LieSpawner::IsWanted() const {
  // With room at 0 no distance is less, so only enough can hold one back.
  return std::ranges::none_of(WordCraft::segmentLetters, [this](const Ref<Letter>& letter) {
    return letter && (glm::distance(letter->transform().position(), mLieSpawn->position()) < room ||
                      letter->thisLetter == enough);
  });
}

void LieSpawner::Check(Proof& proof) {
  proof.Expect(bool(mLiePrefab), "mLiePrefab", "the template of a Lie");
  proof.Expect(bool(mLieSpawn), "mLieSpawn", "the place where they appear");
}
