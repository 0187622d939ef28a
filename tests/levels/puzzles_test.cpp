// What only one kind of puzzle can do wrong; that each can be solved is for levels_test.cpp.
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "game/hero/hero_controller.h"
#include "game/machines/strap.h"
#include "game/platform/quotation_manager.h"
#include "game/play/world.h"
#include "game/walkthrough/walkthrough.h"
#include "game/walkthrough/ways.h"
#include "game/world/trigger.h"
#include "game/world/world_triggers.h"

namespace {

// Presses the key until the condition is met, for at most 600 frames, which are 20 seconds. The
// release is sent before the assertion, so a failure doesn't leave the key held for what comes
// next.
void Hold(const char* key, const std::function<bool()>& until) {
  Input::Play(Log::Join("0 key ", key, " down"));
  for (int frame = 0; frame < 600 && !until(); ++frame) Engine::Frame(1.0f / 30);
  Input::Play(Log::Join("0 key ", key, " up"));
  ASSERT_TRUE(until());
}

class InfinityRoomTest : public testing::Test {
 protected:
  ~InfinityRoomTest() override {
    EXPECT_EQ(Log::errors(), 0);
    Engine::End();
  }
  void Enter(const char* scene, const char* segment) {
    World::startSegment = segment;
    Engine::Begin({.scene = scene, .headless = true});
    Engine::Frame(0);
    room = FindNamed("entrance")->parent();
    float inside = room->Child("entrance")->transform().position().x + 3;
    Hold("D", [&] { return World::hero && World::hero->transform().position().x > inside; });
  }
  vec2 PlaceOf(const char* part) const { return room->Child(part)->transform().position(); }
  static void Frames(int count) {
    while (count-- > 0) Engine::Frame(1.0f / 30);
  }

  Ref<Object> room;
};

// He has run out of the picture, and doesn't come in on the other side.
TEST_F(InfinityRoomTest, BeginsAnewWhenHeDiesOnTheWayRound) {
  Enter("puzzles", "ring");
  // The errand's runs are no longer 0 once the way round has begun; that is the moment at which he
  // has to die.
  Hold("A", [] { return World::myHeroController->errand().runs != 0; });
  HeroController::heroDied = true;
  World::myHeroController->Run(World::myHeroController->KillHero({"idle"}));
  // Play gives back an empty text when the whole way could be walked, else the reason; so the room
  // has to be solvable again after his death.
  EXPECT_EQ(Walkthrough(Walkthrough::Keys).Play(Way::Find("ring").file), "");
}

TEST_F(InfinityRoomTest, LosesNobodyBelowItWhileItHasNoEnd) {
  Enter("puzzles", "ring");
  vec2 middle = PlaceOf("middle"), below = PlaceOf("net");
  Ref<Transform> letter = World::segment->Find("e")->Child("letter_body")->transform();
  // Letter and hero are put straight onto the net under the room, as if they had fallen. Four
  // frames later the letter has to be near the middle again, no more than 2 below it.
  letter->SetPosition(below);
  Frames(4);
  EXPECT_GT(letter->position().y, middle.y - 2);
  World::hero->transform().SetPosition(below);
  Frames(4);
  EXPECT_NEAR(World::hero->transform().position().x, middle.x + 1, 0.2f) << "beside it";
}

TEST_F(InfinityRoomTest, LetsHimFallWhenItEndsWhileHePassesAPortal) {
  Enter("puzzles", "ring");
  Hold("A", [] { return World::myHeroController->errand().runs != 0; });
  room->Send("DeactivateInfinityRoom");
  // The room was ended while he was still being led. Once that is over the net must no longer
  // catch him.
  Hold("A", [] { return World::myHeroController->errand().runs == 0; });
  EXPECT_FALSE(room->Child("net")->Get<Collider>()->enabled());
}

TEST_F(InfinityRoomTest, GoesOnAtTheHeightAtWhichHeLeftIt) {
  Enter("chapter1", "room");
  Frames(60);
  // Only a quote more than before counts, since some may have been found already.
  int found = QuotationManager::getNumberOfFoundQuotes();
  World::hero->transform().SetPosition(PlaceOf("right/rungs/top") + vec2(1.4f, 0));
  Hold("D", [&] { return QuotationManager::getNumberOfFoundQuotes() > found; });
}

// A letter that swings, and the river that its word drains.
class SwingingLetterTest : public testing::Test {
 protected:
  SwingingLetterTest() {
    World::startSegment = "drain";
    Engine::Begin({.scene = "chapter1", .headless = true});
    Pass(60);
  }
  ~SwingingLetterTest() override {
    EXPECT_EQ(Log::errors(), 0);
    Engine::End();
  }
  static void Pass(int frames) {
    while (frames-- > 0) Engine::Frame(1.0f / 30);
  }
};

TEST_F(SwingingLetterTest, TakesAlongWhoJumpsAtItAndNobodyWhoRunsBelow) {
  float there = World::segment->Find("rope")->transform().position().x;
  auto hangs = [] { return World::myHeroController->Is(Hero::Way::Rope); };
  // The second half ends the run when he is past the rope, so that the assertion can tell running
  // below it from hanging on it.
  Hold("D", [&] { return hangs() || World::hero->transform().position().x > there + 1.5f; });
  ASSERT_FALSE(hangs());
  Pass(15);
  // He turns back and jumps a tenth of a second later; half a second in all has to be enough to
  // catch it.
  Input::Play("0 key A down\n0.1 key W down");
  Pass(15);
  EXPECT_TRUE(hangs());
  Input::Play("0 key A up\n0 key W up");
  Pass(1);
}

TEST_F(SwingingLetterTest, ReachesItsWordInARoughRhythmAndNotByAHeldKey) {
  auto hangs = [] { return World::myHeroController->Is(Hero::Way::Rope); };
  // D stays down for the ten seconds that follow, and he has to hang there still: a held key
  // doesn't bring him to the word.
  Input::Play("0.5 key D down\n1.7 key W tap");
  Pass(300);
  ASSERT_TRUE(hangs());
  Input::Play("0 key D up");
  // Each push holds a key for 0.9 of the second that its 30 frames last, A and D in turn, and ten
  // pushes are the most he may need.
  for (int push = 0; push < 10 && hangs(); ++push) {
    const char* key = push % 2 == 0 ? "A" : "D";
    Input::Play(Log::Join("0 key ", key, " down\n0.9 key ", key, " up"));
    Pass(30);  // a quarter faster than it swings
  }
  EXPECT_FALSE(hangs());
  EXPECT_FALSE(World::raining);
}

// It hangs where he has to jump over the T.
TEST_F(SwingingLetterTest, LetsHimThroughWhileItsWordStands) {
  vec2 gap = World::segment->Find("cloud")->Child("gap")->transform().position();
  World::segment->Find("rope")->Child("letter/letter_body")->transform().SetPosition(gap);
  Transform& he = World::hero->transform();
  float ground = he.position().y;
  he.SetPosition(vec2(gap.x - 0.4f, ground));
  Pass(30);
  ASSERT_FALSE(World::raining);
  Input::Play("0 key W down\n0.4 key W up");
  // Twelve frames are the 0.4 seconds of the press; by then he has to be more than 2 above the
  // ground, letter or not.
  Pass(12);
  EXPECT_GT(he.position().y, ground + 2);
}

// Or a lever seems to do nothing.
TEST_F(SwingingLetterTest, HasARiverThatTurnsAtOnce) {
  Ref<Object> river = World::segment->Find("cloud")->Child("river");
  auto open = [&](bool opens) { river->Get<Animator>()->SetBool("activate", opens); };
  auto height = [&] { return river->Child("water")->transform().position().y; };
  float dry = 0;
  // Two seconds open give the low water. Then it rises for 50 frames, and four frames after the
  // next opening it must already be lower than it had risen.
  open(true), Pass(60), dry = height();
  open(false), Pass(50);
  float risen = height();
  ASSERT_GT(risen, dry + 0.5f);
  open(true), Pass(4);
  EXPECT_LT(height(), risen);
}

// He waits at it until it lets him in, and is quicker than anybody who has to think.
TEST(HammerTest, LetsNobodyThroughWhomNoWordHelps) {
  constexpr float kHammer = 9.5f;  // from before it to behind it
  for (float before : {31.0f, 55.0f}) {
    World::startSegment = "stop";
    World::startPlace = before;
    Engine::Begin({.scene = "chapter2", .headless = true});
    for (int i = 0; i < 90; ++i) Walkthrough::Tick();
    Input::Play("0 key D down");
    float behind = World::hero->transform().position().x + kHammer;
    // False as soon as he is gone or has come past the hammer. In both cases the loop ends early,
    // and heroDied tells which it was.
    auto tries = [&] { return World::hero && World::hero->transform().position().x < behind; };
    for (int i = 0; i < 240 && !Hero::heroDied && tries(); ++i) Walkthrough::Tick();
    Input::Play("0 key D up");
    Walkthrough::Tick();
    EXPECT_TRUE(Hero::heroDied) << "from " << before;
    Engine::End();
  }
}

// A key that is held all the time leads him neither past a birth nor out of its picture.
TEST(OnlookerTest, StrollsOnInOnePictureWithWhatHeSees) {
  World::startSegment = "drop";
  Engine::Begin({.scene = "chapter1", .headless = true});
  Input::Play("0.5 key D down");
  auto born = [] {
    return World::segment->Find("hound")->Get<Animator>()->state() == "getting up";
  };
  // Keeps the last x at which he still moved freely, so what is measured at the end is how far he
  // went under blockMovent.
  float from = 0;
  for (int i = 0; i < 600 && !(World::hero && born()); ++i) {
    Walkthrough::Tick();
    if (World::hero && !World::myHeroController->blockMovent)
      from = World::hero->transform().position().x;
  }
  const vec2 him = World::hero->transform().position();
  const vec2 word = World::segment->Find("hound")->transform().position();
  EXPECT_GT(him.x, from + 5);
  EXPECT_TRUE(Camera::Main()->view().Contains(him));
  EXPECT_TRUE(Camera::Main()->view().Contains(word));
  Input::Play("0 key D up");
  Walkthrough::Tick();
  Engine::End();
}

// Else it would slide into the teeth, and make a strap before he has seen it.
TEST(FallenSTest, LiesOnLevelGround) {
  World::startSegment = "trap";
  Engine::Begin({.scene = "chapter1", .headless = true});
  auto pass = [](float seconds) {
    for (; seconds > 0; seconds -= Walkthrough::kTick) Walkthrough::Tick();
  };
  pass(3);
  Ref<Object> trap = World::segment->Find("trap");
  trap->Get<Strap>()->ActivateLetterSAtOnce();
  pass(3);
  Ref<Object> s = trap->Get<Trigger>()->triggerObjects[0];
  ASSERT_TRUE(s);
  float lies = s->transform().position().x;
  // Unhindered it would be 6 units away after 6 seconds; it may come no further than 1.
  s->Get<Body>()->velocity.x = 1;
  pass(6);
  // The Ref is asked again, for the letter may have been destroyed in the meantime.
  ASSERT_TRUE(s);
  EXPECT_NEAR(s->transform().position().x, lies, 1);
  Engine::End();
}

}  // namespace
