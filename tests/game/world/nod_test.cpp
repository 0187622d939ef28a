// The signs of the fire run: a letter that was carried past one.
#include <gtest/gtest.h>

#include "engine/animation/animator.h"
#include "engine/engine.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/world/world_triggers.h"

namespace {

class NodTest : public testing::Test {
 protected:
  NodTest() {
    World::startSegment = "fire";
    Engine::Begin({.scene = "chapter2", .headless = true});
    while (!World::hero) Walkthrough::Tick();
  }
  ~NodTest() override { Engine::End(); }

  // How far the sign's last letter leans back while a letter comes down behind it.
  static float Nods() {
    Ref<Letter> last = World::segment->Find("ope")->Get<CarvedWord>()->letters.back();
    vec2 behind = last->transform().position();
    Instantiate(World::LetterPrefab("h"), vec3(behind + vec2(6, 1.5f), 0));
    float farthest = 0;
    for (int i = 0; i < 45; ++i) {
      Walkthrough::Tick();
      const Object& picture = *last->masterTransform->object().Child("letter_sprite");
      farthest = std::max(farthest, picture.transform().local_angle());
    }
    return farthest;
  }
};

TEST_F(NodTest, ShowsTheWayBackUntilTheWordIsSaid) {
  EXPECT_GT(Nods(), 10);
  World::segment->Find("tails")->Get<Animator>()->SetBool("hope", true);
  for (int i = 0; i < 30; ++i) Walkthrough::Tick();
  EXPECT_LT(Nods(), 1) << "he takes his letter along";
}

}  // namespace
