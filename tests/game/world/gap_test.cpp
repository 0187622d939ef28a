/*
 * Lays letters near a carved word that lacks one, lets time pass, and looks where they end up.
 * MakeLow carves LOW at a given x and lets the caller add what waits for the missing g, either a
 * Gap or a Trigger. Places are reckoned from the gap or from the middle of the word, and the hero
 * is moved by hand where he should stand in the way or pull.
 */
#include "game/world/gap.h"

#include "engine/physics/collider.h"
#include "game/words/carved_word.h"
#include "tests/game/hero/hero_stage.h"

namespace {

struct GapTest : HeroStage {
  // LOW, which lacks its g, and with it what waits for that.
  template <class C>
  static Ref<CarvedWord> MakeLow(float x, const C& bring) {
    // It is made asleep and woken last, so that the word and whatever bring adds are there before
    // it first runs.
    Ref<Object> low = InstantiateInactive(Load<Template>("carved_word"), {x, 0, 0});
    low->Get<CarvedWord>()->word = {.carved = "low", .missing = "g", .missing_first = true};
    bring(*low);
    low->SetActive(true);
    return low->Get<CarvedWord>();
  }
  static void BringGap(Object& low) { low.Add<Gap>(); }
};

// In GAS there is room for one breath at a time.
TEST_F(GapTest, BlowsItsLetterOutAlsoWhileItIsRidOfAnother) {
  Ref<Object> pipe = Instantiate(Load<Template>("chapter2/pipe"), {20, 0, 0});
  Pass(0.2f);
  vec2 middle = pipe->Get<Collider>()->bounds().center();
  MakeLetter("x", middle);
  Pass(0.1f);
  // The second letter comes a tenth of a second after the first, while the pipe is still busy with
  // that one.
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
  // An object of the test takes the place of the picture, so that its waking can be watched. After
  // one second it must still sleep, and after three it has replaced the sprite of the letter.
  FieldOf<Ref<Object>>(*road->Get<Gap>(), "bentLetter") = bent;
  Ref<LetterBehaviour> b = MakeLetter("b", road->Get<CarvedWord>()->gap->position());
  Pass(1);
  EXPECT_FALSE(bent->active());
  Pass(2);
  EXPECT_TRUE(bent->active() && !b->letterSprite->active());
}

TEST_F(GapTest, KeepsItsLetterFromWhoPullsOnIt) {
  vec2 gap = MakeLow(8, BringGap)->gap->position();
  Ref<LetterBehaviour> g = MakeLetter("g", gap);
  // He stands 1.8 beside the gap, takes hold, and then walks away from it with A. If the gap let
  // go, the letter would come along.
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
  vec2 gap = MakeLow(20, BringGap)->gap->position();
  Ref<LetterBehaviour> g = MakeLetter("g", gap + vec2(3, 0));
  Pass(1);
  EXPECT_NEAR(g->transform().position().x, gap.x, 0.2f);
}

// Upon the W it would hide that, and the lamp should see LOWG.
TEST_F(GapTest, LetsAnyOtherSlideOffTheNearerEndOfItsWord) {
  Ref<CarvedWord> low = MakeLow(20, BringGap);
  // The gap lies at one end, so its distance from the middle at 20 also gives the place beyond the
  // other end. The g at 21.5 is right of the middle and goes to 20 + to_end; the x at 18.5 goes to
  // 20 - to_end.
  const float to_end = 20 - low->gap->position().x;
  Ref<LetterBehaviour> g = MakeLetter("g", vec2(21.5f, 1));
  Pass(1);
  EXPECT_NEAR(g->transform().position().x, 20 + to_end, 0.3f);
  Ref<LetterBehaviour> x = MakeLetter("x", vec2(18.5f, 1));
  Pass(1);
  EXPECT_NEAR(x->transform().position().x, 20 - to_end, 0.3f);
}

// He has laid it down before his feet.
TEST_F(GapTest, LetsNoneSlideThroughHim) {
  MakeLow(20, BringGap);
  // At 23.4 he bars the way of a letter that would slide right from 21.5. Once he is at 30, the
  // same letter gets past 23.
  hero->transform().SetPosition(vec2(23.4f, 0));
  Ref<LetterBehaviour> g = MakeLetter("g", vec2(21.5f, 1));
  Pass(1);
  EXPECT_NEAR(g->transform().position().x, 21.5f, 0.1f);
  hero->transform().SetPosition(vec2(30, 0));
  Pass(1);
  EXPECT_GT(g->transform().position().x, 23);
}

// The same, as a kind of trigger.
TEST_F(GapTest, ComesWithATriggerThatWaitsForALetter) {
  Ref<CarvedWord> low = MakeLow(20, [](Object& place) {
    // No Gap is added here. The trigger has to bring one, and that must hold the script of the
    // letter.
    place.Add<Trigger>().triggerType = Entered<TriggerKind>("parent_letter");
  });
  Ref<LetterBehaviour> g = MakeLetter("g", low->gap->position());
  Pass(0.5f);
  EXPECT_EQ(low->object().Get<Gap>()->wordCraftLetters[0], g->letterScript);
}

}  // namespace
