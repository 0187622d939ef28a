#include "engine/resources/template.h"
#include "game/flow/game_flow.h"
#include "game/monsters/doom_monster.h"
#include "game/monsters/monster_switches.h"
#include "game/play/rules.h"
#include "game/sound/audio.h"
#include "tests/game/hero/hero_stage.h"

namespace {

struct DoomTest : HeroStage {
  DoomTest() {
    MakeFloor("ground", {0, 0}, {200, 2});
    Pass(0.3f);
  }

  // It has fallen in, and comes.
  void Wake(vec2 place) {
    doom = Instantiate(Load<Template>("monsters/doom"), vec3(place, 0))->Get<DoomMonster>();
    doom->walkAfterLanding = true;
    doom->Activate();
    Pass(3);
  }
  float distance() const { return doom->transform().position().x - hero->transform().position().x; }

  Ref<DoomMonster> doom;
};

TEST_F(DoomTest, FallsInAndWalksAtTheHero) {
  Wake({30, 20});
  EXPECT_NEAR(doom->transform().position().y, 0, 0.05f);
  EXPECT_EQ(doom->direction, -1);
  float before = distance();
  Pass(1);
  EXPECT_NEAR(before - distance(), doom->walkSpeed, 0.2f);
}

struct End {
  const char* name;
  bool jumps, doom_goes;
};
class DoomDeathTest : public DoomTest, public testing::WithParamInterface<End> {};

// A death ends even if its monster doesn't live to see that.
TEST_P(DoomDeathTest, EndsInAnotherLife) {
  Wake({20, 20});
  while (distance() > 8) Pass(0.1f);
  if (GetParam().jumps) Hold("W", 0.1f);
  for (int i = 0; i < 100 && !HeroController::heroDied; ++i) Pass(0.02f);
  ASSERT_TRUE(HeroController::heroDied);
  EXPECT_TRUE(doom->IsKillingHero());
  EXPECT_EQ(distance() > 5.5f, GetParam().jumps);
  if (GetParam().doom_goes) Destroy(doom->object());
  EXPECT_FALSE(World::death);
  Pass(5.2f);
  EXPECT_TRUE(World::death);
}

INSTANTIATE_TEST_SUITE_P(Ends, DoomDeathTest,
                         testing::Values(End{"Eaten", false, false}, End{"Roared", true, false},
                                         End{"EatenByOneThatGoes", false, true},
                                         End{"RoaredByOneThatGoes", true, true}),
                         [](const auto& end) { return std::string(end.param.name); });

TEST_F(DoomTest, ForgetsWhomItCantSeeAndStopsAtWhatHidesHim) {
  Wake({30, 20});
  Ref<Object> stone = MakeFloor("stone", {10, 8}, {2, 8});
  Pass(8);
  EXPECT_FALSE(HeroController::heroDied);
  EXPECT_NEAR(doom->transform().position().x, 11 + 3.8f, 0.1f);
  Destroy(stone);
  Pass(4);
  EXPECT_TRUE(HeroController::heroDied);
}

TEST_F(DoomTest, KeepsTheHeroAtADistanceAndLetsHimGoWithIt) {
  Wake({12, 20});
  while (distance() > 4.4f) Pass(0.02f);
  EXPECT_TRUE(hero->virtualWallRight);
  EXPECT_FALSE(hero->virtualWallLeft);
  Destroy(doom->object());
  Pass(0.1f);
  EXPECT_FALSE(hero->virtualWallRight);
}

TEST_F(DoomTest, ComesWhereTheMusicStopsAndGoesWhereItReturns) {
  LetHold({Rule::doom_stops_music});
  GameFlow& menu = MakeObject("menu")->Add<GameFlow>();
  menu.menuType = GameFlow::GAME_MENU;
  Menu::gameStarted = true;
  Menu::menuActive = false;
  Instantiate(Load<Template>("audio_mixer"));
  World::Instance()->baseMusicAudio = Instantiate(Load<Template>("base_music"))->Get<Audio>();
  Pass(0.1f);
  Menu::LoadMainMusicAudio(true);
  Menu::MusicVolumeUp(true);
  Wake({40, 20});
  EXPECT_FALSE(Menu::playingMusic);
  Ref<Object> stone = MakeFloor("stone", {10, 8}, {2, 8});
  Pass(5);
  EXPECT_TRUE(Menu::playingMusic);
  EXPECT_GT(Menu::MusicVolume(), 0.5f);
  Destroy(stone);
  Pass(0.5f);
  EXPECT_FALSE(Menu::playingMusic);
}

TEST_F(DoomTest, LeavesAPlaceWhereNobodyIsToBeSeen) {
  Wake({30, 20});
  MakeFloor("stone", {4, 8}, {2, 8});
  Instantiate(Load<Template>("turning_point"), {10, 0, 0});
  Pass(5);
  EXPECT_EQ(doom->direction, 1);
  EXPECT_FALSE(HeroController::heroDied);
}

TEST_F(DoomTest, StopsBehindAnother) {
  Wake({20, 20});
  MakeFloor("stone", {4, 8}, {2, 8});
  Ref<DoomMonster> first = doom;
  Pass(2);
  Wake({40, 20});
  Pass(5);
  EXPECT_NEAR(doom->transform().position().x - first->transform().position().x, 8.5f, 0.3f);
}

TEST_F(DoomTest, IsSwallowedByALie) {
  Wake({30, 20});
  Component& lie = MakeObject("lie")->Add<InkularityCheck>();
  lie.Run(doom->GoToInkularity(0.3f, 1));
  Pass(2);
  EXPECT_FALSE(doom->object().active());
  EXPECT_EQ(doom->transform().position(), World::inactiveMonstersPosition);
}

}  // namespace
