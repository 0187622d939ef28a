/*
 * Checks which track of an ambience fades in, and whether the picture of his fear ends, as his
 * state changes. The tests set the flags and colliders directly, let a little time pass, and then
 * read fadeVolumeIn of the tracks and the flags of Menu, Stage and MainCamera. Much of this state
 * is static and outlives a test, so a test that sets rules takes them back with LetHold({}) at its
 * end.
 */
#include "engine/graphics/camera.h"
#include "game/camera/main_camera.h"
#include "game/play/menu.h"
#include "game/play/rules.h"
#include "game/play/stage.h"
#include "game/sound/audio_volumes.h"
#include "tests/game/hero/hero_stage.h"

namespace {

using HeroMoodsTest = HeroStage;

TEST_F(HeroMoodsTest, TheMusicOfAFightFollowsHimAndGoesWithIt) {
  LetHold({Rule::hate_and_fear});
  Menu::MusicVolumeUp(false, 1);
  Ref<AudioVolumes> music = Instantiate(Load<Template>("ambience/bell"))->Get<AudioVolumes>();
  // One character for each track, an x where it fades in: "..x." says that only the third of four
  // does.
  auto heard = [&music] {
    std::string tracks;
    for (const AmbientTrack& track : music->tracks) tracks += track.fadeVolumeIn ? 'x' : '.';
    return tracks;
  };
  Pass(0.1f);
  EXPECT_EQ(heard(), "....") << "both of them sleep";
  HeroController::fearAndHateFightStarted = true;
  Pass(0.1f);
  EXPECT_EQ(heard(), "x...");
  hero->InitiateIntoxicationByFear(false);
  Pass(0.1f);
  EXPECT_EQ(heard(), "..x.") << "he is stung";
  CircleCollider& lamp = MakeObject("lamp")->Add<CircleCollider>();
  lamp.SetRadius(3);
  WordCraft::otherGoldenCollider = &lamp;
  Pass(0.1f);
  EXPECT_EQ(heard(), ".x..") << "its light heals him";

  HeroController::hateAndFearKillCount = 2;
  Pass(0.1f);
  EXPECT_EQ(heard(), "...x");
  EXPECT_FALSE(Menu::musicVolumeUp);
  // Long enough for the last track to run out; the Ref then reads as false, because what it
  // pointed to is gone.
  Pass(8);
  EXPECT_FALSE(music);
  EXPECT_TRUE(Menu::musicVolumeUp) << "the chapter's own is back";
  LetHold({});
}

TEST_F(HeroMoodsTest, WhateverKillsHimEndsHisFear) {
  Ref<Object> eye = MakeObject("eye");
  eye->Add<Camera>();
  hero->mainCameraScript = &eye->Add<MainCamera>();
  hero->InitiateIntoxicationByFear(false);
  hero->mainCameraScript->StartStingEffect();
  hero->BeginDeath("a hate");
  hero->Run(hero->KillHero({.deathType = "idle", .forceKill = true}));
  Pass(0.1f);
  EXPECT_FALSE(MainCamera::FearEffectActive()) << "the picture rolls on though nobody is afraid";
}

TEST_F(HeroMoodsTest, TheLightOfTheCaveDrownsTheMusicForAsLongAsHeIsInIt) {
  LetHold({Rule::cave});
  Ref<AudioVolumes> music = Instantiate(Load<Template>("ambience/cave"))->Get<AudioVolumes>();
  // The hero is replaced so that the new one comes to life with the rule already holding.
  Destroy(hero->object());
  MakeHero({0, 0});
  CircleCollider& lamp = MakeObject("lamp")->Add<CircleCollider>();
  lamp.SetRadius(3);
  WordCraft::otherGoldenCollider = &lamp;
  Pass(0.1f);
  EXPECT_TRUE(Stage::hushed && music->tracks[0].fadeVolumeIn);
  Menu::MusicVolumeUp(true, 1);  // as each new life does
  Pass(0.1f);
  EXPECT_TRUE(Stage::hushed);
  hero->deathStarted = true;
  Pass(0.1f);
  EXPECT_FALSE(music->tracks[0].fadeVolumeIn) << "he dies in it";
  hero->deathStarted = false;
  Pass(0.1f);
  EXPECT_TRUE(music->tracks[0].fadeVolumeIn);
  WordCraft::otherGoldenCollider = nullptr;
  Pass(0.1f);
  EXPECT_FALSE(Stage::hushed || music->tracks[0].fadeVolumeIn);
  LetHold({});
}

}  // namespace
