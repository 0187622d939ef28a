/*
 * Checks how many particles live at a given time, where they go and which random numbers they use
 * up. Every test builds its system from a few JSON fields, lets frames of 0.02 s pass or simulates
 * directly, and then looks at the living particles.
 */
#include "engine/graphics/particles.h"

#include "engine/random.h"
#include "engine/resources/template.h"
#include "tests/playground.h"

namespace {

class ParticlesTest : public Playground {
 protected:
  // Wraps the fields into a template and places one instance at x = 3. A round lasts 1 s unless
  // the fields name a duration. The reference dies with the object, so a test in which the object
  // removes itself has to hold a Ref.
  ParticleSystem& Make(const std::string& fields) {
    Give("templates/cloud.json",
         R"({"name": "cloud", "ParticleSystem": {)" + fields +
             (fields.find("duration") == fields.npos ? R"(, "duration": 1}})" : "}}"));
    Ref<Object> object = Instantiate(Load<Template>("cloud"), {3, 0, 0});
    Resources::UnloadUnused();
    return *object->Get<ParticleSystem>();
  }
  static int Living(ParticleSystem& system) { return static_cast<int>(system.particles().size()); }
};

TEST_F(ParticlesTest, AsManyComeAsAreAskedFor) {
  ParticleSystem& stream = Make(R"("rate": 100, "lifetime": 0.2, "count": 50)");
  // Five frames are 0.1 s, which at 100 a second makes 10. Later births and deaths balance at 100
  // * 0.2 = 20.
  Frames(5);
  EXPECT_EQ(Living(stream), 10);
  Frames(50);
  EXPECT_NEAR(Living(stream), 20, 1) << "as many go as come";
  stream.count = 8;
  Frames(20);
  EXPECT_EQ(Living(stream), 8);
  stream.emission = false;
  stream.Emit(3);
  EXPECT_EQ(Living(stream), 8) << "there is no room for more";
  Frames(11);
  EXPECT_EQ(Living(stream), 0);
  stream.Emit(3);
  Time::SetScale(0);
  Frames(20);
  EXPECT_EQ(Living(stream), 3) << "time stands still";
}

TEST_F(ParticlesTest, BurstsComeInEveryRound) {
  ParticleSystem& pulse =
      Make(R"("lifetime": 0.1, "bursts": [{"time": 0, "count": 4}, {"time": 0.5, "count": 7}])");
  std::string counts;
  // One pass takes 25 frames, or 0.5 s, so two passes make a round. The first count catches a
  // burst just born, the second comes after its 0.1 s of life.
  for (int i = 0; i < 8; ++i) {
    Frames(1);
    counts += std::to_string(Living(pulse)) + " ";
    Frames(24);
    counts += std::to_string(Living(pulse)) + " ";
  }
  EXPECT_EQ(counts, "4 0 7 0 4 0 7 0 4 0 7 0 4 0 7 0 ");
}

TEST_F(ParticlesTest, AOneShotTakesItsObjectAlong) {
  Ref<ParticleSystem> puff = Make(R"("lifetime": [0.1, 0.3], "bursts": [{"time": 0.04, "count": 9}],
                                     "loop": false, "duration": 0.06, "removesItself": true)");
  // The emitting time of 0.06 s is over, but the particles still live, so the object has to stay
  // until the last one is gone.
  Frames(8);
  EXPECT_EQ(Living(*puff), 9);
  EXPECT_FALSE(puff->playing());
  Frames(12);
  EXPECT_FALSE(puff);
}

TEST_F(ParticlesTest, PlaybackIsAdvancedAndTheSameSeedRepeatsIt) {
  auto run = [this] {
    Whim::Seed(7);
    ParticleSystem& snow = Make(R"("rate": 50, "lifetime": [1, 2], "area": [10, 0],
                                   "velocity": [0, -1], "scatter": [0, 1], "wander": 1)");
    snow.Simulate(100);
    std::string places;
    for (const Particle& flake : snow.particles())
      places += Log::Join(flake.position.x, " ", flake.position.y, "\n");
    // 50 a second with a mean life of 1.5 s gives 75.
    EXPECT_NEAR(Living(snow), 75, 15) << "a field that has long been falling";
    return places;
  };
  EXPECT_EQ(run(), run());
}

TEST_F(ParticlesTest, RainChangesNoLotOfThePlay) {
  auto lots = [this](int drops) {
    Random::Seed(3);
    Make(R"("lifetime": [1, 2], "scatter": [0, 1], "angle": [0, 360])").Emit(drops);
    return Random::Int(0, 1 << 30);
  };
  EXPECT_EQ(lots(0), lots(5));
}

TEST_F(ParticlesTest, VelocitiesCanBeWritten) {
  ParticleSystem& bubbles = Make(R"("lifetime": 9, "velocity": [0, 2], "gravity": [0, -10])");
  bubbles.transform().SetLocalScale(vec2(-1, 1));
  bubbles.Emit(2);
  for (Particle& bubble : bubbles.particles()) {
    EXPECT_EQ(bubble.velocity, vec2(0, 2));
    bubble.velocity = {5, 0};
  }
  bubbles.transform().SetPosition(vec2(100, 0));
  // In 0.2 s a speed of 5 leads from 3 to 4. Neither the mirrored scale nor the move to 100 may
  // touch a bubble already on its way.
  Frames(10);
  EXPECT_NEAR(bubbles.particles()[1].position.x, 4, 1e-4f) << "they stay in the world";
  EXPECT_NEAR(bubbles.particles()[1].velocity.y, -2, 1e-4f);
}

}  // namespace
