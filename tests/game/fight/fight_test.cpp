/*
 * Plays the boss fight in its arena and checks how the beast answers words, throws bombs, strikes
 * and offers help. FightTest builds the arena and puts it into its first phase with the strikes
 * switched off, so a test about strikes has to switch them on itself. Typically a word is queued,
 * time passes until the animator reaches a state, and then the phase, the gates, the letters or
 * the hero are looked at. The hero's death, the word lists and the developer flag are static, so
 * the order in which a test sets them matters. HoundTest needs no arena, just some ground.
 */
#include "game/fight/fenrir_fight.h"

#include <map>
#include <set>

#include "game/environment/danger.h"
#include "game/fight/garmr.h"
#include "game/fight/recurring_events.h"
#include "game/fight/tubes.h"
#include "game/foundation/developer_cfg.h"
#include "game/machines/lever.h"
#include "game/machines/use_machine.h"
#include "game/machines/use_machine_configuration.h"
#include "game/monsters/hate_monster.h"
#include "game/play/world.h"
#include "tests/game/hero/hero_stage.h"

namespace {

// The arena alone. Its levers are over already.
struct FightTest : HeroStage {
  // The levers are made before the arena, activated and then disabled, so that the fight finds
  // them done with and they do nothing more of their own.
  FightTest() {
    for (const char* name : {"first lever", "second lever", "third lever"}) {
      Lever& lever = MakeObject(name)->Add<Lever>();
      lever.leverAssetActivated = true;
      lever.SetEnabled(false);
    }
    arena = Instantiate(Load<Template>("fight/arena"), {100, 0, 0});
    fight = arena->Get<FenrirFight>();
    Pass(0.1f);
    fight->SetPhase(0);
    Pass(0.1f);
    // Strikes would hurt or topple the hero at moments that a test hasn't chosen.
    fight->recurringEvents->Child("strikes")->SetActive(false);
  }

  std::string face() const { return fight->fenrirAnimator->state(); }
  // The queued word has a third member, which keeps its default here. Tests that want it true call
  // EnqueueWordType themselves.
  void Say(const std::string& word, FenrirFight::WordType type) {
    fight->EnqueueWordType({word, type});
  }
  // Seconds until it does that.
  bool Waits(const char* state, float seconds = 20) {
    // The state is read before each step of 0.1 s, so one that is already there costs no time. It
    // is compared by its beginning, so longer names of a state match too. The time spent is part
    // of the test: whatever else runs in the arena goes on meanwhile.
    for (; seconds > 0 && !face().starts_with(state); seconds -= 0.1f) Pass(0.1f);
    return face().starts_with(state);
  }

  Ref<Object> arena;
  Ref<FenrirFight> fight;
};

// All three words are queued at once, so the states must come in their order: choking for the
// golden one, purring for the bad one, chewing for the wrong one, then shut. Purring can begin
// only when the choking is over, which is why the phase is read there: it has gone from 1 to 2.
TEST_F(FightTest, AnswersOneWordAfterTheOther) {
  Say("hope", FenrirFight::WordType::GOLDEN);
  Say("evil", FenrirFight::WordType::BAD);
  Say("tree", FenrirFight::WordType::WRONG);
  EXPECT_TRUE(Waits("choking"));
  EXPECT_TRUE(Waits("purring"));
  EXPECT_EQ(fight->phase(), 2);
  EXPECT_TRUE(Waits("chewing"));
  EXPECT_TRUE(Waits("shut"));
}

// He needn't wait until the last bomb has burst, and none falls while he looks up.
TEST_F(FightTest, HearsHimWhileItPurrs) {
  Say("evil", FenrirFight::WordType::BAD);
  ASSERT_TRUE(Waits("purring"));
  // Five seconds into the purring the board is lit again, though the fight still counts as busy
  // and the gates stay shut.
  Pass(5);
  EXPECT_TRUE(fight->useMachine->machineActive);
  EXPECT_TRUE(fight->IsBusy()) << "bombs are enough";
  EXPECT_FALSE(fight->gatesAnimator->GetBool("open")) << "as long as they fall";
  fight->EnqueueWordType({"hope", FenrirFight::WordType::GOLDEN, true});
  // Two seconds instead of the usual twenty: the golden word has to cut the purring short, not
  // wait for its end.
  EXPECT_TRUE(Waits("choking", 2));
  EXPECT_FALSE(fight->myGarmrController->ThrowsBombs());
}

// Those of a word that fell to help him lie in the tubes, and would mix with his own.
TEST_F(FightTest, MakesRoomForHisOwnWord) {
  fight->lettersFall->OnTriggerEvent();
  Pass(2);
  ASSERT_TRUE(fight->lettersFall->LetterObjects());
  // Calling the delegate by hand reports a word as sent without moving a letter through the
  // machine, so whatever disappears now was cleared by the fight.
  fight->useMachine->mWordSentDelegate(*fight->useMachine);
  Pass(2);
  EXPECT_FALSE(fight->lettersFall->LetterObjects());
  // The check before this one asks the falling word alone; this one looks through the whole scene,
  // so that no letter is left lying about.
  EXPECT_TRUE(FindAll<Letter>().empty());
}

// He may leave it there for as long as he likes, and lose what he likes.
TEST_F(FightTest, LetsNoSecondWordFallOntoTheFirst) {
  // Sorted, so that two falls compare equal when they consist of the same letters, in whatever
  // order these are found.
  auto word = [] {
    std::string letters;
    for (const Ref<Letter>& letter : FindAll<Letter>()) letters += letter->thisLetter;
    std::ranges::sort(letters);
    return letters;
  };
  fight->lettersFall->OnTriggerEvent();
  Pass(2);
  std::string fallen = word();
  EXPECT_EQ(fallen.size(), 4);
  EXPECT_TRUE(fight->playerCreatesWord->foundNone) << "he may read what he can say";
  fight->lettersFall->OnTriggerEvent();
  Pass(2);
  EXPECT_EQ(word(), fallen);

  // One letter is thrown far out of reach. The next call must complete the same four letters
  // again, without doubling the three that still lie there, and have them all to the right of x =
  // 130.
  Transform& lost = FindAll<LetterBehaviour>().at(0)->transform();
  lost.SetPosition(vec2(120, -5));
  fight->lettersFall->OnTriggerEvent();
  Pass(2);
  EXPECT_EQ(word(), fallen);
  for (const Ref<LetterBehaviour>& letter : FindAll<LetterBehaviour>())
    EXPECT_GT(letter->transform().position().x, 130);
}

// Each try has to run through chewing to shut before the next is queued, so that three answers are
// counted and not one. After the first and the second try foundNone must still be false.
TEST_F(FightTest, HelpsWhoeverTriesInVain) {
  for (int tries = 1; tries <= 3; ++tries) {
    fight->EnqueueWordType({"tree", FenrirFight::WordType::WRONG, true});
    ASSERT_TRUE(Waits("chewing", 40));
    ASSERT_TRUE(Waits("shut"));
    EXPECT_EQ(fight->playerCreatesWord->foundNone, tries == 3);
  }
}

// They glow at first, then only stand there, and are gone in the end.
TEST_F(FightTest, LeavesTheWordsOfTheSlateToHimByAndBy) {
  // Four letters glow at the outset. In phases 2 and 3 none does until the trigger has been called
  // and half a minute has gone by; then there is one, and three vain tries bring back all four.
  EXPECT_EQ(fight->LettersThatGlow(), 4);
  for (int phase : {2, 3}) {
    fight->SetPhase(phase);
    EXPECT_EQ(fight->LettersThatGlow(), 0);
    fight->playerCreatesWord->OnTriggerEvent();
    Pass(31);
    EXPECT_EQ(fight->LettersThatGlow(), 1) << "their first letters, or he is stuck";
    for (int tries = 0; tries < 3; ++tries) fight->playerCreatesWord->SaidInVain();
    EXPECT_EQ(fight->LettersThatGlow(), 4);
  }
}

TEST_F(FightTest, LikesWhatTurnsIntoAMonster) {
  Pass(3);  // the hound comes by
  Ref<UseMachine> hound = fight->myGarmrController->garmrUseMachine;
  // The letters are handed over back to front, "etah" for "hate". The word goes through the
  // hound's machine instead of the queue, and the beast must purr as it does at a bad word.
  hound->Run(hound->StartLettersMovementToTeleporters("etah"));
  EXPECT_TRUE(Waits("purring"));
}

TEST_F(FightTest, IsWonOnceByThreeGoodWordsWhateverHeDiesOf) {
  for (const char* word : {"hope", "love", "kind"}) {
    Say(word, FenrirFight::WordType::GOLDEN);
    ASSERT_TRUE(Waits("choking"));
    // The phase is read before the wait: it is 1, 2 and 3 for the three words, so the last one
    // gets ten seconds for the victory.
    Pass(fight->phase() == 3 ? 10 : 5);
    // This holds after the second word alone, whose five seconds have led from phase 2 to 3. A
    // death at that point must neither take the phase back nor push it on. After the third word
    // the phase is 4 already, and the block is skipped.
    if (fight->phase() == 3) {
      HeroController::heroDied = true;
      Pass(0.1f);
      HeroController::heroDied = false;
      EXPECT_EQ(fight->phase(), 3);
    }
  }
  EXPECT_EQ(fight->phase(), 4);
  EXPECT_TRUE(World::bossFightWon);
  // Once the fight is won, neither a new phase nor the death wave may undo it.
  fight->SetPhase(2);
  EXPECT_EQ(fight->phase(), 4);
  fight->StartDeathWave();
  EXPECT_FALSE(HeroController::heroDied);
}

// While the hero is dead the phase stays at 1, even though the choking ends. The word isn't lost:
// as soon as he lives again, a tenth of a second is enough to raise the phase to 2.
TEST_F(FightTest, CountsAGoodWordThatHeDoesntLiveToSee) {
  Say("hope", FenrirFight::WordType::GOLDEN);
  ASSERT_TRUE(Waits("choking"));
  HeroController::heroDied = true;
  ASSERT_TRUE(Waits("shut"));
  EXPECT_EQ(fight->phase(), 1);
  HeroController::heroDied = false;
  Pass(0.1f);
  EXPECT_EQ(fight->phase(), 2);
}

TEST_F(FightTest, GrowlsWhenItHasToWaitAndWhenItTastedNothing) {
  // Two ways lead to the angry state. Here no word is said after the trigger, and patience runs
  // out within 70 seconds; below, a wrong word is chewed first.
  fight->playerCreatesWord->OnTriggerEvent();
  EXPECT_TRUE(Waits("angry", 70));
  Say("tree", FenrirFight::WordType::WRONG);
  ASSERT_TRUE(Waits("chewing"));
  EXPECT_TRUE(Waits("angry"));
}

TEST_F(FightTest, LightsHisBoardAgainWhateverGotLost) {
  // Puts the board out without any word on its way that could light it again, so it has to come
  // back by itself within 27 seconds.
  fight->DeactivateSpawnsor();
  EXPECT_FALSE(fight->useMachine->machineActive);
  Pass(27);
  EXPECT_TRUE(fight->useMachine->machineActive);
}

// He never gets the letters of what he has said, as long as there are enough words.
TEST_F(FightTest, DealsLettersForNewWordsOnly) {
  // Asks just whether each letter of the word is among those dealt, not how often it is there.
  auto can_say = [&](const std::string& word) {
    const std::string& letters = fight->useMachineConfigurator->allowedWords;
    return word.find_first_not_of(letters) == word.npos;
  };
  World::bossFightGoldenWords = {};
  for (int said = 0; said < 6; ++said) {
    // Must deal the letters of at least one word that is still unsaid. The test then says it by
    // moving it from the golden words to the used ones, so every round has one more word whose
    // letters must not all be there.
    fight->ReconfigureUseMachine();
    std::string word;
    for (const std::string& good : World::bossFightGoldenWords)
      if (can_say(good)) word = good;
    ASSERT_FALSE(word.empty());
    for (const std::string& old : World::bossFightUsedGoldenWords)
      EXPECT_FALSE(can_say(old)) << old;
    EXPECT_FALSE(can_say("live")) << "he finds that in the end, in \"evil\"";
    World::bossFightGoldenWords.Remove(word);
    World::bossFightUsedGoldenWords.push_back(word);
  }
}

TEST_F(FightTest, SendsWhatLiesBelowTheTubes) {
  Pass(3);  // the hound comes by
  Ref<UseMachine> hound = fight->myGarmrController->garmrUseMachine;
  // Has to come before the hound's letters are sent: the word that arrives must end the expecting,
  // which is checked after the choking has begun.
  fight->teleporterConfiguratorFenrirScript->Expect();
  hound->Run(hound->StartLettersMovementToTeleporters("epoh"));
  EXPECT_TRUE(Waits("choking"));
  EXPECT_FALSE(fight->teleporterConfiguratorFenrirScript->IsExpecting());
  Pass(1);
  EXPECT_TRUE(FindAll<Letter>().empty()) << "all of it was eaten";
}

// Where he stands still no bomb falls.
TEST_F(FightTest, BombsSpareWhoStandsStill) {
  hero->transform().SetPosition(vec2(127, 0));
  fight->myGarmrController->ThrowBombs(0);
  int seen = 0;
  for (float seconds = 0; seconds < 8; seconds += 0.1f) {
    Pass(0.1f);
    // The most bombs seen at one time. At least four of them show that the hero lived because they
    // missed him, not because none was thrown.
    seen = std::max(seen, static_cast<int>(FindAll<Bomb>().size()));
  }
  EXPECT_GE(seen, 4);
  EXPECT_FALSE(HeroController::heroDied);
}

// Whose accent leans the wrong way.
TEST_F(FightTest, TheLastBombNeverBursts) {
  // The bombs are made while he stands at 116, and just then he is moved: to 143 (116 + 27), where
  // he must live, or to 113 (116 - 3), where he must die. The place that he survives comes first,
  // since nothing in the loop clears heroDied.
  for (auto [place, survives] : {std::pair{27.0f, true}, {-3.0f, false}}) {
    hero->transform().SetPosition(vec2(116, 0));
    fight->myGarmrController->myBombController->InstantiateBombs();
    hero->transform().SetPosition(vec2(116 + place, 0));
    Pass(4);
    EXPECT_EQ(HeroController::heroDied, !survives) << place;
  }
}

TEST_F(FightTest, FeathersHealHimAfterAGoodWord) {
  hero->transform().SetPosition(vec2(118, 0));
  Say("hope", FenrirFight::WordType::GOLDEN);
  ASSERT_TRUE(Waits("choking"));
  hero->isIntoxicated = true;
  // Gives the feathers up to 25 seconds (250 steps of 0.1) and stops as soon as one has healed
  // him.
  for (int i = 0; i < 250 && hero->isIntoxicated; ++i) Pass(0.1f);
  EXPECT_FALSE(hero->isIntoxicated);
  Pass(4);
  EXPECT_TRUE(arena->Child("slab/healed(Clone)")) << "and something grows again";
}

TEST_F(FightTest, ShakesWhoeverStandsOnTheGround) {
  Ref<FenrirAttacks> strikes = fight->recurringEvents->Child("strikes")->Get<FenrirAttacks>();
  auto leap = [&](float height) {
    hero->transform().SetPosition(vec2(116, height));
    // Without this he would keep the speed of an earlier fall or push and might not be where the
    // strike expects him.
    hero->thisRigidBody->velocity = vec2(0);
    Pass(0.3f);
  };
  // The height at which nothing happens to him goes first, because the death wave at height 0
  // leaves heroDied set.
  for (auto [height, hit] : {std::pair{8.0f, false}, {0.0f, true}}) {
    leap(height);
    strikes->StartShockWave();
    Pass(0.1f);
    EXPECT_EQ(hero->blockHorizontalMovement, hit) << height;
    Pass(3);
    EXPECT_FALSE(hero->blockHorizontalMovement) << "he is on his feet again";
    // Three seconds have passed since the shock, time enough to fall, so he is lifted again before
    // the death wave.
    leap(height);
    fight->StartDeathWave();
    EXPECT_EQ(HeroController::heroDied, hit) << height;
  }
}

// Whatever will hurt him glows for so long, in every phase and wherever he is; and only one thing
// strikes at a time.
TEST_F(FightTest, WarnsBeforeItStrikes) {
  constexpr float kWarns = 1.5f, kTick = 0.1f;
  constexpr float kSettles = 3;  // he has come from elsewhere, where something may still strike
  Ref<Object> strikes = fight->recurringEvents->Child("strikes");
  strikes->SetActive(true);
  // Starts the strikes afresh, now that they are switched on after having been off since the arena
  // was built.
  strikes->Get<FenrirAttacks>()->Reset();
  std::set<std::string> struck;
  std::map<std::string, double> glows_since;
  for (int phase : {1, 2, 3}) {
    fight->SetPhase(phase);
    for (vec2 place : {vec2(106, 0), vec2(117, 0), vec2(127, 0), vec2(136, 0), vec2(117, -6),
                       vec2(127, -6), vec2(118, 12.4f), vec2(126, 12.4f)})
      for (float seconds = 0; seconds < 15; seconds += kTick) {
        // He is put back in every step, so that neither a fall nor a blow carries him away from
        // the place under test.
        hero->transform().SetPosition(place);
        Pass(kTick);
        int strike = 0;
        // Dangers that are switched off are wanted too: the clock of a warning is cleared when its
        // parent is found inactive.
        for (const Ref<Danger>& danger : fight->object().GetAllBelow<Danger>(Include::Everything)) {
          std::string warning = danger->object().parent()->name();
          bool hurts = danger->object().active();
          if (hurts) struck.insert(warning);
          // emplace keeps the time at which this glow was first seen. While the warning is off,
          // its entry is made and erased again within one step, so the clock starts with the first
          // step that finds it on. A glow first seen at 10.0 may hurt at 11.6, but not at 11.4.
          double now = Time::now(), since = glows_since.emplace(warning, now).first->second;
          if (hurts) EXPECT_GE(now - since, kWarns) << warning << " in phase " << phase;
          if (!danger->object().parent()->active()) glows_since.erase(warning);
          strike += hurts;
        }
        if (seconds > kSettles) EXPECT_LE(strike, 1) << "in phase " << phase;
      }
  }
  // Each of the four must have struck at least once, or the checks above would have passed for
  // want of strikes.
  EXPECT_EQ(struck, (std::set<std::string>{"blow", "lightning", "shock", "wave"}));
}

// So he sees from there when he can go, and never for long that he can't.
TEST_F(FightTest, ShutsHisNicheWhileItStrikesOutside) {
  constexpr float kAtMost = 8;  // seconds: it takes aim, and a wave runs by
  Ref<Object> strikes = fight->recurringEvents->Child("strikes");
  strikes->SetActive(true);
  strikes->Get<FenrirAttacks>()->Reset();
  const Object& maw = fight->fenrirAnimator->object();
  // Begins with the gates shut, so that they have to open by themselves in time.
  fight->CloseGates();
  float shut = 0;
  for (int phase : {1, 2, 3}) {
    fight->SetPhase(phase);
    for (float place : {106, 117, 127, 136})
      for (float seconds = 0; seconds < 20; seconds += 0.1f) {
        hero->transform().SetPosition(vec2(place, 0));
        Pass(0.1f);
        bool is_open = fight->gatesAnimator->GetBool("open");
        // Seconds without a break for which the gates have been shut. The sum runs on from one
        // place or phase to the next and goes back to 0 as soon as they are seen open.
        shut = is_open ? 0 : shut + 0.1f;
        EXPECT_LT(shut, kAtMost) << place << " in phase " << phase;
        for (const char* strike : {"blow/hits", "wave/hits"})
          if (maw.Child(strike)->active()) EXPECT_FALSE(is_open) << strike;
      }
  }
}

// With each letter that it has to give back. Nothing takes aim at him while he lies there.
TEST_F(FightTest, ShakesALadderDown) {
  constexpr float kJustThen = 2.1f;  // it would take aim when he has fallen
  Ref<Object> strikes = fight->recurringEvents->Child("strikes");
  const Object& maw = fight->fenrirAnimator->object();
  hero->transform().SetPosition(vec2(127, 0));
  for (const char* ladder : {"ladder", "platform ladder"}) {
    EXPECT_FALSE(maw.Child(ladder)->active());
    Say("hope", FenrirFight::WordType::GOLDEN);
    ASSERT_TRUE(Waits("choking"));
    // The strikes begin just when the ladder has shaken him down. If they didn't wait for him, a
    // blow or a wave would show within the next five seconds.
    Pass(kJustThen);
    strikes->SetActive(true);
    strikes->Get<FenrirAttacks>()->Reset();
    float lay = 0;
    for (float seconds = 0; seconds < 5; seconds += 0.1f) {
      Pass(0.1f);
      // Adds up the steps in which he can't walk: about 22 of them make the 2.2 seconds, and three
      // more or fewer are allowed.
      if (hero->blockHorizontalMovement) lay += 0.1f;
      EXPECT_FALSE(maw.Child("blow")->active() || maw.Child("wave")->active());
    }
    strikes->SetActive(false);
    EXPECT_NEAR(lay, 2.2f, 0.3f);
    EXPECT_TRUE(maw.Child(ladder)->active());
  }
}

// It passes over him.
TEST_F(FightTest, LightningShakesHimOffThePlatformsEdge) {
  fight->SetPhase(3);
  hero->transform().SetPosition(vec2(115.1f, 12.4f));
  // Half a second of S takes him over the edge, where he has to be hanging before the lightning is
  // called.
  Hold("S", 0.5f);
  Pass(1);
  ASSERT_TRUE(hero->HeroIsCliffHanging());
  fight->SetFenrirTrigger("attackLightning");
  // The strike falls between 1.9 and 3.4 seconds after the trigger: at first he still hangs there,
  // later he stands on the ground below, alive.
  Pass(1.9f);
  EXPECT_TRUE(hero->HeroIsCliffHanging()) << "he has been warned for so long";
  Pass(1.5f);
  EXPECT_TRUE(hero->heroIsgrounded && !HeroController::heroDied);
  EXPECT_LT(place().y, 1);
}

TEST_F(FightTest, SwellsWithEachMonsterUntilAGoodWord) {
  Transform& disc = fight->fenrirAnimator->object().Child("body/head/disc")->transform();
  float before = disc.local_scale().x;
  // The size is compared with that after the monster before, not with the first one, so each
  // monster has to add more than 0.03 of its own.
  for (int swallowed : {1, 2, 3}) {
    fight->SetFenrirPower(swallowed);
    Pass(5);
    EXPECT_GT(disc.local_scale().x, before + 0.03f) << swallowed;
    before = disc.local_scale().x;
  }
  Say("hope", FenrirFight::WordType::GOLDEN);
  ASSERT_TRUE(Waits("choking"));
  Pass(2);
  EXPECT_NEAR(disc.local_scale().x, 1, 0.01f);
}

TEST_F(FightTest, GlowsBeforeBombsFall) {
  Ref<SpriteRenderer> light =
      fight->fenrirAnimator->object().Child("stops/left/light")->Get<SpriteRenderer>();
  // The lamp must be dark beforehand, or its light half a second into the purring would prove
  // nothing.
  EXPECT_EQ(light->color.a, 0);
  Say("evil", FenrirFight::WordType::BAD);
  ASSERT_TRUE(Waits("purring"));
  Pass(0.5f);
  EXPECT_GT(light->color.a, 0.3f);
}

TEST_F(FightTest, ACallReachesTheThirdEventFromHere) {
  // The chain is built from its end, since an event needs its successor: the one with "agroAttack"
  // is made first and comes last. From the event made last, the call goes three further and must
  // take effect after one second, not yet after 0.9.
  Ref<RecurringEvent> first;
  for (const char* calls : {"agroAttack", "", "", ""}) {
    auto& event = MakeObject("event")->Add<TriggerFenrirAnimationAndNextEvent>();
    event.triggerName = calls;
    event.successor = first;
    first = event;
  }
  first->object().Send("TriggerAfterNextRecurringEventIn", 1.0f);
  Pass(0.9f);
  EXPECT_EQ(face(), "shut");
  EXPECT_TRUE(Waits("angry", 1));
}

TEST_F(FightTest, ObeysTheKeysOfItsDevelopersOnly) {
  // This flag alone must not be enough: the first L does nothing, and the same key works once
  // mPlayerbuild is set as well.
  fight->testing = true;
  Hold("L", 0.1f);
  EXPECT_FALSE(Waits("choking", 3));
  DeveloperCfg::mPlayerbuild = true;
  Hold("L", 0.1f);
  EXPECT_TRUE(Waits("choking", 3));
  Hold("Y", 0.1f);
  EXPECT_EQ(fight->phase(), 2);
  // The flag is static and would stay on for the tests that follow.
  DeveloperCfg::mPlayerbuild = false;
}

struct HoundTest : HeroStage {
  HoundTest() {
    MakeFloor("ground", {0, 0}, {200, 2});
    Pass(0.3f);
  }
};

TEST_F(HoundTest, ItsLettersBecomeHateWhileHeCanOnlyWatch) {
  Instantiate(Load<Template>("fight/hound_letters"), {20, 0, 0})->Send("Activate");
  // The build-up has to begin between 8.4 and 8.7 seconds after the letters were activated.
  Pass(8.4f);
  EXPECT_FALSE(FindNamed("HATE_BUILDUP(Clone)"));
  Pass(0.3f);
  EXPECT_TRUE(FindNamed("HATE_BUILDUP(Clone)"));
  // Ten seconds later there is still no monster, and holding A doesn't move him. About a second
  // after that the build-up has given way to the monster, and the same key makes him walk again.
  Pass(10);
  EXPECT_FALSE(FindTagged("monster"));
  Hold("A", 0.2f);
  EXPECT_NEAR(place().x, 0, 0.1f);
  Pass(1);
  EXPECT_FALSE(FindNamed("HATE_BUILDUP(Clone)"));
  Ref<Object> hate = FindTagged("monster");
  ASSERT_TRUE(hate);
  EXPECT_TRUE(hate->Get<HateMonster>()->activate);
  Hold("A", 0.5f);
  EXPECT_LT(place().x, -1);
}

}  // namespace
