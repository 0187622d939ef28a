// RAIN, which lacks a d, and a t that somebody holds up to it.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/words/carved_word.h"
#include "game/words/letter.h"
#include "game/words/letter_behaviour.h"
#include "game/world/world_triggers.h"

namespace {

TEST(LongingTest, ShrinksBackFromALetterThatItDoesntLack) {
  World::startSegment = "drain";
  Engine::Begin({.scene = "chapter1", .headless = true});
  while (!World::hero) Walkthrough::Tick();
  Ref<CarvedWord> rain = World::segment->Find("cloud")->Get<CarvedWord>();
  auto lean = [&] {
    for (int i = 0; i < 20; ++i) Walkthrough::Tick();
    Ref<Letter> first = rain->letters[1];
    return first->masterTransform->object().Child("letter_sprite")->transform().local_angle();
  };
  float longs = lean();
  Ref<Object> t = Instantiate(World::LetterPrefab("t"), rain->gap->position());
  Walkthrough::Tick();
  t->GetBelow<LetterBehaviour>()->Lift(&MakeObject("arm")->transform(), 1);
  t->transform().SetPosition(rain->gap->position());
  EXPECT_GT(std::remainder(longs, 360), 1) << "the d hangs to its left";
  EXPECT_LT(std::remainder(lean(), 360), -20);
  Engine::End();
}

}  // namespace
