// What only one kind of puzzle can do wrong; that each can be solved is for levels_test.cpp.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "game/hero/hero_controller.h"
#include "game/play/world.h"
#include "game/quotations/quotation_manager.h"
#include "game/walkthrough/walkthrough.h"
#include "game/walkthrough/ways.h"
#include "game/world/world_triggers.h"

namespace {

void Hold(const char* key, const std::function<bool()>& until) {
  Input::Play(Log::Join("0 key ", key, " down"));
  for (int frame = 0; frame < 600 && !until(); ++frame) Engine::Frame(1.0f / 30);
  Input::Play(Log::Join("0 key ", key, " up"));
  ASSERT_TRUE(until());
}

// He has run out of the picture, and doesn't come in on the other side.
TEST(InfinityRoomTest, BeginsAnewWhenHeDiesOnTheWayRound) {
  World::startSegment = "ring";
  Engine::Begin({.scene = "puzzles", .headless = true});
  Engine::Frame(0);
  float inside = FindNamed("entrance")->transform().position().x + 3;
  Hold("D", [&] { return World::hero && World::hero->transform().position().x > inside; });
  Hold("A", [] { return World::myHeroController->forceRunning; });
  HeroController::heroDied = true;
  World::myHeroController->Run(World::myHeroController->KillHero({"idle"}));
  EXPECT_EQ(Walkthrough(Walkthrough::Keys).Play(Way::Find("ring").file), "");
  EXPECT_EQ(Log::errors(), 0);
  Engine::End();
}

TEST(InfinityRoomTest, LosesNobodyBelowItWhileItHasNoEnd) {
  World::startSegment = "ring";
  Engine::Begin({.scene = "puzzles", .headless = true});
  Engine::Frame(0);
  Ref<Object> room = FindNamed("entrance")->parent();
  vec2 middle(room->Child("middle")->transform().position());
  vec2 below(room->Child("net")->transform().position());
  float inside = room->Child("entrance")->transform().position().x + 3;
  Hold("D", [&] { return World::hero && World::hero->transform().position().x > inside; });
  Ref<Transform> letter = World::segment->Find("e")->Child("letter_body")->transform();
  letter->SetPosition(below);
  for (int frame = 0; frame < 4; ++frame) Engine::Frame(1.0f / 30);
  EXPECT_GT(letter->position().y, middle.y - 2);
  World::hero->transform().SetPosition(below);
  for (int frame = 0; frame < 4; ++frame) Engine::Frame(1.0f / 30);
  EXPECT_NEAR(World::hero->transform().position().x, middle.x + 1, 0.2f) << "beside it";
  EXPECT_EQ(Log::errors(), 0);
  Engine::End();
}

TEST(InfinityRoomTest, GoesOnAtTheHeightAtWhichHeLeftIt) {
  World::startSegment = "room";
  Engine::Begin({.scene = "chapter1", .headless = true});
  Engine::Frame(0);
  Ref<Object> room = FindNamed("entrance")->parent();
  float inside = room->Child("entrance")->transform().position().x + 2;
  Hold("D", [&] { return World::hero && World::hero->transform().position().x > inside; });
  for (int frame = 0; frame < 60; ++frame) Engine::Frame(1.0f / 30);
  int found = QuotationManager::getNumberOfFoundQuotes();
  vec2 top(room->Child("right/rungs/top")->transform().position());
  World::hero->transform().SetPosition(top + vec2(1.4f, 0));
  Hold("D", [&] { return QuotationManager::getNumberOfFoundQuotes() > found; });
  EXPECT_EQ(Log::errors(), 0);
  Engine::End();
}

}  // namespace
