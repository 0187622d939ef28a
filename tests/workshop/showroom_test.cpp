/*
 * Plays the workshop scene headless and looks at two of its machines after set times: a lift that
 * lights a lamp, and a button that drops a crate. The fixture begins the engine before each test
 * and ends it afterwards. Both tests also expect that no faults were gathered on the way.
 */
#include "engine/input/input.h"
#include "engine/physics/body.h"
#include "tests/stage.h"

namespace {

// The workshop shows all that the engine can do, so it is played here as it is delivered.
class ShowroomTest : public Stage {
 protected:
  ShowroomTest() { Engine::Begin({.scene = "workshop", .saves = folder_, .headless = true}); }
  ~ShowroomTest() override { Engine::End(); }

  void Play(float seconds) { Frames(static_cast<int>(seconds * 30), 1.0f / 30); }
};

TEST_F(ShowroomTest, TheWordUpLiftsALetterIntoTheLight) {
  Ref<Object> light = FindNamed("lamp")->Child("light");
  // The times add up: the light is looked at after 1, 6 and 14 s.
  Play(1);
  EXPECT_FALSE(light->active());
  Play(5);
  EXPECT_TRUE(light->active());
  Play(8);
  EXPECT_FALSE(light->active()) << "the lift is down again";
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(ShowroomTest, TheButtonDropsACrateThatComesToRest) {
  Input::Play("0 touch 0 down 344 56\n0.1 touch 0 up");
  Play(1);
  Ref<Object> crate = FindNamed("crate(Clone)");
  ASSERT_TRUE(crate);
  // It must be awake first, or being asleep later would not show that it came to rest.
  EXPECT_FALSE(crate->Get<Body>()->asleep());
  Play(5);
  EXPECT_TRUE(crate->Get<Body>()->asleep());
  EXPECT_EQ(faults, std::vector<std::string>());
}

}  // namespace
