// Short bursts of particles wherever they are wanted, without a new object for each: footprints,
// drops, chips.
//
//   ParticleSpawner prints(footprints->Get<ParticleSystem>());
//   prints.Emit(4, 0.8f, foot->position(), ground);
//   prints.Dispose();                                  when its owner goes
#pragma once
#include <optional>

#include "engine/graphics/particles.h"
#include "game/environment/object_pool.h"

// One of the pool. It is in use as long as its last burst lives, in real time.
class CapusaltedParticelSystem {
 public:
  explicit CapusaltedParticelSystem(Ref<ParticleSystem> ps);
  void Emit(int count, float timeAlive);
  bool IsActive() const;
  CapusaltedParticelSystem Clone() const;
  void Dispose();  // takes its object out of the scene
  Ref<Object> GetGameObject() const;
  Ref<ParticleSystem> GetParticleSystem() const { return mParticleSystem; }

 private:
  Ref<ParticleSystem> mParticleSystem;
  double mLastEmited;
  float mTimeAlive = 0;
};

class ParticleSpawner {
 public:
  // The pool begins with this one and copies it whenever all are busy.
  explicit ParticleSpawner(Ref<ParticleSystem> pm);
  void Emit(int count, float timeAlive, vec3 position, Ref<Transform> parent);
  void Dispose();

 private:
  std::optional<ObjectPool<CapusaltedParticelSystem>> mParticleSystemPool;
};
