// Turrets and their bullets, as they are delivered.
#include "game/machines/turret.h"

#include "game/camera/camera_follow.h"
#include "game/machines/bullet.h"
#include "game/machines/munition.h"
#include "game/world/assets.h"
#include "tests/game/hero/hero_stage.h"

namespace {

struct TurretTest : HeroStage {
  TurretTest() {
    MakeFloor("ground", {0, 0}, {100, 1});
    World::hero = hero->object();
    World::myHeroController = hero;
  }

  // Keeps the turret in the fixture, where Shows and Spell look for it, so they speak of the one
  // made last. The short wait lets it look around before a test asks for its flags.
  Ref<Shoot> MakeTurret(vec2 place) {
    turret = Instantiate(Load<Template>("machines/turret"), vec3(place, 0));
    Pass(0.1f);
    return turret->GetBelow<Shoot>();
  }
  bool Shows(const char* flag) const { return turret->GetBelow<Animator>()->GetBool(flag); }
  Ref<Bullet> Flying() const {
    Ref<Bullet> bullet = turret->GetBelow<Bullet>();
    return bullet && bullet->shoot ? bullet : nullptr;
  }
  // The middle is handed on with the word: for "mark" it is the letter that the turret is to aim
  // at.
  void Spell(const char* word, bool on, Ref<Transform> middle = nullptr) {
    turret->Get<Assets>()->ActivateAsset(on, word, middle);
    Pass(0.1f);
  }

  Ref<Object> turret;
};

TEST_F(TurretTest, SeesWhoeverComesByBelowIt) {
  struct Case {
    const char* where;
    vec2 place;
    bool sees;
  };
  // The places lie close to either side of the limits: 14.9 units is seen and 15.1 is not, and a
  // difference of 0.03 in height decides between the last two.
  for (const Case& one : {Case{"near", {10, 0}, true}, Case{"too far", {15.1f, 0}, false},
                          Case{"to its right", {-14.9f, 0}, true},
                          Case{"no lower than three units", {4, -2.29f}, false},
                          Case{"a little lower", {4, -2.26f}, true}}) {
    SCOPED_TRACE(one.where);
    MakeTurret(one.place);
    EXPECT_EQ(Shows("target_mode"), one.sees);
    Destroy(turret);
    Pass(0.1f);
  }
}

TEST_F(TurretTest, AimsForASecondAndKills) {
  MakeTurret({8, 0});
  // With the wait in MakeTurret this is 0.8 seconds, still within the second of aiming.
  Pass(0.7f);
  EXPECT_FALSE(Shows("shoot")) << "he has time";
  Pass(2.5f);
  EXPECT_TRUE(HeroController::heroDied);
  Pass(0.1f);
  EXPECT_FALSE(Shows("target_mode"));
}

// Always over him.
struct Shelter : Component {
  // Written anew in each frame, so he counts as covered for as long as a test lasts.
  void Frame() override { World::myHeroController->inCover = true; }
  BOOST_DESCRIBE_CLASS(Shelter, (Component), (), (), ())
};
COMPONENTS(Shelter);

TEST_F(TurretTest, SparesWhoeverStandsInCoverUnlessItIsStubborn) {
  MakeObject("shelter")->Add<Shelter>();
  for (bool stubborn : {false, true}) {
    MakeTurret({8, 0})->stubborn = stubborn;
    Pass(3);
    // Being stubborn only makes it shoot; the cover saves him in both rounds.
    EXPECT_EQ(Shows("shoot"), stubborn);
    EXPECT_FALSE(HeroController::heroDied);
    Destroy(turret);
    Pass(0.1f);
  }
}

TEST_F(TurretTest, GoesByWhatWordsSay) {
  Ref<Shoot> shoot = MakeTurret({8, 0});
  Spell("hide", true);
  Pass(4);
  EXPECT_FALSE(HeroController::heroDied) << "it overlooks him";
  // Spelled while "hide" still stands, so that there is no moment in which the turret could aim at
  // him.
  Spell("jam", true);
  EXPECT_TRUE(Shows("error"));
  Spell("hide", false);
  Pass(4);
  EXPECT_FALSE(HeroController::heroDied) << "it is out of order";

  // A letter is a target from wherever it lies.
  float x = -28;
  // The letters end up at -25.9, -23.8, -21.7 and -19.6. The r is thus 29.7 units from the turret
  // at 8, about twice as far as it sees by itself.
  for (const char* letter : {"m", "a", "r", "k"}) MakeLetter(letter, {x += 2.1f, 1});
  Pass(1);
  Spell("mark", true, Find("r")->transform());
  Spell("jam", false);
  EXPECT_TRUE(shoot->Aim() == &Find("r")->transform());
  Spell("mark", false);
  EXPECT_TRUE(shoot->Aim() == &hero->transform());
}

TEST_F(TurretTest, AimsAtAnythingThatACallNames) {
  Ref<Shoot> shoot = MakeTurret({8, 0});
  // 42 units from the turret, far beyond its own sight.
  MakeObject("bell")->transform().SetPosition(vec2(50, 0));
  shoot->object().Send("ReplaceTargetWith", std::string("bell"));
  Pass(2);
  EXPECT_TRUE(Shows("shoot")) << "however far it is";
  EXPECT_FALSE(HeroController::heroDied);
  // Sent before the target changes, so no shot can fall in between. He must live through three
  // seconds of this and die within three after it is taken back.
  shoot->object().Send("Error", true);
  shoot->object().Send("ReplaceTargetWith", std::string());
  Pass(3);
  EXPECT_FALSE(HeroController::heroDied) << "it is out of order";
  shoot->object().Send("Error", false);
  Pass(3);
  EXPECT_TRUE(HeroController::heroDied);
}

// Else JAM at the edge of a ditch would fall apart, and it would shoot again.
TEST_F(TurretTest, DropsItsBarrelBelowLettersWithoutTossingThem) {
  MakeTurret({30, 0});
  Ref<LetterBehaviour> letter = MakeLetter("m", {27, 1});
  Pass(1);
  Spell("jam", true);
  float highest = 0;
  for (int i = 0; i < 60; ++i) {
    Pass(0.03f);
    // Sampled over 1.8 seconds and compared with the height at the end, so a letter may sink with
    // the barrel but not hop by more than 0.1.
    highest = std::max(highest, letter->transform().position().y);
  }
  EXPECT_LT(highest, letter->transform().position().y + 0.1f);
}

TEST_F(TurretTest, ShowsOnceWhatItHasForOtherWords) {
  MakeTurret({16, 0});
  const Animator& clips = *turret->GetBelow<Animator>();
  for (auto [word, state] :
       {std::pair{"demo", "showing off"}, {"mode", "looking away"}, {"arm", "waving"}}) {
    Spell(word, true);
    EXPECT_EQ(clips.state(), state);
    while (clips.state() == state) Pass(0.1f);
    // The clip has run out, but the word is still switched on; a turret that kept answering it
    // would be showing the clip again by now.
    Pass(1);
    EXPECT_NE(clips.state(), state) << "the word still stands there";
  }
}

// He may have spelled it behind a wall.
TEST_F(TurretTest, ShowsHimWhatMakesItLoseItsBarrel) {
  MakeTurret({16, 0});
  for (const char* word : {"ram", "jam"}) {
    Spell(word, true);
    // The camera has to follow something, and something other than him; four seconds later it must
    // be back with him.
    EXPECT_TRUE(CameraFollow::hero && CameraFollow::hero != Ref<Transform>(hero->transform()))
        << word;
    Pass(4);
    EXPECT_TRUE(CameraFollow::hero == Ref<Transform>(hero->transform())) << word;
  }
}

// Starts each test with a bullet already in flight, from x -20 at height 1 to the right.
struct BulletTest : TurretTest {
  BulletTest() {
    gun = MakeObject("gun");
    gun->transform().SetPosition(vec2(-20, 1));
    gun->transform().SetAngle(-90);  // to the right
    // The turret itself stands far above the scene. Only its munition is used, with the gun as the
    // place from which it shoots.
    munition = Instantiate(Load<Template>("machines/turret"), {-20, 40, 0})->GetBelow<Munition>();
    munition->shootPosition = gun->transform();
    munition->Shoot();
    for (const Ref<Bullet>& one : FindAll<Bullet>()) bullet = one;
  }
  Ref<Object> gun;
  Ref<Munition> munition;
  Ref<Bullet> bullet;
};

TEST_F(BulletTest, KillsUnlessSomethingWasInItsWay) {
  // One unit wide around -10, so the side that the bullet meets is at -10.5.
  MakeGround("ground", {-10, 2}, {1, 4});
  Pass(0.7f);
  EXPECT_FALSE(bullet->shoot);
  EXPECT_TRUE(bullet->firsthit);
  EXPECT_LT(bullet->transform().position().x, -10.5f) << "it has sprung back";
  hero->transform().SetPosition(vec2(bullet->transform().position().x, 0));
  Pass(1);
  EXPECT_FALSE(HeroController::heroDied) << "what has sprung off hurts nobody";
  Pass(3);
  EXPECT_FALSE(bullet->object().active());

  // Between the gun and the block, so the second bullet reaches him before it can spring off.
  hero->transform().SetPosition(vec2(-13, 0));
  munition->Shoot();
  Pass(0.7f);
  EXPECT_TRUE(HeroController::heroDied);
}

TEST_F(BulletTest, BurstsOnLetters) {
  MakeLetter("l", {-10, 1});
  // Just after the hit the bullet is still shown, and 0.6 seconds later it is gone; one that
  // springs off a wall lies about for longer.
  Pass(0.66f);
  EXPECT_TRUE(bullet->firsthit);
  EXPECT_TRUE(bullet->object().active()) << "everybody sees where";
  Pass(0.6f);
  EXPECT_FALSE(bullet->object().active());
}

TEST_F(BulletTest, HitsHisHeadBeforeTheLetterThatHeLeansOn) {
  // Takes back the shot from the constructor, which flies at height 1, so that only the higher one
  // below can kill him.
  bullet->ResetBullet();
  hero->transform().SetPosition(vec2(-12, 0));
  MakeLetter("l", {-11, 1});
  gun->transform().SetPosition(vec2(-20, 2.6f));  // his body, bent or not, ends below that
  munition->Shoot();
  Pass(0.7f);
  EXPECT_TRUE(HeroController::heroDied);
}

TEST_F(BulletTest, SpringsOffTheLightOfAShelter) {
  Ref<Object> light = MakeObject("light");
  light->SetTag("white_bubble_sonar");
  light->SetLayer(12);
  light->transform().SetPosition(vec2(-8, 0));
  CircleCollider& area = light->Add<CircleCollider>();
  // The circle reaches to -12 at its own height, but the bullet flies one unit higher and meets it
  // at -8 - sqrt(16 - 1), about -11.87. It must be left of -11.8 afterwards, so it may not have
  // gone through.
  area.SetRadius(4);
  area.SetTrigger(true);
  Pass(0.7f);
  EXPECT_TRUE(bullet->firsthit);
  EXPECT_LT(bullet->transform().position().x, -11.8f);
}

}  // namespace
