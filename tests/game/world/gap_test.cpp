#include "game/world/gap.h"

#include "engine/physics/collider.h"
#include "game/words/carved_word.h"
#include "tests/game/hero/hero_stage.h"

namespace {

using GapTest = HeroStage;

// In GAS there is room for one breath at a time.
TEST_F(GapTest, BlowsItsLetterOutAlsoWhileItIsRidOfAnother) {
  Ref<Object> pipe = Instantiate(Load<Template>("chapter2/pipe"), {20, 0, 0});
  Pass(0.2f);
  vec2 middle = pipe->Get<Collider>()->bounds().center();
  MakeLetter("x", middle);
  Pass(0.1f);
  MakeLetter("p", middle);
  Pass(0.5f);
  const Animator& clips = *pipe->Get<Animator>();
  EXPECT_TRUE(clips.GetBool("activate")) << "it gasps";
  Pass(4);
  EXPECT_FALSE(clips.GetBool("activate"));
}

TEST_F(GapTest, MayShowAnotherPictureOfTheLetterThatBends) {
  Ref<Object> road = Instantiate(Load<Template>("chapter1/road"), {20, 0, 0});
  Ref<Object> bent = MakeObject("bent");
  bent->SetActive(false);
  FieldOf<Ref<Object>>(*road->Get<Gap>(), "bentLetter") = bent;
  Ref<LetterBehaviour> b = MakeLetter("b", road->Get<CarvedWord>()->gap->position());
  Pass(1);
  EXPECT_FALSE(bent->active());
  Pass(2);
  EXPECT_TRUE(bent->active() && !b->letterSprite->active());
}

TEST_F(GapTest, KeepsItsLetterFromWhoPullsOnIt) {
  Ref<Object> lamp = InstantiateInactive(Load<Template>("carved_word"), {8, 0, 0});
  lamp->Get<CarvedWord>()->word = {.carved = "low", .missing = "g", .missing_first = true};
  lamp->Add<Gap>();
  lamp->SetActive(true);
  vec2 gap = lamp->Get<CarvedWord>()->gap->position();
  Ref<LetterBehaviour> g = MakeLetter("g", gap);
  hero->transform().SetPosition(vec2(gap.x - 1.8f, 0));
  Pass(0.5f);
  Press("Space");
  Pass(0.4f);
  ASSERT_TRUE(hero->pullLetter);
  Press("A");
  Pass(1);
  EXPECT_NEAR(g->transform().position().x, gap.x, 0.5f);
}

TEST_F(GapTest, DrawsInALetterThatLiesPartlyInItsWord) {
  Ref<Object> lamp = InstantiateInactive(Load<Template>("carved_word"), {20, 0, 0});
  lamp->Get<CarvedWord>()->word = {.carved = "low", .missing = "g", .missing_first = true};
  lamp->Add<Gap>();
  lamp->SetActive(true);
  vec2 gap = lamp->Get<CarvedWord>()->gap->position();
  Ref<LetterBehaviour> g = MakeLetter("g", gap + vec2(3, 0));
  Pass(1);
  EXPECT_NEAR(g->transform().position().x, gap.x, 0.2f);
}

// The same, as a kind of trigger.
TEST_F(GapTest, ComesWithATriggerThatWaitsForALetter) {
  Ref<Object> lamp = InstantiateInactive(Load<Template>("carved_word"), {20, 0, 0});
  lamp->Get<CarvedWord>()->word = {.carved = "low", .missing = "g", .missing_first = true};
  lamp->Add<Trigger>().triggerType = Entered<TriggerKind>("parent_letter");
  lamp->SetActive(true);
  Ref<LetterBehaviour> g = MakeLetter("g", lamp->Get<CarvedWord>()->gap->position());
  Pass(0.5f);
  EXPECT_EQ(lamp->Get<Gap>()->wordCraftLetters[0], g->letterScript);
}

}  // namespace
