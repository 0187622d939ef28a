/*
 * Tests a Lie, which swallows words and monsters and lays down the opposite: "hot" becomes "cold",
 * "hate" becomes "love". The fixture shares one Lexicon between the menu and the word craft, and
 * its helpers spell words, place a Lie and find letters again. Most checks ask whether a word is
 * known to WordCraft, where -1 means that it isn't, and where its letters lie. Parameterised
 * suites vary the hero, walls and ledges, because these decide on which side the new word finds
 * room. Other tests cover its shyness, its shadow on the wall, its ways of dying and the spawner
 * that replaces it.
 */
#include "game/monsters/lie.h"

#include "engine/graphics/text_mesh.h"
#include "game/foundation/special_prefabs.h"
#include "game/monsters/lie_spawner.h"
#include "game/monsters/monster.h"
#include "game/monsters/monster_switches.h"
#include "game/monsters/true_shadow.h"
#include "game/play/menu.h"
#include "game/play/rules.h"
#include "game/words/lexicon.h"
#include "tests/game/hero/hero_stage.h"

namespace {

// A monster that only a Lie cares for.
struct Grudge : Monster {
  const char* word() const override { return "hate"; }
  // Only logs that it was called, for a test to fetch with Take. The co_return makes this a
  // coroutine, without which there would be no Routine to return.
  Routine GoToInkularity(float, float) override {
    Happens("swallowed");
    co_return;
  }
  BOOST_DESCRIBE_CLASS(Grudge, (Monster), (), (), ())
};
COMPONENTS(Grudge);

// The stage for a Lie: a floor from x = -100 to 100, the lexicon with the opposites, and the
// layers that its checks look at.
struct LieTest : HeroStage {
  LieTest() {
    Menu::mLexicon = words->mLexicon = std::make_shared<Lexicon>();
    World::staticLieCheckAssets = Layers::Only(11) | Layers::Only(World::main);
    MakeFloor("ground", {0, 0}, {200, 2});
    Pass(0.3f);
  }
  // Menu::mLexicon is static, so it would carry this test's lexicon into the next.
  ~LieTest() override { Menu::mLexicon = nullptr; }

  // The body is made non-kinematic so that physics moves it; several tests lift it into the air
  // and expect it to come down.
  void MakeLie(float x) {
    lie = Instantiate(Load<Template>("monsters/lie"), {x, 0, 0})->Get<Lie>();
    lie->object().Get<Body>()->kinematic = false;
  }
  // Puts a Lie 4 units above a monster with a trigger 5 units high, so that it finds its prey from
  // the air. MakeLie starts it on the floor, which is why it is lifted afterwards.
  void MakeLieAboveGrudge(float x) {
    Ref<Object> grudge = MakeObject("grudge");
    grudge->SetTag("monster");
    grudge->transform().SetPosition(vec2(x, 0));
    grudge->Add<BoxCollider>().SetTrigger(true);
    grudge->Get<BoxCollider>()->SetSize({2, 5});
    grudge->Add<InkularityCheck>();
    grudge->Add<Grudge>();
    MakeLie(x);
    lie->transform().SetPosition(vec2(x, 4));
  }
  // Lays the letters 1.9 apart, so "hot" from 19 lies at 19, 20.9 and 22.8. The wait lets them
  // settle and be read as a word.
  void Spell(const std::string& word, float x) {
    for (char letter : word) MakeLetter(std::string(1, letter).c_str(), {x, kAtRest}), x += 1.9f;
    Pass(0.6f);
  }
  // NAN fails every comparison it is used in, so a missing letter shows up as a failed expectation
  // and not as a crash.
  static float PlaceOf(const char* letter) {
    Ref<LetterBehaviour> found = Find(letter);
    return found ? found->transform().position().x : NAN;
  }
  float distance() const { return std::abs(lie->transform().position().x - place().x); }

  Ref<Lie> lie;
};

TEST_F(LieTest, ShiesFromTheHeroUntilHeIsFarEnough) {
  MakeLie(5);
  Pass(1);
  EXPECT_NEAR(distance(), 5, 0.1f) << "nobody came near";
  Hold("D", 0.35f);
  Pass(4);
  EXPECT_NEAR(distance(), 6, 0.5f);
  EXPECT_GT(lie->transform().position().x, 5.5f);
}

TEST_F(LieTest, LetsHimJumpOverItWhenever) {
  // Different run-ups make him jump off at different distances from it.
  for (float runs : {0.5f, 0.65f, 0.8f, 0.95f}) {
    SCOPED_TRACE(runs);
    hero->transform().SetPosition(vec2(0, 0));
    MakeLie(4);
    Hold("D", runs);
    // Press keeps the key down until LetGo, so he goes on running while W is held for the jump.
    Press("D");
    Hold("W", 0.4f);
    Pass(0.9f);
    LetGo("D");
    EXPECT_GT(place().x - lie->transform().position().x, 1.5f);
    EXPECT_LT(place().y, 0.5f) << "he rides on it";
    Destroy(&lie->object());
    Pass(0.1f);
  }
}

TEST_F(LieTest, GivesWayToWhoeverWalksIntoItWhileItWakes) {
  MakeLie(5);
  lie->GoToBuildUp();
  Pass(2);
  // With nobody near, it stays in this state; the walk below is what ends it.
  EXPECT_TRUE(lie->buildUp) << "nobody came near";
  Hold("D", 0.9f);
  EXPECT_FALSE(lie->buildUp);
  EXPECT_GT(lie->transform().position().x, 6);
}

TEST_F(LieTest, IsPushedLikeItsLettersUntilItRuns) {
  MakeLie(4);
  lie->GoToBuildUp();
  Pass(0.1f);
  Press("D");
  Pass(0.6f);
  const float x = lie->transform().position().x;
  EXPECT_EQ(hero->object().GetBelow<Animator>()->state(), "push");
  Pass(0.5f);
  LetGo("D");
  EXPECT_TRUE(lie->buildUp);
  // Two places half a second apart give its speed, which has to match his own while pushing. Both
  // are read after the push has got going.
  EXPECT_NEAR((lie->transform().position().x - x) / 0.5f, hero->pushingSpeed(), 0.3f);
  EXPECT_NEAR(distance(), 2, 0.3f) << "one sees all of its letters";
  Pass(1.2f);
  Hold("D", 0.2f);
  EXPECT_FALSE(lie->buildUp);
  EXPECT_GT(distance(), 2.8f) << "it has turned round, and not pushed him back";
}

TEST_F(LieTest, GoesUpToAMonsterThatHasStoppedBesideIt) {
  Ref<Object> fear = Instantiate(Load<Template>("monsters/fear"), {30, 0, 0});
  // Its behaviour is switched off so that it stays at 30, 7 units from the Lie.
  fear->Get<Monster>()->SetEnabled(false);
  MakeLie(37);
  Pass(2);
  EXPECT_TRUE(lie->lieDetected);
}

TEST_F(LieTest, MayHaveAWayOfItsOwnUntilASwitchStopsIt) {
  MakeLie(9);
  lie->forceWalkWithHeroDistance = true;
  lie->heroDistanceToForceWalk = 8;
  lie->forcedWalkDirection = 15;
  Ref<Object> stop = MakeObject("stop");
  stop->SetTag("monster_reaction");
  stop->transform().SetPosition(vec2(24, 1));
  stop->Add<BoxCollider>().SetTrigger(true);
  stop->Add<MonsterReactionSwitch>();
  Pass(1);
  // 9 apart is more than the 8 at which the forced walk begins, so it still stands. His short run
  // then brings him within that distance.
  EXPECT_NEAR(distance(), 9, 0.1f);
  Hold("D", 0.4f);
  Pass(3);
  EXPECT_GT(distance(), 12) << "farther than it would flee";
  Pass(6);
  // The switch stands at 24, and without it the walk would go on past that.
  EXPECT_NEAR(lie->transform().position().x, 22, 2);
}

// Distances are measured from x = 20, where the Lie eats. The last letter lies 4.8 from the first
// in each case.
struct Meal {
  const char* name;
  float hero, wall;   // 0: none
  float first, last;  // of the letters that it lays down
};
class LieMealTest : public LieTest, public testing::WithParamInterface<Meal> {};

TEST_P(LieMealTest, TurnsAWordOverOnItsFarSide) {
  const Meal& meal = GetParam();
  hero->transform().SetPosition(vec2(20 + meal.hero, 0));
  // A wall 1 unit thick, so its face is half a unit nearer than the given middle.
  if (meal.wall != 0) MakeGround("ground", {20 + meal.wall, 5}, {1, 10});
  Spell("hot", 19);
  MakeLie(20);
  Pass(1.2f);
  // Swallowed already, though the opposite takes longer to appear.
  EXPECT_EQ(WordCraft::GetHWCI("hot"), -1);
  Pass(4);
  EXPECT_NE(WordCraft::GetHWCI("cold"), -1);
  EXPECT_NEAR(PlaceOf("c"), 20 + meal.first, 0.8f);
  EXPECT_NEAR(PlaceOf("d"), 20 + meal.last, 0.8f);
  // The places above are checked loosely, but the word may not be squeezed: its ends have to be a
  // full 4.8 apart, with a hair for rounding.
  EXPECT_GT(PlaceOf("d") - PlaceOf("c"), 4.79f) << "or a letter stays up on its neighbours";
  Pass(2);
  EXPECT_FALSE(lie) << "one word is all it can stomach";
}

// Without a wall, the word runs from 20 away from the hero. A wall at +5 has its face at 24.5,
// where a "d" at 24.8 would stick in it, so the word moves 1.3 back and ends at 23.5. In the last
// case the face is at 14.5, and "c" moves from 15.2 to 17.5.
INSTANTIATE_TEST_SUITE_P(Meals, LieMealTest,
                         testing::Values(Meal{"HeroOnTheLeft", -9, 0, 0, 4.8f},
                                         Meal{"HeroOnTheRight", 9, 0, -4.8f, 0},
                                         Meal{"WallOnItsFarSide", -9, 5, -1.3f, 3.5f},
                                         Meal{"WallBehindTheOpposite", 9, -6, -2.5f, 2.3f}),
                         [](const auto& meal) { return std::string(meal.param.name); });

TEST_F(LieTest, LetsNobodyRunThroughItWhileItEatsButOverIt) {
  hero->transform().SetPosition(vec2(14, 0));
  Spell("hot", 19);
  MakeLie(20);
  Pass(0.1f);
  Hold("D", 1);
  ASSERT_TRUE(lie->lieDetected);
  // He is stopped before it although he has run for a full second; below he may still turn back,
  // or jump across.
  EXPECT_NEAR(distance(), 1.9f, 0.4f);
  const float x = place().x;
  Hold("A", 0.3f);
  EXPECT_LT(place().x, x - 0.5f);
  Press("D");
  Hold("W", 0.4f);
  Pass(0.6f);
  LetGo("D");
  EXPECT_GT(place().x, 20);
}

TEST_F(LieTest, CastsAShadowThatSaysTheTruth) {
  // Both walls are ready before the word is spelled. The far one at 100 shows that a meal at 20
  // doesn't light up every shadow.
  Ref<TextMesh> shadow =
      Instantiate(Load<Template>("monsters/true_shadow"), {0, 7, 0})->GetBelow<TextMesh>();
  Ref<TextMesh> elsewhere =
      Instantiate(Load<Template>("monsters/true_shadow"), {100, 7, 0})->GetBelow<TextMesh>();
  Spell("hot", 19);
  EXPECT_FALSE(shadow->enabled());
  MakeLie(20);
  Pass(1.2f);
  EXPECT_EQ(shadow->text, "cold") << "before it has said so";
  EXPECT_TRUE(shadow->enabled());
  // The wall was made at 0, so the text has moved to where the Lie is.
  EXPECT_NEAR(shadow->transform().position().x, 20, 1);
  EXPECT_FALSE(elsewhere->enabled());
  Pass(5);
  EXPECT_FALSE(shadow->enabled());
}

TEST_F(LieTest, ShowsWhatItWouldSayOfAMonsterWhileItLives) {
  MakeObject("grudge")->Add<Grudge>();
  Ref<Object> wall = Instantiate(Load<Template>("monsters/true_shadow"), {0, 7, 0});
  // The shadow is tied to a monster by name, and takes its text from the opposite of that
  // monster's word.
  wall->Get<TrueShadow>()->monster = ThingRef("grudge");
  Ref<TextMesh> shadow = wall->GetBelow<TextMesh>();
  Pass(1);
  EXPECT_FALSE(shadow->enabled()) << "nobody is there to say it";
  MakeLie(20);
  Pass(8);
  EXPECT_EQ(shadow->text, "love");
  EXPECT_TRUE(shadow->enabled());
  Destroy(lie->object());
  Pass(5);
  EXPECT_FALSE(shadow->enabled());
}

TEST_F(LieTest, ShowsWhatItWouldSayOfAWornWordUntilThatIsEaten) {
  Ref<Object> first = MakeObject("first letter");
  Ref<Object> wall = Instantiate(Load<Template>("monsters/true_shadow"), {0, 7, 0});
  wall->Get<TrueShadow>()->word = "evil";
  // This letter stands for the whole word: once it is inactive, the word counts as eaten.
  wall->Get<TrueShadow>()->letter = first;
  Ref<TextMesh> shadow = wall->GetBelow<TextMesh>();
  Pass(1);
  EXPECT_FALSE(shadow->enabled()) << "nobody is there to say it";
  MakeLie(20);
  Pass(8);
  EXPECT_EQ(shadow->text, "good");
  EXPECT_TRUE(shadow->enabled());
  first->SetActive(false);
  Pass(5);
  EXPECT_FALSE(shadow->enabled());
  Spell("hot", 28);
  // The letter is active again, but lies 25 units from the Lie, while "hot" begins 8 away and
  // draws it.
  first->SetActive(true);
  first->transform().SetPosition(vec2(45, 0));
  Pass(0.5f);
  EXPECT_FALSE(shadow->enabled()) << "it is after another one";
}

TEST_F(LieTest, ShowsWhatItWouldSayOfTheWordInItsMindUntilItSwallowsAnother) {
  Ref<Object> wall = Instantiate(Load<Template>("monsters/true_shadow"), {20, 7, 0});
  // Neither a monster nor a letter is set, and no Lie is made; such a shadow shows without one.
  wall->Get<TrueShadow>()->word = "evil";
  Ref<TextMesh> shadow = wall->GetBelow<TextMesh>();
  Pass(8);
  EXPECT_EQ(shadow->text, "good");
  EXPECT_TRUE(shadow->enabled()) << "it doesn't fade while nothing else is swallowed";
  // Casting takes the text as it is given, so "cold" is shown and not its opposite.
  TrueShadow::Cast("cold", 20);
  Pass(8);
  EXPECT_EQ(shadow->text, "cold");
  EXPECT_TRUE(shadow->enabled());
}

TEST_F(LieTest, LeavesWhatHasNoOpposite) {
  Spell("of", 20);
  MakeLie(20);
  Pass(2);
  EXPECT_FALSE(lie->lieDetected);
}

TEST_F(LieTest, TriesALoneLetterOnceAndSpitsItOut) {
  MakeLetter("s", {23, kAtRest});
  Pass(0.5f);
  MakeLie(20);
  Ref<LetterBehaviour> letter = Find("s");
  // A letter that is being swallowed shrinks, so its size tells whether it is in the mouth.
  auto size = [&] { return letter->letterSprite->transform().local_scale().x; };
  int bites = 0;
  for (int i = 0; i < 80; ++i) {
    const bool was_free = size() > 0.3f;
    Pass(0.1f);
    // Counts the moments at which the letter shrinks below 0.3, not the time it stays small. Over
    // 8 s there may be one such moment.
    bites += was_free && size() < 0.3f;
  }
  EXPECT_EQ(bites, 1);
  EXPECT_NEAR(size(), 1, 0.01f);
  EXPECT_FALSE(lie->lieDetected);
}

TEST_F(LieTest, GoesUpToWhatHasAnOppositeAndSnapsAtIt) {
  // Reads the Lie when it is called, so it can be defined before there is one.
  auto looks = [this](const char* how) { return lie->object().Get<Animator>()->state() == how; };
  MakeLie(40);
  // A word without an opposite, and nearer than the one that follows, must not draw it.
  Spell("of", 44);
  Pass(1);
  EXPECT_TRUE(looks("standing"));
  Spell("hot", 22);
  Pass(0.4f);
  EXPECT_LT(lie->justMonsterSprites->transform().local_scale().x, 0) << "to the left";
  for (int i = 0; i < 100 && !looks("tempted"); ++i) Pass(0.1f);
  // It stops about 4.3 to the right of the last letter, near x = 30, before it snaps.
  EXPECT_NEAR(lie->transform().position().x - PlaceOf("t"), 4.3f, 0.3f);
  Pass(1);
  EXPECT_FALSE(lie->lieDetected) << "one sees it coming";
  // Taking the first letter far away breaks the word, so the tempted Lie has to give up; putting
  // it back lets it begin again.
  Find("h")->transform().SetPosition(vec2(-30, 1));
  Pass(1.5f);
  EXPECT_TRUE(looks("standing")) << "at nothing any more";
  Find("h")->transform().SetPosition(vec2(22, 1));
  Pass(2.8f);
  EXPECT_TRUE(lie->lieDetected);
}

TEST_F(LieTest, SnapsAtAWordThatHeStandsBefore) {
  Spell("hot", 16);
  // He stands 2.5 to the right of the word, between it and the Lie coming from 32.
  hero->transform().SetPosition(vec2(PlaceOf("t") + 2.5f, 0));
  MakeLie(32);
  for (int i = 0; i < 80 && !lie->lieDetected; ++i) Pass(0.1f);
  EXPECT_TRUE(lie->lieDetected);
}

TEST_F(LieTest, HurriesToWhatHeHasSpelledHimself) {
  // Measures how far a new Lie gets from 50 in 1.5 s when the given words count as spelled before
  // he came.
  auto way = [this](std::vector<std::string> before_him) {
    words->SetWordsAlreadyCraftedInScene(before_him);
    MakeLie(50);
    Pass(1.5f);
    const float x = lie->transform().position().x;
    Destroy(&lie->object());
    Pass(0.1f);
    return 50 - x;
  };
  Spell("hot", 22);
  // C++ doesn't say which call runs first. That does no harm, as each sets its own list and
  // removes its Lie, and the word is too far away to be eaten in that time.
  EXPECT_GT(way({}), 1.5f * way({"hot"}));
}

// Rows of them are a wall.
TEST_F(LieTest, HopsOverALoneLetterOnItsWay) {
  MakeLie(40);
  MakeLetter("s", {34, kAtRest});
  Spell("hot", 22);
  for (int i = 0; i < 70 && !lie->lieDetected; ++i) Pass(0.1f);
  EXPECT_TRUE(lie->lieDetected);
  // It has not pushed the letter before it or carried it along.
  EXPECT_NEAR(PlaceOf("s"), 34, 0.3f);
}

TEST_F(LieTest, StandsClearOfTheWallBehindIt) {
  MakeGround("ground", {18, 5}, {2, 10});
  MakeLie(20);
  Pass(2);
  // The wall's face is at 19, so it moves from 20 to stand 1.7 clear of it.
  EXPECT_NEAR(lie->transform().position().x, 20.7f, 0.15f);
}

TEST_F(LieTest, TurnsOverWhatLiesBesideACarvedLetterAndNeverCoversThat) {
  Ref<Object> carved = Instantiate(Load<Template>("carved/a"), {16.8f, 0.75f, 0});
  carved->GetBelow<LetterBehaviour>()->object().SetLayer(World::ignoreCollisions);
  hero->transform().SetPosition(vec2(8, 0));
  Spell("hot", 18.9f);
  // The carved letter is read together with the loose ones, so the Lie meets a run that is not
  // just "hot".
  ASSERT_NE(WordCraft::GetHWCI("ahot"), -1);
  MakeLie(17);
  Pass(6);
  ASSERT_FALSE(std::isnan(PlaceOf("c"))) << "it has nothing to say of that";
  // The carved letter is at 16.8, so the new word has to begin at least 1.4 to its right.
  EXPECT_GT(PlaceOf("c"), 18.2f);
}

// Where he stands, and where the first of them lay.
class LieReturnsTest : public LieTest,
                       public testing::WithParamInterface<std::pair<float, float>> {};

TEST_P(LieReturnsTest, ItsLettersClearOfWhatItSays) {
  const auto [he, home] = GetParam();
  LetHold({Rule::teaches_lie});
  WordCraft::ConfigureSegment({"up"}, {}, {});
  hero->transform().SetPosition(vec2(he, 0));
  Spell("hot", 19);
  // Laid 10 units apart and far off, so that they don't form a word of their own before they are
  // given to the Lie.
  MakeLetter("l", {-40, kAtRest}), MakeLetter("i", {-50, kAtRest}), MakeLetter("e", {-60, kAtRest});
  Pass(0.3f);
  MakeLie(20);
  for (float x = home; const char* letter : {"l", "i", "e"}) {
    // Gives the letters their homes 1.5 apart, from home to home + 3, and makes them the ones this
    // Lie consists of.
    Find(letter)->ReSpawnPosition({x, 3, 0});
    lie->madeOf.push_back(Find(letter)->letterScript);
    x += 1.5f;
  }
  Pass(6);
  // The rules are put back before the first ASSERT, which would leave the test at once if it
  // failed.
  LetHold({});
  ASSERT_NE(WordCraft::GetHWCI("cold"), -1);
  // The homes span 3 units. The word has to end 1.1 before the first or begin 1.1 after the last,
  // hence 3 + 1.1 = 4.1. With a missing letter both halves are false.
  EXPECT_TRUE(PlaceOf("d") < home - 1.1f || PlaceOf("c") > home + 4.1f) << PlaceOf("c");
}

// Between them they put him and the homes on either side of the meal at 20.
INSTANTIATE_TEST_SUITE_P(Places, LieReturnsTest,
                         testing::Values(std::pair(8, 22), std::pair(24, 14), std::pair(24, 16),
                                         std::pair(31, 18)));

TEST_F(LieTest, SwallowsMonsters) {
  Ref<Object> grudge = MakeObject("grudge");
  grudge->SetTag("monster");
  grudge->transform().SetPosition(vec2(21, 1));
  grudge->Add<BoxCollider>().SetTrigger(true);
  grudge->Add<InkularityCheck>().SetInkularityPossible(false);
  grudge->Add<Grudge>();
  MakeLie(20);
  // In reach but not yet to be swallowed; only the check that is switched on below makes it prey.
  Pass(1);
  EXPECT_FALSE(lie->lieDetected);
  grudge->Get<InkularityCheck>()->SetInkularityPossible(true);
  Pass(6);
  EXPECT_EQ(Take(), "swallowed\n");
  EXPECT_NE(WordCraft::GetHWCI("love"), -1);
}

// It looks at him, so what of it is nearest to the mouth depends on where he stands.
TEST_F(LieTest, DrawsInAFearFromTheSideOnWhichItIs) {
  for (float aside : {-4.3f, 4.3f}) {
    Ref<Object> fear = Instantiate(Load<Template>("monsters/fear"), {30, 0, 0});
    MakeLie(30 + aside);
    Pass(1);
    Animator& figure = *fear->Get<Animator>();
    ASSERT_EQ(figure.state(), "swallowed");
    // True has to mean that the Lie is to the right of the fear, as at 34.3, and false that it is
    // to the left, as at 25.7.
    EXPECT_EQ(figure.GetBool("inkularity_side"), aside > 0);
    Destroy(fear);
    Destroy(&lie->object());
  }
}

TEST_F(LieTest, LooksDownAtAMonsterFromTheEdgeAboveIt) {
  constexpr float kHeight = 5, kEdge = 24;
  // The upper floor ends at x = 24 with its top at 5; both monsters stand below, beyond that edge.
  MakeFloor("ground", {kEdge - 15, kHeight}, {30, kHeight});
  hero->transform().SetPosition(vec2(5, kHeight));
  auto grudge = [](float x) {
    Ref<Object> made = MakeObject("grudge");
    made->transform().SetPosition(vec2(x, 0));
    made->Add<Grudge>();
    return made;
  };
  grudge(31);
  Ref<Object> other = grudge(36);
  MakeLie(16);
  lie->transform().SetPosition(vec2(16, kHeight));
  Pass(2);
  EXPECT_NEAR(lie->transform().position().x, 16, 0.5f) << "it is up to him which one it meets";
  // With one monster left there is no choice to leave to him, and it goes to the edge on its own.
  Destroy(other);
  Pass(5);
  EXPECT_EQ(lie->object().Get<Animator>()->state(), "peering");
  EXPECT_GT(lie->transform().position().x, kEdge - 2.5f);
  EXPECT_NEAR(lie->transform().position().y, kHeight, 0.1f) << "and he has to drive it on";
}

TEST_F(LieTest, NoticesAMonsterAsFarAsItIsSeen) {
  Ref<Object> grudge = MakeObject("grudge");
  grudge->SetTag("monster");
  grudge->transform().SetPosition(vec2(33, 0));
  grudge->Add<BoxCollider>().SetTrigger(true);
  grudge->Add<InkularityCheck>();
  grudge->Add<Grudge>();
  MakeLie(20);
  Pass(1);
  // The monster's own trigger is 13 units away, too far to be noticed.
  EXPECT_FALSE(lie->lieDetected);
  // A child with a trigger of its own, 2 units from the Lie, makes the whole monster count as
  // near.
  Ref<Object> tail = MakeObject("tail", &*grudge);
  tail->transform().SetPosition(vec2(22, 1));
  tail->Add<BoxCollider>().SetTrigger(true);
  tail->Add<InkularityCheck>();
  Pass(1);
  EXPECT_TRUE(lie->lieDetected);
}

TEST_F(LieTest, HasNothingToSayOfWhatOnlyPassesForAMonster) {
  Ref<Object> scarecrow = MakeObject("scarecrow");
  scarecrow->SetTag("monster");
  scarecrow->transform().SetPosition(vec2(21, 1));
  scarecrow->Add<BoxCollider>().SetTrigger(true);
  scarecrow->Add<InkularityCheck>();
  MakeLie(20);
  Pass(6);
  EXPECT_FALSE(scarecrow->active());
  // The scarecrow is gone, but it has no Monster to give a word, so neither letters nor the Lie
  // remain. The leading :: reaches the global Find, which the stage's Find by name would hide.
  EXPECT_FALSE(lie || ::Find<Letter>());
}

TEST_F(LieTest, LaysItsWordDownBelowAnyRoof) {
  // The roof's underside is at 5.5 - 0.35 = 5.15; letters let go from above it would stay on top.
  MakeGround("ground", {20, 5.5f}, {60, 0.7f});
  hero->transform().SetPosition(vec2(11, 0));
  Spell("hot", 19);
  MakeLie(20);
  Pass(6);
  ASSERT_NE(WordCraft::GetHWCI("cold"), -1);
  EXPECT_LT(Find("o")->transform().position().y, 2);
}

// Half of a word that comes down beside its ledge says nothing.
struct Ledge {
  const char* name;
  // Unlike those of a Meal, these are places in the scene and not distances from the Lie.
  float hero, last;  // of the letters that it lays down
};
class LieLedgeTest : public LieTest, public testing::WithParamInterface<Ledge> {};

TEST_P(LieLedgeTest, KeepsItsWordTogether) {
  constexpr float kHeight = 3;
  // The ledge reaches from x = 1.5 to 23.5, with its top at 3.
  MakeFloor("ground", {12.5f, kHeight}, {22, kHeight});
  hero->transform().SetPosition(vec2(GetParam().hero, kHeight));
  float x = 19;
  for (const char* letter : {"h", "o", "t"}) MakeLetter(letter, {x, kHeight + kAtRest}), x += 1.9f;
  Pass(0.6f);
  MakeLie(20);
  lie->transform().SetPosition(vec2(20, kHeight));
  Pass(6);
  ASSERT_NE(WordCraft::GetHWCI("cold"), -1);
  EXPECT_NEAR(PlaceOf("d"), GetParam().last, 0.8f);
  EXPECT_GT(Find("d")->transform().position().y, kHeight);
}

// From 20 a word 4.8 long would end at 24.8, past the edge at 23.5, so it is drawn back to end at
// 22.7 and begins near 17.9. A hero at 17.2 stands too close to that, and the word goes to his
// other side.
INSTANTIATE_TEST_SUITE_P(Ledges, LieLedgeTest,
                         testing::Values(Ledge{"BeforeHim", 9, 22.7f},
                                         Ledge{"PastHimForWantOfRoom", 17.2f, 15.6f}),
                         [](const auto& ledge) { return std::string(ledge.param.name); });

// It jumps down on what it swallows, and hangs in the air beside the ledge that it came from.
TEST_F(LieTest, LaysItsWordDownBesideItsLedge) {
  // This ledge ends at x = 19, so the Lie at 20 and 4 units up has nothing under it.
  MakeGround("ground", {16, 3.5f}, {6, 0.7f});
  hero->transform().SetPosition(vec2(28, 0));
  MakeLieAboveGrudge(20);
  Pass(7);
  ASSERT_NE(WordCraft::GetHWCI("love"), -1);
  EXPECT_LT(Find("l")->transform().position().y, 2);
}

// Whoever looks on from above runs over the edge, and is to get behind what it says.
TEST_F(LieTest, LeavesHimRoomToComeDownBehindItsWord) {
  // The ledge ends at x = 18 with its top at 4, where he stands.
  MakeGround("ground", {13, 3.65f}, {10, 0.7f});
  hero->transform().SetPosition(vec2(16, 4));
  MakeLieAboveGrudge(20);
  // Stops as soon as the first letter is there, because the next check is about where the Lie is
  // at that moment.
  for (int i = 0; i < 60 && std::isnan(PlaceOf("l")); ++i) Pass(0.1f);
  EXPECT_LT(lie->transform().position().y, 0.2f) << "nothing holds it up there any more";
  Pass(4);
  ASSERT_NE(WordCraft::GetHWCI("love"), -1);
  // He runs over the edge and has to land on the floor to the left of the word, not on top of it.
  Hold("D", 1.5f);
  EXPECT_LT(place().y, 0.2f);
  EXPECT_LT(place().x, PlaceOf("l"));
}

TEST_F(LieTest, CantStandGold) {
  MakeLie(20);
  Ref<Object> light = MakeObject("light");
  // With radius 3 at height 3, the light just reaches the floor on which it stands.
  light->transform().SetPosition(vec2(20, 3));
  light->Add<CircleCollider>().SetTrigger(true);
  light->Get<CircleCollider>()->SetRadius(3);
  WordCraft::healingFeather = light->Get<Collider>();
  Pass(0.6f);
  EXPECT_TRUE(lie->lieDied);
  Pass(2.4f);
  EXPECT_FALSE(lie);
  // The fixture doesn't clear the feather, so it is done here, before the light goes with the
  // scene.
  WordCraft::healingFeather = nullptr;
}

// Its nose holds it up where its feet have nothing below them.
TEST_F(LieTest, SlipsOffWhatItsHeadLiesOn) {
  for (float side : {-1.0f, 1.0f}) {
    // The near end of the ledge is 2 units from x = 20. The Lie is set 1.1 short of it, turned
    // towards it and a little below its top, so just the head is over it.
    Ref<Object> ledge = MakeFloor("ground", {20 + side * 12, 4}, {20, 0.7f});
    MakeLie(20);
    lie->justMonsterSprites->transform().SetLocalScale(vec3(side, 1, 1));
    lie->transform().SetPosition(vec2(20 + side * 0.9f, 3.6f));
    Pass(2);
    EXPECT_LT(lie->transform().position().y, 0.2f) << side;
    Destroy(&lie->object());
    Destroy(*ledge);
    Pass(0.1f);
  }
}

TEST_F(LieTest, ThrowsItselfOffWhatItCantGetOver) {
  for (float height : {0.6f, 1.0f, 8.0f}) {
    Ref<Object> step = MakeGround("ground", {10, height / 2}, {2, height});
    hero->transform().SetPosition(vec2(0, 0));
    MakeLie(2.5f);
    float farthest = 0, returned = 0;
    for (int i = 0; i < 60; ++i, Pass(0.1f)) {
      // Drives it to the step without pushing: he runs while he is more than 3 behind and stops
      // when he has come closer.
      distance() > 3 ? Press("D") : LetGo("D");
      farthest = std::max(farthest, lie->transform().position().x);
      // The farthest it has come back from its foremost place; together the two values tell
      // getting over from turning round.
      returned = std::max(returned, farthest - lie->transform().position().x);
    }
    LetGo("D");
    // It climbs 0.6, passing the middle of the step at 10. At 1 and 8 it has to come back by more
    // than 1.
    EXPECT_EQ(farthest > 10, height < 0.8f) << height;
    EXPECT_EQ(returned > 1, height > 0.8f) << height;
    Destroy(&lie->object());
    Destroy(*step);
    Pass(0.1f);
  }
}

// Whatever becomes of it, he can make another one.
TEST_F(LieTest, LeavesItsLettersWhereNobodyGetsAtIt) {
  auto& prefabs = MakeObject("prefabs")->Add<SpecialPrefabs>();
  prefabs.monsterPrefabs = {Load<Template>("monsters/lie")};
  prefabs.Create();
  // The low step is 0.4 high and the wall at 40 is 1 high. Both stand between the letters and the
  // places to which the Lie is moved.
  MakeGround("ground", {20, 0.2f}, {1, 0.4f});
  MakeGround("ground", {40, 0.5f}, {1, 1});
  float x = 9;
  for (const char* letter : {"l", "i", "e"}) MakeLetter(letter, {x, kAtRest}), x += 1.45f;

  struct {
    const char* where;
    vec2 place;
    bool lives;
  } cases[] = {{"behind a low step", {30, 0}, true},
               {"behind a wall", {50, 0}, false},
               {"over an abyss", {150, 0}, false}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.where);
    // Time for the three letters to turn into a Lie, in later rounds once they are back.
    Pass(7.5f);
    lie = ::Find<Lie>();
    ASSERT_TRUE(lie) << "it came to life";
    lie->transform().SetPosition(c.place);
    Pass(9);
    EXPECT_EQ(bool(lie), c.lives);
    // The one behind the low step is still alive, so the test ends it to free its letters for the
    // next round.
    if (lie) Destroy(&lie->object()), lie->Vanish();
    Pass(3);
    // The first letter is back where it was laid, which the next round needs to make another Lie.
    EXPECT_NEAR(PlaceOf("l"), 9, 0.6f);
  }
}

TEST_F(LieTest, IsFollowedByTheNext) {
  LieSpawner& spawner = MakeObject("spawner")->Add<LieSpawner>();
  spawner.mLiePrefab = Load<Template>("monsters/lie");
  spawner.mLieSpawn = &MakeObject("place")->transform();
  spawner.mLieSpawn->SetPosition(vec2(30, 0));
  // The first one comes without being asked for.
  Pass(2.1f);
  ASSERT_EQ(FindAll<Lie>().size(), 1u);
  spawner.SpawnNewLie();
  spawner.SpawnNewLie();
  Pass(2.1f);
  EXPECT_EQ(FindAll<Lie>().size(), 2u) << "asked for twice, it came once";
  // Losing one brings a replacement without a further call, so the number stays at two.
  Destroy(&FindAll<Lie>()[0]->object());
  Pass(2.1f);
  EXPECT_EQ(FindAll<Lie>().size(), 2u);

  FindAll<Lie>()[0]->Vanish();  // in golden light
  Pass(2.1f);
  EXPECT_EQ(FindAll<Lie>().size(), 2u);

  // With this letter in the scene the spawner has what it waits for, and the next loss is not made
  // good.
  spawner.enough = "n";
  MakeLetter("n", {60, kAtRest});
  Destroy(&FindAll<Lie>()[0]->object());
  Pass(4);
  EXPECT_EQ(FindAll<Lie>().size(), 1u) << "one has brought what was wanted";
}

}  // namespace
