// The last fight after an hour of somebody who presses whatever is at hand.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <random>

#include "engine/animation/animator.h"
#include "engine/engine.h"
#include "engine/graphics/camera.h"
#include "engine/input/input.h"
#include "engine/log.h"
#include "engine/resources/scenes.h"
#include "engine/storage/preferences.h"
#include "game/fight/fenrir_fight.h"
#include "game/fight/garmr.h"
#include "game/fight/monster_spawner.h"
#include "game/fight/recurring_events.h"
#include "game/foundation/renewed.h"
#include "game/hero/hero_controller.h"
#include "game/machines/display.h"
#include "game/machines/use_machine_configuration.h"
#include "game/monsters/monster.h"
#include "game/play/game_flow.h"
#include "game/play/world.h"
#include "game/scrambler/word_scrambler.h"
#include "game/walkthrough/walkthrough.h"
#include "tests/empty_folder.h"

namespace {

// Sets up the fight in the maw with short walkthrough scripts, then steps frames by hand and reads
// the state of the fight, its animators and the camera. Where a test needs a later stage, it sets
// the phase or hands over a word directly instead of playing up to it. Loading the scene again
// stands for leaving and coming back, and what the fight still knows afterwards is a large part of
// what is checked. One test stands apart from the fixture because it needs a save folder and
// several engines in a row.
constexpr float kTick = Walkthrough::kTick;
constexpr int kMinute = 60 * 30;
constexpr int kFlies = 3 * 30;  // frames, at most
// Measured from the position of the fight itself, not from the origin of the world, so it has to
// be added to or compared with that.
constexpr vec2 kBesideHisBoard{7, 0};

struct LastFightTest : testing::Test {
  LastFightTest() {
    World::startSegment = "maw";
    Engine::Begin({.scene = "chapter3", .headless = true});
  }
  ~LastFightTest() override {
    Engine::End();
    std::filesystem::remove(file_);
  }

  std::string Play(const std::string& text) {
    // The stream is a temporary and closes at the end of this statement, so the whole script is in
    // the file before the walkthrough opens it.
    std::ofstream(file_) << text;
    return Walkthrough(Walkthrough::Keys).Play(file_);
  }
  // "again" in the menu, or by way of the title.
  static void ComeBack() {
    World::startSegment = "maw";
    Scenes::Load("chapter3");
    for (int frame = 0; frame < 2 * 30; ++frame) Engine::Frame(kTick);
  }
  static void Tap(const char* key) {
    Input::Play(std::string("0 key ") + key + " tap");
    for (int i = 0; i < 20; ++i) Engine::Frame(kTick);
  }

  // For so many minutes, or until it is over.
  template <class F>
  static void PressAnything(int minutes, F is_over) {
    constexpr const char* kKeys[] = {"D", "D", "D",     "A",     "A",     "W",
                                     "W", "S", "Space", "Space", "Return"};
    // The seed is fixed, so each run presses the same keys in the same order.
    std::minstd_rand random(1);
    auto any = [&random](int count) { return static_cast<int>(random() / 7 % count); };
    for (int frame = 0; frame < minutes * kMinute && !is_over();) {
      std::string key = kKeys[any(std::size(kKeys))];
      Input::Play("0 key " + key + " down");
      int held = 1 + any(30);
      // The held frames count towards the minutes, and is_over is asked only between two presses.
      // The loop can therefore run on for up to a second after either limit.
      frame += held;
      while (held-- > 0) Engine::Frame(kTick);
      Input::Play("0 key " + key + " up");
    }
    while (Display::open || WordScrambler::mScramblerActive) Tap("Escape");
  }

  const std::string file_ = std::filesystem::temp_directory_path() /
                            Log::Join("vellix_fight_", static_cast<int>(getpid()));
};

TEST_F(LastFightTest, CanBeWonByWhoFindsNoWord) {
  EXPECT_EQ(Play("push the o until the engine is running\nwin without a word"), "");
  EXPECT_EQ(Log::errors(), 0);
}

TEST_F(LastFightTest, ShowsHimAboveHisThumbsWhereTheLadderEnds) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  // Puts him straight to the end of the ladder and gives the camera four seconds to come after
  // him.
  World::hero->transform().SetPosition({44, -6});
  for (int frame = 0; frame < 4 * 30; ++frame) Engine::Frame(kTick);
  Camera& camera = *Camera::Main();
  EXPECT_GT(camera.ToViewport(World::hero->transform().position()).y, 0.35f);
  EXPECT_LT(camera.size, 15);
}

TEST_F(LastFightTest, LeadsHimFromHisDarkBoardToTheLever) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  Ref<Object> spark =
      FenrirFight::PreviouslyCreatedInstance()->fenrirAnimator->object().Child("current");
  // It has to be dark beforehand, or the check after the key press would prove nothing.
  ASSERT_FALSE(spark->active());
  Tap("Space");
  EXPECT_TRUE(spark->active());
}

TEST_F(LastFightTest, LetsHimSeeItEatAKindWord) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  Camera& camera = *Camera::Main();
  EXPECT_LT(camera.size, 15);
  // Hands the word to the fight directly, so that no machine has to be worked for it. A camera
  // size under 15 means that it keeps to him, over 19 that it has drawn back.
  FenrirFight::PreviouslyCreatedInstance()->EnqueueWordType(
      {"true", FenrirFight::WordType::GOLDEN});
  for (int frame = 0; frame < 3 * 30; ++frame) Engine::Frame(kTick);
  EXPECT_GT(camera.size, 19) << "all of the arena";
  for (int frame = 0; frame < 12 * 30; ++frame) Engine::Frame(kTick);
  EXPECT_LT(camera.size, 15) << "it goes with him again";
}

// For a monster, in the second phase.
void HoundCalls() {
  // Asks the spawner for a monster and runs frames until the hound is calling, for 20 seconds at
  // most. A failed ASSERT leaves only this function, so the calling test would still go on.
  FenrirFight& fight = *FenrirFight::PreviouslyCreatedInstance();
  fight.SetPhase(2);
  FindAll<SpawnMonstersBossFight>().at(0)->OnTriggerEvent();
  const Animator& hound = *fight.myGarmrController->garmrAnimator;
  for (int frame = 0; frame < 20 * 30 && hound.state() != "calling"; ++frame) Engine::Frame(kTick);
  ASSERT_EQ(hound.state(), "calling");
}

TEST_F(LastFightTest, LetsAMonsterComeThoughItsCallIsCutShort) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  HoundCalls();
  FenrirFight& fight = *FenrirFight::PreviouslyCreatedInstance();
  // Another trigger breaks into the call that HoundCalls has just waited for. The monster must
  // still be on its way a second later.
  fight.myGarmrController->SetGarmrTrigger("throw_letters");
  for (int frame = 0; frame < 30; ++frame) Engine::Frame(kTick);
  EXPECT_TRUE(SpawnMonstersBossFight::AnyOnItsWay());
  SpawnMonstersBossFight& spawner = *FindAll<SpawnMonstersBossFight>().at(0);
  EXPECT_TRUE(spawner.monsterLetters[0]->object().active()) << "one reads who comes";

  // After the stop there is a full minute for whatever is on its way to be done with.
  spawner.Stop();
  for (int frame = 0; frame < 60 * 30; ++frame) Engine::Frame(kTick);
  EXPECT_FALSE(SpawnMonstersBossFight::AnyOnItsWay()) << "or no more letters would fall";
}

// Or it would walk about in the next phase, or in the morning.
TEST_F(LastFightTest, LetsNoMonsterComeThatWasCalledBeforeAGoodWord) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  HoundCalls();
  FenrirFight& fight = *FenrirFight::PreviouslyCreatedInstance();
  // Called directly in place of a good word. The monster called just before must not be on its way
  // any more five seconds later.
  fight.monsterAttacks->GoldenLightCleanup();
  for (int frame = 0; frame < 5 * 30; ++frame) Engine::Frame(kTick);
  EXPECT_FALSE(SpawnMonstersBossFight::AnyOnItsWay());
}

// Each walks all the way, and goes up like any other word.
TEST_F(LastFightTest, LetsMonstersWalkFromTheirDoorIntoATube) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  FenrirFight& fight = *FenrirFight::PreviouslyCreatedInstance();
  fight.SetPhase(2);
  SpawnMonstersBossFight& spawner = *FindAll<SpawnMonstersBossFight>().at(0);
  // Where the walk begins; the way that each monster has made is measured from here.
  float door = spawner.spawnPositionRight->position().x;
  for (const std::string word : {"doom", "hate", "fear"}) {
    // Just one kind is enabled in each round, so it is known which monster the spawner has to
    // send.
    fight.phase2.doomEnabled = word == "doom";
    fight.phase2.hateEnabled = word == "hate";
    fight.phase2.fearEnabled = word == "fear";
    spawner.OnTriggerEvent();
    float nearest = door;
    bool sent = false;
    // Runs until the monster has been seen going up and is gone, or for a minute. Both are needed:
    // before it comes there is no monster either.
    for (int frame = 0; frame < kMinute && !(sent && !Find<Monster>()); ++frame) {
      Engine::Frame(kTick);
      // Put back in each frame, so nothing that happens in the fight can move him from beside his
      // board while the monster walks.
      World::hero->transform().SetPosition(vec2(fight.transform().position()) + kBesideHisBoard);
      Ref<Monster> monster = Find<Monster>();
      if (!monster || monster->word() != word) continue;
      // Keeps the last x at which it was still enabled, so whatever carries it off afterwards
      // doesn't count as walking. It comes from the right, and x falls: from a door at 40 to 22
      // would be 18, more than the 15 asked for.
      if (monster->enabled()) nearest = monster->transform().position().x;
      sent |= monster->object().GetBelow<Animator>()->state() == "sent away";
    }
    EXPECT_TRUE(sent) << word;
    EXPECT_GT(door - nearest, 15) << word;
    EXPECT_FALSE(Find<Monster>()) << word;
    Engine::Frame(kTick);
    EXPECT_FALSE(spawner.monsterLetters[0]->object().active()) << "nobody comes any more";
    spawner.Stop();
  }
}

// A fear waits for him, and a doom howls at him, leaps away, and falls in above him.
TEST_F(LastFightTest, LetsMonstersWaitUntilHeComesUpAgain) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  FenrirFight& fight = *FenrirFight::PreviouslyCreatedInstance();
  fight.SetPhase(2);
  // The state of the animator that shows each of them waiting for him.
  const std::map<std::string, std::string> cries = {{"fear", "screaming"}, {"doom", "howling on"}};
  for (const auto& monster : cries) {
    const std::string &word = monster.first, &cry = monster.second;
    fight.phase2.doomEnabled = word == "doom";
    fight.phase2.fearEnabled = word == "fear";
    fight.phase2.hateEnabled = false;
    SpawnMonstersBossFight& spawner = *FindAll<SpawnMonstersBossFight>().at(0);
    spawner.OnTriggerEvent();
    bool cried = false, fell_in = false, sent = false;
    // Holds him at one place for so many seconds and notes what the monster's animator goes
    // through. The flags are only ever set, so they add up over both calls, and the watch ends
    // early once the monster has been sent away.
    auto watch = [&](vec2 place, int seconds) {
      for (int frame = 0; frame < seconds * 30 && !sent; ++frame) {
        World::hero->transform().SetPosition(vec2(fight.transform().position()) + place);
        Engine::Frame(kTick);
        Ref<Monster> it = Find<Monster>();
        const std::string state = it ? it->object().GetBelow<Animator>()->state() : "";
        cried |= state == cry;
        fell_in |= state == "landing";
        sent |= state == "sent away";
      }
    };
    // First he stays down and far off, where it has to cry but must not be sent away. Only after
    // he is back beside his board may it come to its end.
    watch({32, -6}, 30);
    EXPECT_TRUE(cried && !sent) << word;
    watch(kBesideHisBoard, 30);
    EXPECT_TRUE(sent) << word;
    // Holds in both directions: a doom has to fall in, and a fear must not.
    EXPECT_EQ(fell_in, word == "doom");
    EXPECT_FALSE(HeroController::heroDied);
    spawner.Stop();
    for (int frame = 0; frame < 5 * 30; ++frame) Engine::Frame(kTick);
  }
}

TEST_F(LastFightTest, GoesOnWhereHeLeftIt) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  for (int phase : {3, 4}) {
    FenrirFight::PreviouslyCreatedInstance()->SetPhase(phase);
    ComeBack();
    FenrirFight& fight = *FenrirFight::PreviouslyCreatedInstance();
    EXPECT_EQ(fight.phase(), phase);
    EXPECT_EQ(fight.fenrirAnimator->state(), phase == 3 ? "shut" : "morning");
    // Phase 4 is the one after the last, the victory. There is no board, ladder or bomb to look at
    // any more, so only its number and the maw's state are checked.
    if (phase > FenrirFight::kPhases) continue;
    EXPECT_EQ(fight.useMachineConfigurator->allowedWords, "evil");
    vec2 place = World::hero->transform().position() - fight.transform().position();
    EXPECT_LT(glm::distance(place, kBesideHisBoard), 2);
    EXPECT_TRUE(fight.fenrirAnimator->object().Child("platform ladder")->active());
    for (int frame = 0; frame < 8 * 30; ++frame) {
      // Asked in each frame and not just at the end, so that even a short shaking on the way would
      // be noticed.
      EXPECT_FALSE(World::myHeroController->blockHorizontalMovement) << "nothing shakes him again";
      Engine::Frame(kTick);
    }
    EXPECT_TRUE(fight.gatesAnimator->GetBool("open")) << "all bombs are down";
  }
  // Forgets the fight on purpose: the next start has to be at -1, the value before any phase has
  // begun.
  FenrirFight::Leave();
  ComeBack();
  EXPECT_EQ(FenrirFight::PreviouslyCreatedInstance()->phase(), -1);
}

// He gets up near the lever or the board at which he was last.
TEST_F(LastFightTest, LetsNoDeathBringHimHome) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  FenrirFight& fight = *FenrirFight::PreviouslyCreatedInstance();
  vec2 arena = fight.transform().position();
  // Places are relative to the arena: where he was last of use, and where he should get up. In the
  // first case he was at 42 and has to rise within 2 units of 41.
  const struct {
    int phase;
    vec2 was, gets_up;
  } cases[] = {{1, {42, 0}, {41, 0}},
               {2, {26, -6}, {32, -6}},
               {3, {17, 12.4f}, {29.6f, 12.4f}},
               {3, kBesideHisBoard, {6, 0}}};
  for (const auto& [phase, was, gets_up] : cases) {
    fight.SetPhase(phase);
    // He is left at each place for half a second, so he dies at 30 and not where he was. Getting
    // up near gets_up then shows that the earlier place was remembered.
    for (vec2 place : {was, vec2(30, 0)}) {
      World::hero->transform().SetPosition(arena + place);
      for (int frame = 0; frame < 15; ++frame) Engine::Frame(kTick);
    }
    fight.StartDeathWave();
    ASSERT_TRUE(HeroController::heroDied);
    for (int frame = 0; frame < 9 * 30; ++frame) Engine::Frame(kTick);
    vec2 place = vec2(World::hero->transform().position()) - arena;
    EXPECT_LT(glm::distance(place, gets_up), 2) << was.x;
  }
}

TEST_F(LastFightTest, CountsAGoodWordThatHeDoesntStayToSee) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  FenrirFight& fight = *FenrirFight::PreviouslyCreatedInstance();
  fight.EnqueueWordType({"true", FenrirFight::WordType::GOLDEN, true});
  while (fight.fenrirAnimator->state() != "choking") Engine::Frame(kTick);
  // He leaves as soon as the maw chokes on the word, without waiting for what follows. The new
  // scene has to begin with phase 2 all the same.
  ComeBack();
  EXPECT_EQ(FenrirFight::PreviouslyCreatedInstance()->phase(), 2);
}

// As on a phone, which ends what lies in a pocket. Whoever only looks in changes nothing of it.
TEST(LastFightProgressTest, OutlivesTheGame) {
  const std::string saves = EmptyFolder("saves");
  auto begin = [&saves] {
    Renewed<StoryLife>::BeginAnew();  // what the last run still knew
    Engine::Begin({.scene = "title", .saves = saves, .headless = true});
    for (int frame = 0; frame < 4 * 30; ++frame) Engine::Frame(kTick);
  };
  begin();
  // Gives him the whole story and saves its last place, so that going on from the title leads to
  // the fight in the rounds below.
  GameFlow::Instance()->SetSegmentsAchieved(story::Count());
  GameFlow::Instance()->SaveProgress(story::At(story::Count() - 1));
  Engine::End();
  auto look_in = [&saves] {
    GameFlow::comesAlong = true;
    World::startSegment = "maw";
    Engine::Begin({.scene = "chapter3", .saves = saves, .headless = true});
    for (int frame = 0; frame < 30; ++frame) Engine::Frame(kTick);
    // Only a visitor's phase. If it were saved, one of the rounds below would begin with 3 instead
    // of its own number.
    FenrirFight::PreviouslyCreatedInstance()->SetPhase(3);
    Engine::End();
    GameFlow::comesAlong = false;
  };
  // Each round expects what the one before it left. At first nothing is saved, which gives -1, and
  // the round ends by setting 2. The second finds that 2. The third overwrites it with 5, which
  // has to be taken as 4. Before each of them a visitor looks in.
  for (int phase : {-1, 2, 4}) {
    look_in();
    begin();
    if (phase == 4) Preferences::SetInt("mawPhase", 5);  // by hand: there is none beyond a victory
    Input::Play("0 key Return tap\n4 key Return tap");   // past the title, and on
    for (int frame = 0; frame < 12 * 30; ++frame) Engine::Frame(kTick);
    Ref<FenrirFight> fight = FenrirFight::PreviouslyCreatedInstance();
    ASSERT_TRUE(fight);
    EXPECT_EQ(fight->phase(), phase);
    if (phase < 0) fight->SetPhase(2);
    for (int frame = 0; frame < 30; ++frame) Engine::Frame(kTick);
    Engine::End();
  }
  std::filesystem::remove_all(saves);
}

TEST_F(LastFightTest, ShowsItsOpeningUntilHeHasSeenIt) {
  // In the first round Space must not cut the opening short, so the fight isn't on yet, and 20
  // more seconds let him see the rest. In the second round the same key has to bring the fight on
  // at once.
  for (bool seen : {false, true}) {
    ASSERT_EQ(Play("push the o until the engine is running\nwait until the maw is opening\nwait 2"),
              "");
    Tap("Space");
    for (int frame = 0; frame < 2 * 30; ++frame) Engine::Frame(kTick);
    EXPECT_EQ(FenrirFight::PreviouslyCreatedInstance()->IsOn(), seen);
    if (!seen) EXPECT_EQ(Play("wait 20"), "");
    FenrirFight::Leave();
    ComeBack();
  }
}

TEST_F(LastFightTest, CanBeWonAfterAnHourOfAnything) {
  ASSERT_EQ(Play("push the o until the engine is running\nwait 33"), "");
  auto won = []() -> bool { return World::bossFightWon; };
  // Chance may win the fight or leave it in any state. PressAnything closes an open board or
  // scrambler before it returns, so the walkthrough that has to finish the fight starts with the
  // keys to itself.
  PressAnything(60, won);
  EXPECT_EQ(Play("win the fight"), "");
  EXPECT_EQ(Log::errors(), 0);
}

TEST_F(LastFightTest, EndsWhateverHeDoesWithTheDot) {
  ASSERT_EQ(Play("push the o until the engine is running\nwin the fight\n"
                 "wait until the maw is dotless"),
            "");
  Ref<Animator> maw = FenrirFight::PreviouslyCreatedInstance()->fenrirAnimator;
  Input::Play("0 key A down\n4 key A up");
  for (int frame = 0; frame < 4 * 30; ++frame) Engine::Frame(kTick);
  // After four seconds of walking left he still has to be within the picture, whose left edge is
  // at 0.
  EXPECT_GT(Camera::Main()->ToViewport(World::hero->transform().position()).x, 0.01f);
  auto thrown = [maw] { return maw->state() != "dotless"; };
  PressAnything(3, thrown);
  // If three minutes of chance haven't thrown the dot, the walkthrough does it, so the ending
  // below is reached either way.
  if (!thrown()) EXPECT_EQ(Play("throw the fallen letter to 70"), "");
  for (int i = 0; i < kFlies; ++i) Engine::Frame(kTick);
  EXPECT_EQ(maw->state(), "bright");
  for (int frame = 0; frame < 26 * 30; ++frame) Engine::Frame(kTick);
  // The distance by which he stands to the right of that letter; between 2 and 4 makes him the
  // next thing in the line.
  float behind = World::hero->transform().position().x -
                 maw->object().Child("four/a")->transform().position().x;
  EXPECT_NEAR(behind, 3, 1) << "once there was a HERO";
  EXPECT_EQ(Log::errors(), 0);
}

}  // namespace
