/*
 * Plays bursts of particles from a pool of systems that are used again. ParticleSpawner::Emit
 * drops the entries whose system is gone, takes a free one or a fresh clone, moves it under the
 * wanted parent and sets it off. The time and length kept by that burst then decide when its entry
 * is free again. After Dispose, or once no entry is left, Emit does nothing.
 */
#include "game/environment/particle_spawner.h"

#include <boost/describe/members.hpp>
#include <boost/mp11.hpp>

#include "engine/object/object.h"
#include "engine/time/time.h"

// mTimeAlive is still 0 here, so a new or cloned entry counts as free until its first Emit.
CapusaltedParticelSystem::CapusaltedParticelSystem(Ref<ParticleSystem> ps)
    : mParticleSystem(ps), mLastEmited(Time::real_now()) {}

void CapusaltedParticelSystem::Emit(int count, float timeAlive) {
  if (!mParticleSystem) return;
  mLastEmited = Time::real_now();
  mTimeAlive = timeAlive;
  mParticleSystem->lifetime = timeAlive;
  mParticleSystem->Clear();
  mParticleSystem->Play();
  mParticleSystem->Emit(count);
}

bool CapusaltedParticelSystem::IsActive() const {
  // A burst set off at 10.0 with timeAlive 0.8 is busy until 10.8.
  return Time::real_now() < mLastEmited + mTimeAlive;
}

// Everything that a scene can say about the first one holds for its copy.
CapusaltedParticelSystem CapusaltedParticelSystem::Clone() const {
  if (!mParticleSystem) return CapusaltedParticelSystem(nullptr);
  Ref<Object> object = MakeObject(mParticleSystem->object().name());
  object->SetLayer(mParticleSystem->object().layer());
  object->transform().SetPosition(mParticleSystem->transform().position());
  auto& copy = object->Add<ParticleSystem>();
  using Fields =
      boost::describe::describe_members<ParticleSystem, boost::describe::mod_public |
                                                            boost::describe::mod_inherited>;
  // Copies by member pointer what ParticleSystem describes as public, inherited fields too; a
  // field left out of that description keeps its default in the copy.
  boost::mp11::mp_for_each<Fields>(
      [&](auto field) { copy.*field.pointer = (*mParticleSystem).*field.pointer; });
  return CapusaltedParticelSystem(&copy);
}

void CapusaltedParticelSystem::Dispose() {
  if (mParticleSystem) Destroy(mParticleSystem->object());
  mParticleSystem = nullptr;
}

Ref<Object> CapusaltedParticelSystem::GetGameObject() const {
  return mParticleSystem ? &mParticleSystem->object() : nullptr;
}

ParticleSpawner::ParticleSpawner(Ref<ParticleSystem> pm) {
  mParticleSystemPool.emplace(CapusaltedParticelSystem(pm));
}

void ParticleSpawner::Emit(int count, float timeAlive, vec3 position, Ref<Transform> parent) {
  // A burst goes with the ground that it hangs on.
  auto gone = [](const CapusaltedParticelSystem& burst) { return !burst.GetParticleSystem(); };
  // Has to come before GetNextFree, which clones the front entry and so needs one that exists.
  if (!mParticleSystemPool || !mParticleSystemPool->DropIf(gone)) return;
  CapusaltedParticelSystem& burst = mParticleSystemPool->GetNextFree();
  Ref<Object> object = burst.GetGameObject();
  object->transform().SetPosition(position);
  object->SetParent(parent ? &parent->object() : nullptr);
  burst.Emit(count, timeAlive);
}

void ParticleSpawner::Dispose() {
  if (mParticleSystemPool) mParticleSystemPool->Dispose();
  mParticleSystemPool.reset();
}
