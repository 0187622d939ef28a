// The gun, and the trumpets that it is made for, as they are delivered.
#include "game/machines/bullet.h"
#include "game/machines/munition.h"
#include "game/machines/shoot_machine.h"
#include "game/monsters/lie.h"
#include "game/world/assets.h"
#include "tests/game/hero/hero_stage.h"

namespace {

// The hero is entered in World as well as in the fixture, both meaning the same one. Machines are
// placed by their x alone, at height 0.
struct GunTest : HeroStage {
  GunTest() {
    MakeFloor("ground", {0, 0}, {400, 1});
    World::hero = hero->object();
    World::myHeroController = hero;
  }
  Ref<Object> Make(const char* machine, float x) {
    return Instantiate(Load<Template>(machine), {x, 0, 0});
  }
  // Adds up the flags as 0 or 1, so a bullet that exists but hasn't been shot doesn't count.
  static int Flying() {
    int flying = 0;
    for (const Ref<Bullet>& bullet : FindAll<Bullet>()) flying += bullet->shoot;
    return flying;
  }
};

TEST_F(GunTest, RollsFasterAndFasterAndStopsAgain) {
  Ref<Object> gun = Make("machines/gun", 20);
  // Lets a tenth of a second pass to measure in, so each call also moves the test on: 0.7 units in
  // that time make a speed of 7.
  auto speed = [&] {
    float before = gun->transform().position().x;
    Pass(0.1f);
    return (gun->transform().position().x - before) / 0.1f;
  };
  gun->Send("ActivateMove", true);
  Pass(1);
  EXPECT_NEAR(speed(), 2.1f, 0.2f);
  Pass(3);
  EXPECT_NEAR(speed(), 7, 0.1f);
  gun->Send("ActivateMove", false);
  Pass(1.8f);
  // Exact equality holds only if it stands quite still, with the same position before and after.
  EXPECT_EQ(speed(), 0);

  // A wall throws it back, and it tries again.
  float there = gun->transform().position().x;
  MakeGround("ground", {there + 5, 3}, {1, 6});
  gun->Send("ActivateMove", true);
  // Follows it for 60 steps of 0.1, six seconds. It has to stay less than 3 units ahead of its
  // start, yet end ahead of it, so a gun that is thrown back and gives up fails.
  float furthest = 0, last = 0;
  for (int i = 0; i < 60; ++i) {
    Pass(0.1f);
    last = gun->transform().position().x;
    furthest = std::max(furthest, last);
  }
  EXPECT_LT(furthest, there + 3);
  EXPECT_GT(last, there);
}

TEST_F(GunTest, FiresOnceWheneverSomethingComesPast) {
  Ref<Object> gun = Make("machines/gun", 20);
  Ref<ShootMachine> machine = gun->Get<ShootMachine>();
  machine->SensorTouched();
  Pass(0.7f);
  EXPECT_EQ(Flying(), 0) << "it isn't armed";
  machine->Arm();
  machine->SensorTouched();
  // The second touch comes while the fuse burns and must not add a shot: none flies after 1.5 s,
  // and exactly one after 1.9 s.
  machine->SensorTouched();
  Pass(1.5f);
  EXPECT_EQ(Flying(), 0) << "its fuse burns";
  Pass(0.4f);
  EXPECT_EQ(Flying(), 1);
  // Touched right after its shot, it fires nothing for 1.3 s. The next touch brings the count to 2
  // and no further, so touches don't pile up while it loads.
  machine->SensorTouched();
  Pass(1.3f);
  EXPECT_EQ(Flying(), 1) << "it has to load again";
  machine->SensorTouched();
  Pass(1.9f);
  EXPECT_EQ(Flying(), 2);
}

TEST_F(GunTest, StopsInItsStationUntilThatIsLoaded) {
  Ref<Object> station = Make("machines/loading_station", 40), gun = Make("machines/gun", 24);
  gun->Send("ActivateMove", true);
  // It is driven for three seconds of the way from 24 to 40. With the drive switched off, it still
  // has to arrive and stop there.
  Pass(3);
  gun->Send("ActivateMove", false);  // its word falls apart on the way
  Pass(5);
  EXPECT_NEAR(gun->transform().position().x, 40, 0.1f);
  Ref<Assets> loader = station->Get<Assets>();
  // Switching the asset off must not count as loading, so the gun stays for another 7 s. Switching
  // it on lets it go, past 45.
  loader->ActivateAsset(false, "load", nullptr);
  Pass(7);
  EXPECT_NEAR(gun->transform().position().x, 40, 0.1f);
  loader->ActivateAsset(true, "load", nullptr);
  Pass(9);
  EXPECT_GT(gun->transform().position().x, 45);

  // After a death another one comes.
  Destroy(gun);
  // The earlier loading was for the gun that is gone. The new one has to stop at 40 too, and wait
  // until the asset is switched on again.
  gun = Make("machines/gun", 24);
  gun->Send("ActivateMove", true);
  Pass(7);
  EXPECT_NEAR(gun->transform().position().x, 40, 0.1f);
  loader->ActivateAsset(true, "load", nullptr);
  Pass(9);
  EXPECT_GT(gun->transform().position().x, 45);
}

TEST_F(GunTest, RidesOnWhateverCarriesItsPlace) {
  enum { ConfigureWeapon = 2 };
  Ref<Object> raft = MakeObject("raft"), place = MakeObject("place", raft);
  place->transform().SetPosition(vec2(28, 1.6f));
  place->Add<BoxCollider>().SetTrigger(true);
  // The component and its field are both found by name, so renaming either shows when the test
  // runs, not when it is built.
  FieldOf<int>(place->Add(*Type::Named("ShootMachineConfigurator")), "smReactions") =
      ConfigureWeapon;
  Ref<Object> gun = Make("machines/gun", 20);
  gun->Send("ActivateMove", true);
  Pass(4);
  // Read once the gun has had 4 s to reach its place. No time passes between this and the last
  // check, so the 5 units can only come from the raft, not from its own drive.
  float x = gun->transform().position().x;
  raft->transform().Translate({5, 0});
  EXPECT_TRUE(gun->Get<ShootMachine>()->weaponActive);
  EXPECT_NEAR(gun->transform().position().x, x + 5, 0.01f);
}

TEST_F(GunTest, SilencesTrumpetsThatBlowHimAway) {
  Ref<Object> trumpets = Make("machines/trumpets", 22);
  Pass(1);
  hero->transform().SetPosition(vec2(10, 0));
  Pass(0.5f);
  EXPECT_TRUE(hero->blockHorizontalMovement);
  Pass(2.5f);
  EXPECT_LT(place().x, 5.2f);
  EXPECT_FALSE(hero->blockHorizontalMovement || hero->blockMovent) << "he is free again";
  // This time he is interrupted: the loop waits for the moment in which he holds out, and
  // BalanceOut breaks into it. Two seconds later neither block may be left over.
  hero->transform().SetPosition(vec2(10, 0));
  while (hero->animator->state() != "holding_out") Pass(0.02f);
  hero->BalanceOut();
  Pass(2);
  EXPECT_FALSE(hero->blockHorizontalMovement || hero->blockMovent) << "whatever startles him";
  Ref<LetterBehaviour> letter = MakeLetter("s", {14, kAtRest});
  Pass(3);
  EXPECT_LT(letter->transform().position().x, 8) << "so does what was thrown in";

  Ref<Object> gun = Make("machines/gun", 8);
  Pass(0.1f);  // it is in their wind before it is armed, or that would fire it
  gun->Send("DebugWeapon");
  // Before each shot hit_count equals the hits so far; after it trumpet_index is one less than the
  // hit's number. The first shot finds a count of 0, leaves an index of 0 and changes "trumpet 1".
  for (int hit = 1; hit <= 3; ++hit) {
    EXPECT_EQ(trumpets->Get<Animator>()->GetInt("hit_count"), hit - 1);
    // Shooting the munition itself passes over the sensor, so the moment of the shot is chosen
    // here.
    gun->GetBelow<Munition>()->Shoot();
    Pass(1.5f);
    EXPECT_EQ(trumpets->Get<Animator>()->GetInt("trumpet_index"), hit - 1);
    Ref<Object> horn = trumpets->Child(Log::Join("trumpet ", hit, "/horn"));
    EXPECT_TRUE(horn->Child("ball")->active()) << "it sticks in it";
    EXPECT_FALSE(horn->Get<Collider>()->trigger) << "it can be stood on";
    Pass(1);
  }
  Pass(2);
  EXPECT_EQ(trumpets->Get<Animator>()->state(1), "beaten");
  EXPECT_FALSE(gun->Get<ShootMachine>()->weaponActive);
  // The same place from which he was blown to below 5.2 at the start; now he has to stay near 10.
  hero->transform().SetPosition(vec2(10, 0));
  Pass(1);
  EXPECT_NEAR(place().x, 10, 0.5f) << "nothing blows any more";
}

TEST_F(GunTest, WhoeverRunsAgainstTrumpetsAndDoesNotGiveInSilencesThem) {
  Ref<Object> gun = Make("machines/gun", 9.8f), trumpets = Make("machines/trumpets", 30);
  hero->transform().SetPosition(vec2(11, 0));
  Pass(1);
  gun->Send("DebugWeapon");
  // The key stays down until the end. Nothing here calls Shoot, so the three hits have to come
  // from the gun itself while he leans into the wind before it.
  Press("D");
  Pass(2);
  EXPECT_EQ(hero->animator->state(), "blown") << "he leans against it";
  EXPECT_LT(place().x, 12.8f) << "below the barrel";
  Pass(9);
  EXPECT_EQ(trumpets->Get<Animator>()->GetInt("hit_count"), 3);
  EXPECT_FALSE(hero->heroDied);
}

TEST_F(GunTest, FiresOverWhoeverTheWindBendsAndHitsWhoeverStands) {
  Ref<Object> gun = Make("machines/gun", 9.8f), trumpets = Make("machines/trumpets", 30);
  Pass(1);
  hero->transform().SetPosition(vec2(16, 0));
  Pass(0.3f);
  // If he weren't bent at this moment, surviving the shot would prove nothing about the wind.
  ASSERT_EQ(hero->animator->state(), "blown");
  gun->GetBelow<Munition>()->Shoot();
  Pass(0.3f);
  EXPECT_FALSE(hero->heroDied);
  // Without trumpets he stands upright. He is put back to 16 and shot at by the same gun with the
  // same 0.3 s to wait, so the wind is what makes the difference.
  Destroy(trumpets);
  Pass(2);
  hero->transform().SetPosition(vec2(16, 0));
  gun->GetBelow<Munition>()->Shoot();
  Pass(0.3f);
  EXPECT_TRUE(hero->heroDied);
}

TEST_F(GunTest, TrumpetsHaveALee) {
  Ref<Object> trumpets = Make("machines/trumpets", 22);
  Pass(1);
  hero->transform().SetPosition(vec2(10, 0));
  Pass(0.5f);
  EXPECT_TRUE(hero->blockHorizontalMovement);
  // The lee is added while he is already being blown, so it has to free him in the middle of it.
  // Without one, the same 2.5 s take him from 10 to below 5.2.
  BoxCollider& lee = trumpets->Add<BoxCollider>();
  lee.SetTrigger(true);
  lee.SetSize({60, 10});
  Pass(2.5f);
  EXPECT_FALSE(hero->blockHorizontalMovement || hero->blockMovent);
  EXPECT_GT(place().x, 5.2f) << "still within their reach";
}

TEST_F(GunTest, TrumpetsMayGoAndLeaveALie) {
  Ref<Object> trumpets = Make("machines/trumpets", 22);
  // Fetched while it can still be found below the trumpets, as the messages that follow take it
  // away from them.
  Ref<Object> rest = trumpets->Child("rest");
  trumpets->Send("DeparentPropagandaAnker");
  trumpets->Send("SwitchLieDummy");
  Pass(0.1f);
  EXPECT_FALSE(trumpets->active());
  EXPECT_TRUE(rest->active()) << "it stays there";
  Ref<Lie> lie = ::Find<Lie>();
  // Ends the test here if no lie has appeared, since its position is read next.
  ASSERT_TRUE(lie);
  float x = lie->transform().position().x;
  EXPECT_NEAR(x, 22, 2);
  hero->transform().SetPosition(vec2(x - 10, 0));
  Pass(0.1f);
  EXPECT_GE(lie->object().Get<Body>()->velocity.x, 2) << "it doesn't wait for him";
  Pass(3);
  EXPECT_GT(lie->transform().position().x, x + 2) << "it runs ahead of him";
}

TEST_F(GunTest, HisDeathSilencesNoTrumpet) {
  // He stands between the gun at 0 and the trumpets at 30, so the shot that kills him flies
  // towards them and still must not count as a hit.
  Ref<Object> trumpets = Make("machines/trumpets", 30), gun = Make("machines/gun", 0);
  hero->transform().SetPosition(vec2(7, 0));
  Pass(0.5f);
  gun->GetBelow<Munition>()->Shoot();
  Pass(2);
  EXPECT_TRUE(hero->heroDied);
  EXPECT_EQ(trumpets->Get<Animator>()->GetInt("hit_count"), 0);
}

TEST_F(GunTest, TheGlassGivesWayForOneOfHateAndFearAndOpensForBoth) {
  Ref<Object> dome = Make("machines/glass_dome", 0);
  Ref<Animator> moves = dome->Get<Animator>();
  auto rim = [&dome] { return dome->Child("glass")->transform().position().y; };
  Pass(0.1f);
  moves->SetTrigger("activate_trigger");
  Pass(1.5f);
  ASSERT_EQ(moves->state(), "closed");
  EXPECT_NEAR(rim(), 0, 0.01f);
  // Set by hand in place of a kill. With one of two the rim rises somewhat, to between 0.3 and 1,
  // and has to stop there.
  HeroController::hateAndFearKillCount = 1;
  Pass(12);
  EXPECT_GT(rim(), 0.3f) << "one is done";
  EXPECT_LT(rim(), 1) << "and one is left";
  // Asked to open with one kill still to come, it lifts above 2 but sinks below 1 again, and the
  // walls stay. After the second kill it stays open and they go.
  moves->SetBool("activate", true);
  Pass(1.6f);
  EXPECT_GT(rim(), 2) << "it was asked to";
  EXPECT_TRUE(dome->Child("walls")->active());
  Pass(4);
  EXPECT_LT(rim(), 1) << "and is too heavy";
  HeroController::hateAndFearKillCount = 2;
  hero->isIntoxicated = true;
  Pass(6);
  EXPECT_EQ(moves->state(), "open") << "also for whoever is stung";
  EXPECT_FALSE(dome->Child("walls")->active());
}

}  // namespace
