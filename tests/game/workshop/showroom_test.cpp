/*
 * Runs the real workshop scene without a window and plays it by scripted input. Each test finds
 * objects by name, lets some seconds pass, and checks what the player would notice. Most of them
 * end by checking that no faults were gathered on the way.
 */
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/physics/body.h"
#include "engine/ui/image.h"
#include "tests/playground.h"

namespace {

// The workshop shows all that the engine can do, so it is played here as it is delivered.
class ShowroomTest : public Playground {
 protected:
  ShowroomTest() { Engine::Begin({.scene = "workshop", .saves = folder_, .headless = true}); }
  // Runs before Playground's own destructor, so the engine ends while folder_, where it saves,
  // still exists.
  ~ShowroomTest() override { Engine::End(); }

  // Steps at 30 frames a second, so half a second is 15 frames; a part of a frame is dropped.
  void Play(float seconds) { Frames(static_cast<int>(seconds * 30), 1.0f / 30); }
};

TEST_F(ShowroomTest, TheWordUpLiftsALetterIntoTheLight) {
  Ref<Object> light = FindNamed("lamp")->Child("light");
  Play(1);
  EXPECT_FALSE(light->active());
  Play(5);
  EXPECT_TRUE(light->active());
  Play(8);
  EXPECT_FALSE(light->active()) << "the lift is down again";
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(ShowroomTest, TheButtonDropsACrateThatComesToRest) {
  // Each line of a script begins with its time in seconds, counted from this call.
  Input::Play("0 touch 0 down 1126 668\n0.1 touch 0 up");
  Play(1);
  Ref<Object> crate = FindNamed("crate(Clone)");
  ASSERT_TRUE(crate);
  EXPECT_FALSE(crate->Get<Body>()->asleep());
  Play(5);
  EXPECT_TRUE(crate->Get<Body>()->asleep());
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(ShowroomTest, ACrateHangsOnToThePointer) {
  Ref<Transform> crate = FindNamed("crate")->transform();
  Play(1);
  vec2 pixel = Camera::Main()->ToScreen(crate->position());
  Input::Play(
      Log::Join("0 mouse ", pixel.x, " ", pixel.y, "\n0 key Mouse0 down\n0.1 mouse 640 460"));
  Play(0.5f);
  // The crate hangs with its middle one unit above the pointer, so the point a unit below it is
  // compared, to within 5 pixels.
  vec2 place = Camera::Main()->ToScreen(crate->position() - vec3(0, 1, 0));
  EXPECT_NEAR(place.x, 640, 5);
  EXPECT_NEAR(place.y, 460, 5);
  Input::Play("0 key Mouse0 up");
  Play(1);
  EXPECT_LT(crate->position().y, 0) << "it falls again";
}

TEST_F(ShowroomTest, EveryDeviceMovesTheHero) {
  Ref<Transform> hero = FindNamed("hero")->transform();
  Ref<Image> prompt = FindNamed("prompts")->Child("walk")->Get<Image>();
  Play(1);
  // The order matters: the pad changes the prompt, and the finger after it has to bring the keys
  // back, though the pad is still connected.
  struct {
    const char *device, *begin, *end;
    int way;
    const char* prompt;
  } cases[] = {
      {"keyboard", "0 key D down", "0 key D up", 1, "walk_keys"},
      {"pad", "0 pad connect Some Pad\n0.1 axis LeftX -1", "0 axis LeftX 0", -1, "walk_pad"},
      {"finger", "0 touch 0 down 112 84\n0.1 touch 0 move 160 84", "0 touch 0 up", 1, "walk_keys"},
      {"mouse", "0 mouse 112 84\n0 key Mouse0 down\n0.1 mouse 40 84", "0 key Mouse0 up", -1,
       "walk_keys"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.device);
    float from = hero->position().x;
    Input::Play(c.begin);
    Play(0.5f);
    // The sign turns a walk to the left into a gain: from 3 to 2 with way -1 gives 1.
    EXPECT_GT((hero->position().x - from) * c.way, 0.5f);
    EXPECT_EQ(prompt->sprite->path(), std::string("prompts/") + c.prompt);
    Input::Play(c.end);
    // Gives the hero time to come to a stop before his place is noted; the next 0.2 seconds must
    // not move him.
    Play(0.2f);
    from = hero->position().x;
    Play(0.2f);
    EXPECT_NEAR(hero->position().x, from, 0.01f);
  }
  EXPECT_EQ(faults, std::vector<std::string>());
}

}  // namespace
