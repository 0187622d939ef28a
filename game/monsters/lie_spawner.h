// Keeps a place supplied with Lies: whenever one has begun to swallow, or is gone, the next comes.
#pragma once
#include <string>

#include "engine/object/object.h"
#include "engine/resources/template.h"

class LieSpawner : public Component {
 public:
  Loaded<Template> mLiePrefab;
  Ref<Transform> mLieSpawn;    // where they appear
  float mFirstSpawnDelay = 2;  // seconds
  float laterDelay = 0;        // before each of the next; none: the same
  float room = 0;              // it waits until no letter lies so near
  std::string enough;          // a letter: none comes as long as there is one of these

  void SpawnNewLie();  // unless one is on its way

  void Start() override { SpawnNewLie(); }
  void Check(Proof& proof) override;

 private:
  Routine SpawnLieDelayed();
  bool IsWanted() const;

  Running mSpawnLie;
  bool began_ = false;

  BOOST_DESCRIBE_CLASS(LieSpawner, (Component),
                       (mLiePrefab, mLieSpawn, mFirstSpawnDelay, laterDelay, room, enough), (), ())
};
