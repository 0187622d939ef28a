/*
 * Puts letters into traps and checks which ones are taken, when, and which are left for the hero.
 * The first test has traps and letters alone; the others add a hero and build their pits with
 * Begin, let time pass and clear up with End. What decides is how the letter got there, whether he
 * is near enough to fetch it, and whether the walls around would keep him in. Since several tests
 * run their cases in one world, walls, traps and letters have to be destroyed before the next
 * case.
 */
#include "game/words/recall.h"

#include "tests/game/hero/hero_stage.h"

namespace {

TEST_F(LetterStage, ATrapTakesWhatLiesOrIsWedgedThereAndNotWhatFallsThrough) {
  Ref<Object> trap = Instantiate(Load<Template>("letter_trap"), vec3(0, 6, 0));
  // The trap reaches from 4.5 to 7.5. The shelf's top at 5.5 is inside it, so "l" comes to lie
  // there, while "f" starts at 9 and falls out below.
  trap->Get<BoxCollider>()->SetSize({20, 3});
  ASSERT_EQ(LetterTraps().size(), 1u);
  MakeGround("shelf", {-6, 5}, {4, 1});
  Ref<LetterBehaviour> lies = MakeLetter("l", {-6, 7}), falls = MakeLetter("f", {0, 9}),
                       wedged = MakeLetter("w", {6, 6});
  Play(0.1f);
  // Without weight and speed it hangs in the trap with nothing under it, like a letter jammed
  // between others. That has to last a while before it counts: 0.8 seconds after the start it is
  // spared, at 1.4 it is gone.
  wedged->thisRigisbody2D->gravityScale = 0;  // as if others held it
  wedged->thisRigisbody2D->velocity = {0, 0};
  wedged->physcisLerpIndex = 1;
  Play(0.7f);
  EXPECT_FALSE(wedged->letterDestroyed) << "it might only fly by";
  Play(0.6f);
  EXPECT_TRUE(wedged->letterDestroyed);
  EXPECT_TRUE(lies->letterDestroyed);
  EXPECT_FALSE(falls->letterDestroyed);
}

struct RecallTest : HeroStage {
  // A trap, between walls that are so high.
  void Begin(float walls) {
    // The walls are 2 wide around -8 and 8, so their inner sides are at -7 and 7 and a trap of 14
    // fills the floor between them. The trap goes in last, and tests reach it as made_.back().
    for (float side : {-1.0f, 1.0f})
      if (walls > 0) made_.push_back(MakeGround("ground", {side * 8, walls / 2}, {2, walls}));
    made_.push_back(Instantiate(Load<Template>("letter_trap"), vec3(0)));
    made_.back()->Get<BoxCollider>()->SetSize({14, 0.4f});
  }
  void End() {
    // The list is emptied first, so that the next Begin starts with none of the old objects.
    for (const Ref<Object>& object : std::exchange(made_, {})) Destroy(object);
  }
  std::vector<Ref<Object>> made_;
};

TEST_F(RecallTest, WhatFallsIntoAPitWithHimWaitsForHim) {
  const struct {
    const char* what;
    float walls, he;  // so high are they, there he stands
    bool waits;
  } cases[] = {
      {"beside him", 11, 2, true},
      {"too far away", 11, 6, false},
      {"over which he would get out", 4, 2, false},
      {"on the plain", 0, 2, false},
  };
  for (const auto& [what, walls, he, waits] : cases) {
    SCOPED_TRACE(what);
    Begin(walls);
    hero->transform().SetPosition(vec2(he, 0));
    Ref<LetterBehaviour> r = MakeLetter("r", {0, 4});
    Pass(1.5f);
    EXPECT_EQ(!r->letterDestroyed, waits);
    // From 2 he goes to 6, the same place that was too far away in the second case, and the letter
    // that waited for him is given up.
    if (waits) hero->transform().SetPosition(vec2(he + 4, 0));
    Pass(0.2f);
    EXPECT_TRUE(r->letterDestroyed) << "he has gone";
    Destroy(r->originalParent->object());
    End();
  }
}

TEST_F(RecallTest, WhatHeThrowsOntoTheEdgeOfAWallComesDownToHim) {
  // The wall stands from 4 to 20 and is 4 high, with the trap along its top. "g" comes down 1.5
  // from the edge and slips off to his side; "f" lands in the middle and is lost.
  made_.push_back(MakeGround("ground", {12, 2}, {16, 4}));
  made_.push_back(Instantiate(Load<Template>("letter_trap"), vec3(12, 4, 0)));
  made_.back()->Get<BoxCollider>()->SetSize({16, 0.4f});
  hero->transform().SetPosition(vec2(0));
  Ref<LetterBehaviour> near = MakeLetter("g", {5.5f, 6}), far = MakeLetter("f", {12, 6});
  Pass(1.5f);
  EXPECT_FALSE(near->letterDestroyed);
  EXPECT_LT(near->transform().position().x, 4);
  EXPECT_TRUE(far->letterDestroyed);
  for (const auto& letter : {near, far}) Destroy(letter->originalParent->object());
  End();
}

TEST_F(RecallTest, WhatHePushesUpToAWallGoesAsSoonAsHeLetsGo) {
  for (float walls : {4, 0}) {
    SCOPED_TRACE(walls > 0 ? "a wall" : "no wall: he would get it out of there");
    Begin(walls);
    made_.back()->Get<BoxCollider>()->SetSize({3, 0.4f});
    // The trap now covers 4 to 7, right up to the inner side of the wall, and the letter starts
    // outside it at 1.8.
    made_.back()->transform().SetPosition(vec2(5.5f, 0));
    hero->transform().SetPosition(vec2(0));
    Ref<LetterBehaviour> e = MakeLetter("e", {1.8f, 1});
    Pass(1);
    Press("Space");
    Press("D");
    // At most four seconds of pushing. It ends early when the letter is well inside the trap or
    // already gone, which is what happens without a wall.
    for (int i = 0; i < 40 && !e->letterDestroyed && e->transform().position().x < 4.6f; ++i)
      Pass(0.1f);
    EXPECT_EQ(e->letterDestroyed, walls == 0);
    LetGo("D");
    LetGo("Space");
    Pass(0.5f);
    EXPECT_TRUE(e->letterDestroyed);
    Destroy(e->originalParent->object());
    End();
  }
}

TEST_F(RecallTest, AtTheFootOfAWallOnlyAPileGoes) {
  Instantiate(Load<Template>("road_behind"), vec3(3, 0, 0));
  // The ground ends at 3 with its top at 6, so the letter at 4 lies right at its foot.
  MakeGround("ground", {-7, 3}, {20, 6});
  Ref<LetterBehaviour> e = MakeLetter("e", {4, kAtRest});
  Pass(2);
  EXPECT_FALSE(e->letterDestroyed) << "he can still fetch it";
  Ref<LetterBehaviour> n = MakeLetter("n", {4, 3.3f});
  Pass(3);
  // A letter that has vanished reads as empty and has to be asked about first, before the other
  // two conditions look into it.
  EXPECT_TRUE(!n || n->letterDestroyed || n->transform().position().y < 1.5f)
      << "he would get up there";
  EXPECT_FALSE(e->letterDestroyed);
}

TEST_F(RecallTest, WhatHePutsDownInATrapGoesAtOnce) {
  Begin(11);
  Ref<LetterBehaviour> r = MakeLetter("r", {1.5f, 4});
  Pass(1);
  Lift();
  ASSERT_TRUE(hero->letterLifted());
  Input::Play("0 key S tap");
  // The same pit and height let a letter wait that fell in beside him. This one he laid down
  // himself, so being near does not save it.
  Pass(1.2f);
  EXPECT_TRUE(r->letterDestroyed);
  End();
}

}  // namespace
