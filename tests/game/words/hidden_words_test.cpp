/*
 * Spells words out of letters and checks what the hidden ones among them do: the hero reacts,
 * changes his shape, or the world looks different for as long as the word stands. Nothing happens
 * until CheckWordCrafts is called, so the tests move letters or the hero first and then check.
 * What a word has already done is remembered between checks, and the steps of a test build on each
 * other.
 */
#include "engine/animation/animator.h"
#include "engine/animation/controller.h"
#include "engine/graphics/camera.h"
#include "engine/graphics/effects.h"
#include "game/camera/main_camera.h"
#include "game/hero/hero_controller.h"
#include "game/hero/hero_easter_eggs.h"
#include "game/world/world_easter_eggs.h"
#include "tests/game/words/word_stage.h"

namespace {

struct HiddenWordsTest : WordStage {
  using Letters = WordCraft::Letters;

  HiddenWordsTest() {
    // The hero's animator needs these parameters, as reactions are handed over through them, and
    // -1 stands for none. They are written before the controller is loaded.
    Give("animations/hero.json", R"({"states": {"standing": {}}, "parameters": {
      "easter_egg_reaction": "trigger", "easter_egg_play_first_reaction": false,
      "easter_egg_reaction_index": -1, "transform_index": -1}})");
    hero = MakeObject("hero");
    animator = hero->Add<Animator>();
    animator->controller = Load<Controller>("hero");
    World::hero = hero;
    World::myHeroController = hero->Add<HeroController>();
    World::myHeroController->heroIsgrounded = true;
    World::myHeroEasterEggs = hero->Add<HeroEasterEggs>();
    Frames(1);
  }

  // The reaction that this check begins, -1: none.
  int Reaction() {
    // Cleared first, or the reaction of an earlier check would be read again.
    animator->SetInt("easter_egg_reaction_index", -1);
    words->CheckWordCrafts();
    return animator->GetInt("easter_egg_reaction_index");
  }
  void Play(float seconds) { Frames(static_cast<int>(std::lround(seconds / Time::kStep))); }

  Ref<Object> hero;
  Ref<Animator> animator;
};

TEST_F(HiddenWordsTest, TheHeroReactsOnceToAWordBesideHim) {
  Letters aspire = Spell("aspire", {20, 0});
  // Each row changes something and then checks once, starting from what the rows before it left
  // behind.
  struct {
    const char* what;
    std::function<void()> happens;
    int reaction;
  } story[] = {
      {"he is far away", [] {}, -1},
      {"he jumps beside it",
       [&] {
         // He is 11 away from the middle of the word, and 6.2 + 5.5 = 11.7 is near enough, so just
         // the jump holds him back.
         hero->transform().SetPosition({9, 0});  // half the word, 6.2, and 5.5
         World::myHeroController->heroIsgrounded = false;
       },
       -1},
      {"he lands", [] { World::myHeroController->heroIsgrounded = true; }, 1},
      {"he stays", [] {}, -1},
      {"it breaks",
       [&] {
         // One letter gone is enough to break the word. That also makes it forget that he has
         // reacted, so he does so again when it is whole.
         Move(*aspire[0], {50, 0});
       },
       -1},
      {"it is spelled again",
       [&] {
         Move(aspire, {20, 0});
       },
       1},
      {"he lives anew", [] { WordCraft::ResetEasterEggsActivationBools(); }, 1},
      {"another word",
       [&] {
         Spell("run", {0, 0});
       },
       -1},
  };
  for (const auto& scene : story) {
    SCOPED_TRACE(scene.what);
    scene.happens();
    EXPECT_EQ(Reaction(), scene.reaction);
  }
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(HiddenWordsTest, NobodyIsHeldBesideAWordThatDrivesAThing) {
  Spell("nope", {2, 0});
  // "nope" is part of a word that the segment uses, and that keeps the hero from reacting. With
  // the segment cleared he does, and his reaction is number 0, which is not the same as none.
  WordCraft::ConfigureSegment({"nope-no"}, {nullptr}, {});
  EXPECT_EQ(Reaction(), -1);
  WordCraft::SwitchAllowedToJustWord("nope-no", "", false);
  EXPECT_EQ(Reaction(), -1) << "it has done its work, and is a plain word";
  WordCraft::ConfigureSegment({}, {}, {});
  EXPECT_EQ(Reaction(), 0);
}

TEST_F(HiddenWordsTest, AWordGivesTheHeroAShapeThatHeKeeps) {
  Letters fat = Spell("fat", {2, 0});
  words->CheckWordCrafts();
  HeroEasterEggs& eggs = *World::myHeroEasterEggs;
  EXPECT_EQ(eggs.heroTransformsIndex, 0);
  Spell("hat", {0, 0});
  words->CheckWordCrafts();
  EXPECT_EQ(eggs.heroTransformsIndex, 0) << "two words would change him for ever";
  // "hat" has been there all along, but gets its turn only when "fat" is broken.
  Move(fat, {60, 0});
  words->CheckWordCrafts();
  EXPECT_EQ(eggs.heroTransformsIndex, 1);
}

TEST_F(HiddenWordsTest, TheWorldIsAsItWasWhenItsWordBreaks) {
  Ref<Object> camera = MakeObject("camera");
  camera->Add<Camera>().main = true;
  camera->Add<MainCamera>();
  FilmNoise& old_film = camera->Add<FilmNoise>();
  old_film.SetEnabled(false);
  Letters past = Spell("past", {10, 0});
  words->CheckWordCrafts();
  Play(0.2f);
  EXPECT_TRUE(old_film.enabled());

  // Switched off by hand to see whether the second check would switch it on again, although the
  // word still stands.
  old_film.SetEnabled(false);
  words->CheckWordCrafts();
  Play(0.2f);
  EXPECT_FALSE(old_film.enabled()) << "it happens once";

  old_film.SetEnabled(true);
  // Breaking the word takes the effect back even with the hero 80 away from it.
  hero->transform().SetPosition({90, 0});  // he may have walked on
  Move(*past[0], {60, 0});
  words->CheckWordCrafts();
  Play(0.2f);
  EXPECT_FALSE(old_film.enabled());
}

TEST_F(HiddenWordsTest, ItsLightFadesIntoTheGlowOfAPlainWord) {
  WordCraft::ConfigureSegment({}, {}, {"none", "air"});
  Letters wind = Spell("wind", {0, 20}), air = Spell("air", {40, 0});
  words->CheckWordCrafts();
  // The index is kept at the last letter of the word, and is back at -1 within 1.6 seconds.
  EXPECT_EQ(wind[3]->easterEggIndex, 42);
  EXPECT_EQ(Marks(wind), "wind");
  Play(1.6f);
  EXPECT_EQ(wind[3]->easterEggIndex, -1);
  // Just now does the glow of "wind" appear, and it is gone a second later, while "air", still in
  // the list, keeps its own.
  WordCraft::RemoveFromJustWords("none");
  EXPECT_EQ(Marks(wind), "wind glows for -44");
  Play(1);
  EXPECT_EQ(Marks(wind), "wind");
  EXPECT_EQ(Marks(air), "air glows for 0") << "one that is a plain word, too, goes on as such";
}

}  // namespace
