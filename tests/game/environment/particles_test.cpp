/*
 * Counts the particle systems a ParticleSpawner keeps while bursts overlap, end, or lose the
 * ground they were attached to. The spawner starts with one system, copies it when none is idle,
 * and takes them all along on Dispose.
 */
#include "game/environment/particle_spawner.h"

#include "tests/playground.h"

namespace {

class ParticleSpawnerTest : public Playground {
 protected:
  ParticleSpawnerTest() {
    Ref<Object> foot = MakeObject("print");
    first = foot->Add<ParticleSystem>();
    first->size = 0.7f;
    first->emission = false;
  }
  // Copies keep the name of the first, so this counts both.
  static size_t Prints() {
    size_t count = 0;
    for (const auto& particles : FindAll<ParticleSystem>())
      count += particles->object().name() == "print";
    return count;
  }
  Ref<ParticleSystem> first;
};

TEST_F(ParticleSpawnerTest, BurstsAreUsedAgainOnceTheyAreOver) {
  ParticleSpawner prints(first);
  for (int i = 0; i < 3; ++i) {
    prints.Emit(4, 1, vec3(i, 0, 0), nullptr);
    Frames(1, 0.1f);
  }
  // The bursts start 0.1 seconds apart and overlap, so the first system needs two copies.
  EXPECT_EQ(Prints(), 3u);
  for (const auto& particles : FindAll<ParticleSystem>()) {
    EXPECT_EQ(particles->particles().size(), 4u);
    EXPECT_EQ(particles->size, Range(0.7f)) << "a copy looks like the first";
  }
  Frames(20, 0.1f);
  prints.Emit(4, 1, vec3(9, 0, 0), nullptr);
  EXPECT_EQ(Prints(), 3u);
  EXPECT_EQ(first->transform().position().x, 9);
  prints.Dispose();
  Frames(1);
  EXPECT_EQ(Prints(), 0u);
  // No check follows: emitting after Dispose just has to come through without a crash.
  prints.Emit(4, 1, vec3(0), nullptr);
}

TEST_F(ParticleSpawnerTest, AFootGoesOnPrintingWhenItsGroundIsGone) {
  ParticleSpawner prints(first);
  Ref<Object> ground = MakeObject("ground");
  prints.Emit(1, 1, vec3(0), ground->transform());
  prints.Emit(1, 1, vec3(0), nullptr);
  // The first system is attached to the ground and goes with it, leaving the copy. That one is
  // still busy, so the next burst needs a new system although the original is gone.
  Destroy(ground);
  Frames(1);
  EXPECT_EQ(Prints(), 1u);
  prints.Emit(1, 1, vec3(0), nullptr);
  EXPECT_EQ(Prints(), 2u);
}

}  // namespace
