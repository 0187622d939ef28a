// RAIN, which lacks a d that hangs beside it, and a t that somebody holds up to it.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/world/world_triggers.h"

namespace {

TEST(LongingTest, LeansToWhatItLacksAsThatComesAndShrinksBackFromAnyOther) {
  World::startSegment = "drain";
  Engine::Begin({.scene = "chapter1", .headless = true});
  while (!World::hero) Walkthrough::Tick();
  Ref<CarvedWord> rain = World::segment->Find("cloud")->Get<CarvedWord>();
  // Twenty ticks give the sprite time to turn before it is read. The remainder folds the angle
  // into -180 to 180, so that 350 reads as -10 and a lean to either side has its own sign.
  auto lean = [&] {
    for (int i = 0; i < 20; ++i) Walkthrough::Tick();
    Ref<Letter> first = rain->letters[1];
    float angle =
        first->masterTransform->object().Child("letter_sprite")->transform().local_angle();
    return std::remainder(angle, 360.0f);
  };
  EXPECT_NEAR(lean(), 0, 3) << "it hangs there, and nobody has pushed the word";
  LetterBehaviour& d = *World::segment->Find("rope")->GetBelow<LetterBehaviour>();
  // Kinematic before it is moved, so that physics doesn't pull the d back while lean() runs its
  // ticks.
  d.MakeKinematic();
  d.transform().Translate({2, 0});
  EXPECT_GT(lean(), 5);
  d.MakeDynamic();
  Ref<Object> t = Instantiate(World::LetterPrefab("t"), rain->gap->position());
  Walkthrough::Tick();
  t->GetBelow<LetterBehaviour>()->Lift(&MakeObject("arm")->transform(), 1);
  // Put at the gap again, because a tick has passed since it was made there.
  t->transform().SetPosition(rain->gap->position());
  EXPECT_LT(lean(), -20);
  Engine::End();
}

}  // namespace
