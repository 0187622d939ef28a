/*
 * Lets letters live through simulated seconds and checks where they end up: height, parent, tag,
 * layer, state of the body and the words they spell. A test sets the scene, makes letters, runs
 * Play and then looks; letters need that time to land before they are lifted, thrown or killed.
 * Words are heard through a lamp that writes into a log, which Take reads and empties. A letter
 * that dies comes back as a new object, so it is looked up again with Find instead of through the
 * old reference.
 */
#include <nlohmann/json.hpp>
#include <set>

#include "engine/graphics/sprite_renderer.h"
#include "game/sound/audio_mixer.h"
#include "game/words/letter_curve_lerp.h"
#include "game/words/made_letter.h"
#include "game/world/assets.h"
#include "game/world/respawn_container.h"
#include "game/world/world_triggers.h"
#include "tests/game/words/letter_stage.h"

namespace {

// Writes each switch into the log, so that Take shows not only the last state but also a flicker
// or a word reported twice.
struct Shining : Assets {
  void ActivateAsset(bool condition, const std::string& word, Ref<Transform>) override {
    Happens(word, condition ? " shines" : " is dark");
  }
  BOOST_DESCRIBE_CLASS(Shining, (Assets), (), (), ())
};

COMPONENTS(Shining);

struct LetterTest : LetterStage {};

TEST_F(LetterTest, FallsRestsSpellsDiesAndComesBackToSpellAgain) {
  Ref<Object> lamp = MakeObject("lamp");
  lamp->Add<Shining>();
  WordCraft::ConfigureSegment({"up"}, {lamp}, {});
  MakeLetter("u", {0, 3});
  Ref<LetterBehaviour> p = MakeLetter("p", {2.3f, 3});
  // Kept apart from p, because the whole life is replaced, and this reference turning null shows
  // when.
  Ref<Object> first_life = p->object().parent();
  WorldTriggers& segment = FindNamed("segment")->Add<WorldTriggers>();
  segment.things.resize(1);
  // Filled in by hand, as this letter didn't come from the segment's own list; the new life has to
  // be put into the same entry.
  segment.things[0].object = first_life;

  Play(2);
  EXPECT_TRUE(p->letterIsGrounded);
  EXPECT_NEAR(p->transform().position().y, kAtRest, 0.02f);
  EXPECT_EQ(Take(), "up shines\n");
  // Two more seconds put the body to sleep, so the spikes must reach a letter that no longer
  // moves.
  Play(2);
  EXPECT_TRUE(p->thisRigisbody2D->asleep());

  Ref<Object> spikes = MakeGround("spikes_death", p->transform().position(), {0.2f, 0.2f});
  // A trigger only overlaps, while a solid box in the middle of the letter would push it away.
  spikes->Get<BoxCollider>()->SetTrigger(true);
  Play(0.1f);
  EXPECT_EQ(Take(), "up is dark\n") << "at once, not only with the next check";
  EXPECT_TRUE(p->letterDestroyed);
  Destroy(spikes);

  // With the 0.1 before it this makes 1.9 seconds since the spikes came, and the next step makes
  // 2.1, so the change of lives must fall between the two.
  Play(1.8f);
  EXPECT_TRUE(first_life);
  Play(0.2f);
  EXPECT_FALSE(first_life);
  p = Find("p");
  ASSERT_TRUE(p);
  EXPECT_EQ(segment.things[0].object, p->object().parent()) << "it is the same thing as before";
  EXPECT_EQ(Take(), "") << "the lamp has heard of it; the new letter is still coming in";
  Play(2);
  EXPECT_NEAR(p->transform().position().x, 2.3f, 0.3f);
  EXPECT_NEAR(p->transform().position().y, kAtRest, 0.02f);
  EXPECT_EQ(Take(), "up shines\n");
}

TEST_F(LetterTest, RidesOnWhatMovesAndGetsOffAgain) {
  Ref<Object> lift = MakeGround("moving_ground", {0, 0.5f}, {8, 1});
  lift->Add<Body>().kinematic = true;
  Ref<LetterBehaviour> a = MakeLetter("a", {-2, 2}), o = MakeLetter("o", {2, 2});
  Play(2);
  // Whoever stands on moving ground becomes its child, which is how it is carried. Its tag changes
  // too, but the o keeps the plain one.
  EXPECT_EQ(a->object().parent(), lift);
  EXPECT_EQ(a->object().tag(), "moving_letter");
  EXPECT_EQ(o->object().tag(), "letter") << "a bump sets it rolling";

  // A hundred steps of 0.06 and 0.02 add up to 6 and 2: the letter goes from x -2 to 4 and the
  // lift's top from 1 to 3.
  for (int i = 0; i < 100; ++i) {
    lift->transform().Translate({0.06f, 0.02f});
    Frames(1);
  }
  EXPECT_NEAR(a->transform().position().x, 4, 0.05f);
  EXPECT_NEAR(a->transform().position().y, 3 + kAtRest, 0.05f);
  EXPECT_NEAR(a->letterScript->transform().position().x, 4, 0.1f) << "its word goes along";

  // The lift now reaches from x 2 to 10, so at -10 there is only the plain ground to stand on, and
  // the letter must return to its original parent.
  a->transform().SetPosition(vec2(-10, kAtRest));
  Play(0.2f);
  EXPECT_EQ(a->object().parent(), &a->originalParent->object());
  EXPECT_EQ(a->object().tag(), "letter");
}

TEST_F(LetterTest, IsCarvedIntoAStoreyAndStaysThereWhoeverStandsBeforeIt) {
  Ref<Object> storey = MakeGround("moving_ground", {0, 0.5f}, {20, 1});
  storey->Add<Body>().kinematic = true;
  Ref<Object> sign = Instantiate(Load<Template>("carved/o"), vec3(2, 1 + kAtRest, 0));
  sign->SetParent(storey);
  Ref<LetterBehaviour> carved = sign->GetBelow<LetterBehaviour>();
  carved->object().SetLayer(World::ignoreCollisions);  // others slide along before it
  Ref<LetterBehaviour> loose = MakeLetter("t", {1, 2});
  Play(2);
  // Spreads the way over 50 frames, so that riders are carried in small steps. Two calls with 3
  // each raise the storey's top from 1 to 7, hence 7.75 for both letters in the end.
  auto lift = [&](vec2 by) {
    for (int i = 0; i < 50; ++i) {
      storey->transform().Translate(by / 50.0f);
      Frames(1);
    }
  };
  lift({0, 3});
  // About x -3 it still stands on the storey, which is 20 wide, and has to go on riding.
  loose->transform().Translate({-4, 0});  // somebody pulls it away
  lift({0, 3});
  EXPECT_NEAR(carved->transform().position().x, 2, 1e-3f);
  EXPECT_NEAR(carved->transform().position().y, 7 + kAtRest, 0.1f);
  EXPECT_NEAR(loose->transform().position().y, 7 + kAtRest, 0.1f);

  carved->DestroyLetter(1, "smash");
  Play(3);
  ASSERT_TRUE(Find("o"));
  EXPECT_FALSE(Find("o")->taken) << "what is smashed out of a wall comes back loose";
  EXPECT_NEAR(Find("o")->transform().position().x, 2, 0.5f);
}

TEST_F(LetterTest, FallsOnceWhoeverHasTakenItAlongLetsGo) {
  Ref<Object> wall = MakeGround("wall_press", {3, 1}, {1, 1});
  Ref<LetterBehaviour> letter = MakeLetter("a", {0, 1});
  Play(2);
  // The wall at x 3 doesn't touch the letter at 0, so parenting alone must hold it up: 0.75 and
  // the wall's 4 make 4.75.
  letter->ParentTo(wall->transform());
  wall->transform().Translate({0, 4});
  Play(0.5f);
  EXPECT_NEAR(letter->transform().position().y, 4 + kAtRest, 0.1f);
  letter->LetGo(wall->transform());
  Play(2);
  EXPECT_NEAR(letter->transform().position().y, kAtRest, 0.05f);
}

// The letters hang below their ground in the hierarchy, the i below the m and the m below the
// lift, so they have to leave it before they are destroyed or switched off with it.
TEST_F(LetterTest, StaysWhenItsGroundEnds) {
  for (bool destroyed : {true, false}) {
    Ref<Object> lift = MakeGround("moving_ground", {0, 4}, {8, 1});
    lift->Add<Body>().kinematic = true;
    Ref<LetterBehaviour> below = MakeLetter("m", {0, 6}), above = MakeLetter("i", {0, 8});
    Play(2);
    ASSERT_EQ(below->object().parent(), lift);
    ASSERT_EQ(above->object().parent(), &below->object());
    if (destroyed) Destroy(lift);
    else lift->SetActive(false);
    Play(2);
    for (Ref<LetterBehaviour> letter : {below, above}) {
      ASSERT_TRUE(letter);
      EXPECT_TRUE(letter->active());
      EXPECT_EQ(letter->object().tag(), "letter");
      EXPECT_FALSE(letter->thisRigisbody2D->kinematic);
    }
    EXPECT_NEAR(below->transform().position().y, kAtRest, 0.05f);
    // Had it fallen beside the other, it would lie at 0.75 too; above 1.75 it still stands on it.
    EXPECT_GT(above->transform().position().y, kAtRest + 1);
    // A body may hang below something else by now, so the end of its original parent has to take
    // it along, which the empty search below proves.
    for (Ref<LetterBehaviour> letter : {below, above}) Destroy(letter->originalParent->object());
    Play(0.1f);
    EXPECT_TRUE(FindAll<LetterBehaviour>().empty()) << "bodies go with their letters";
  }
}

TEST_F(LetterTest, SlipsOffAnEdgeThatDoesNotReachBelowItsMiddle) {
  MakeGround("ground", {-4, 2.5f}, {8, 5});  // its edge is at 0
  // The ground's top is at 5, so a letter that stays rests at about 5.75 and one that slips off
  // ends near 0.75. With its middle 0.2 past the edge it still holds, at 0.5 it doesn't.
  for (const auto& [x, stays] : std::initializer_list<std::pair<float, bool>>{
           {1.6f, false}, {1, false}, {0.5f, false}, {0.2f, true}, {-0.3f, true}}) {
    SCOPED_TRACE(x);
    Ref<LetterBehaviour> m = MakeLetter("m", {x, 6});
    Play(2);
    EXPECT_EQ(m->transform().position().y > 5, stays);
    Destroy(m->originalParent->object());
  }
  Ref<Object> post = MakeGround("ground", {5, 2.5f}, {0.2f, 5});
  Ref<LetterBehaviour> m = MakeLetter("m", {5, 6});
  Play(2);
  EXPECT_GT(m->transform().position().y, 5) << "on a post";
  // The post now covers x 0.8 to 1.0 and the ledge ends at 0. The middle at 0.45 has nothing below
  // it, but support on both sides must count as standing.
  post->transform().SetPosition(vec2(0.9f, 2.5f));
  m->transform().SetPosition(vec2(0.45f, 6));
  Play(2);
  EXPECT_GT(m->transform().position().y, 5) << "over a gap";
}

TEST_F(LetterTest, BodiesEndWhereTheDrawingEnds) {
  for (char character = 'a'; character <= 'z'; ++character) {
    Ref<LetterBehaviour> letter = MakeLetter(std::string(1, character).c_str(), {0, 5});
    Bounds drawn = letter->object().Child("letter_sprite")->Get<SpriteRenderer>()->bounds();
    // A letter may have several colliders, so their boxes are joined before the corners are
    // compared.
    Bounds body = Bounds::Empty();
    for (Ref<Collider> collider : letter->object().GetAll<Collider>()) {
      body.Include(collider->bounds().min);
      body.Include(collider->bounds().max);
    }
    EXPECT_LT(glm::distance(drawn.min, body.min), 0.05f) << character;
    EXPECT_LT(glm::distance(drawn.max, body.max), 0.05f) << character;
    Destroy(letter->object().parent());
  }
}

TEST_F(LetterTest, AnORollsOverSeamsAndStandsOnlyOnWhatIsBelowIt) {
  // Tiles 4 wide meet at x -6, -2 and 2. Starting at -6.5, the o has to get over the first seam,
  // where a body could catch on a corner.
  for (float x : {-8, -4, 0, 4}) MakeGround("ground", {x, 0.5f}, {4, 1});
  Ref<LetterBehaviour> o = MakeLetter("o", {-6, 3});
  Play(1);
  for (bool rolls : {true, false}) {  // words hold it upright
    o->transform().SetPosition(vec2(-6.5f, 1 + 0.82f));
    o->transform().SetAngle(0);
    for (int i = 0; i < 300; ++i) {
      // Set anew before each frame, so that friction or the letter's own update can't end the
      // rolling or the push.
      o->thisRigisbody2D->fixedAngle = !rolls;
      o->thisRigisbody2D->velocity.x = 0.8f;
      Frames(1);
    }
    EXPECT_GT(o->transform().position().x, -5) << rolls;
    if (rolls) EXPECT_GT(std::abs(o->transform().angle()), 10);
  }
  MakeGround("ground", {10, 5}, {1, 10});
  // The wall's face is at 9.5 and 0.82 is half the o's width, so they touch at the side while the
  // o is still high above the ground.
  o->transform().SetPosition(vec2(10 - 0.5f - 0.82f, 6));
  Play(0.1f);
  EXPECT_FALSE(o->letterIsGrounded) << "a wall beside it is no ground";
}

TEST_F(LetterTest, DeathWins) {
  // Lambdas without captures turn into plain function pointers, so calls with different arguments
  // fit into one table. Each is made right after DestroyLetter, with no frame between, and must
  // not undo the death.
  void (*const kCalls[])(LetterBehaviour&) = {
      [](LetterBehaviour& letter) { letter.Settle(); },
      [](LetterBehaviour& letter) { letter.EnablePhysics(); },
      [](LetterBehaviour& letter) { letter.KickOutOfScreen(1); },
      [](LetterBehaviour& letter) {
        letter.ApplyGasForce({0, 3000});
      },
      [](LetterBehaviour& letter) { letter.ResetRespawn(); },
      [](LetterBehaviour& letter) {
        letter.Release({0, 9}, 1);
      },
  };
  for (auto call : kCalls) {
    Ref<LetterBehaviour> letter = MakeLetter("x", {0, 1});
    Play(1);
    letter->DestroyLetter(1, "smash");
    call(*letter);
    // Half of the dying second: the letter still exists and can be asked, and it is removed before
    // a new life can come.
    Play(0.5f);
    EXPECT_TRUE(letter->thisRigisbody2D->kinematic);
    EXPECT_FALSE(letter->object().Get<Collider>()->enabled());
    EXPECT_TRUE(WordCraft::segmentLetters.empty());
    Destroy(letter->object().parent());
    Play(0.1f);
  }
}

TEST_F(LetterTest, SleepsAfterASilentLanding) {
  for (const char* character : {"j", "o", "h"}) {
    Ref<LetterBehaviour> letter = MakeLetter(character, {0, 1});
    Play(2.5f);
    // Raised by just 0.02, it lands with hardly any speed and must still fall asleep.
    letter->transform().SetPosition(vec2(0, letter->transform().position().y + 0.02f));
    Play(2);
    EXPECT_TRUE(letter->thisRigisbody2D->asleep()) << character;
    Destroy(letter->object().parent());
  }
}

TEST_F(LetterTest, IsCarriedThrownAndCarriedAgain) {
  Ref<LetterBehaviour> letter = MakeLetter("a", {0, 1}), rider = MakeLetter("i", {0, 3});
  Ref<Transform> arm = &MakeObject("arm")->transform();
  Play(1);
  for (int direction : {1, -1}) {
    arm->SetPosition(vec2(0, 5));
    EXPECT_TRUE(letter->Lift(arm, direction));
    EXPECT_FALSE(letter->Lift(arm, direction)) << "he has it already";
    // Lift has hung the original parent on the arm, so a local position of zero puts the letter
    // exactly where the arm is.
    letter->originalParent->SetLocalPosition(vec3(0));
    Play(0.5f);
    EXPECT_EQ(vec2(letter->transform().position()), vec2(0, 5));
    EXPECT_LT(rider->transform().position().y, 4) << "who stood on it stays behind";

    auto side = static_cast<float>(direction);
    // The speed is given as if thrown to the right, and its x is multiplied by the direction: -1
    // turns {10, 16} into {-10, 16}.
    letter->Release({10, 16}, direction);
    EXPECT_EQ(letter->thisRigisbody2D->velocity, vec2(10 * side, 16));
    Play(0.05f);
    EXPECT_FALSE(letter->object().Get<Collider>()->enabled()) << "it would hit him";
    // This makes 0.15 seconds since the throw. At 10 a second the letter has come about 1.5 far,
    // past the 1 asked for below, and may collide again.
    Play(0.1f);
    EXPECT_TRUE(letter->object().Get<Collider>()->enabled());
    EXPECT_GT(letter->transform().position().x * side, 1);
    Play(3);
    EXPECT_NEAR(letter->transform().position().y, kAtRest, 0.05f);
    EXPECT_EQ(letter->transform().scale(), vec3(1));
  }

  letter->Lift(arm, 1);
  // Killed while still in the arm's hands: the one that is to come back mustn't vanish with the
  // arm, which is destroyed before the second is over.
  letter->DestroyLetter(1, "smash");
  Destroy(arm->object());
  Play(1.5f);
  EXPECT_TRUE(Find("a")) << "he doesn't take it along into his death";
}

TEST_F(LetterTest, CollidersAreOnUnlessAStateKeepsThemOff) {
  // The label is the expectation too: a state whose name starts with "off" must leave the collider
  // disabled, the others enabled.
  const std::pair<const char*, void (*)(LetterBehaviour&)> kStates[] = {
      {"", [](LetterBehaviour&) {}},
      {"off: lifted", [](LetterBehaviour& letter) { letter.letterLifted = true; }},
      {"off: thrown",
       [](LetterBehaviour& letter) {
         letter.letterThrownNoColliders = true;
         letter.throwDirection = 1;
       }},
      {"off: kept off", [](LetterBehaviour& letter) { letter.passable = true; }},
      {"off: by a clip",
       [](LetterBehaviour& letter) {
         letter.object().Send("enableColliders", true);
         letter.object().Send("CollidersEnabled", false);
       }},
      {"off: part of a lie", [](LetterBehaviour& letter) { letter.letterIsPartOfLie(true); }},
      {"off: destroyed", [](LetterBehaviour& letter) { letter.DestroyLetter(9, "smash"); }},
      {"off: kicked out", [](LetterBehaviour& letter) { letter.KickOutOfScreen(1); }},
      {"left alone", [](LetterBehaviour& letter) { letter.ignoreAllUpdates = true; }},
      {"in water", [](LetterBehaviour& letter) { letter.letterInWater = true; }},
      {"held", [](LetterBehaviour& letter) { letter.MakeKinematic(); }},
  };
  std::vector<Ref<LetterBehaviour>> letters;
  for (size_t i = 0; i < std::size(kStates); ++i)
    letters.push_back(MakeLetter("i", {static_cast<float>(i) * 4 - 20, 1}));
  Play(1.5f);
  for (size_t i = 0; i < std::size(kStates); ++i) kStates[i].second(*letters[i]);
  // Gives the states some frames to act in, while the death that takes 9 seconds is far from over,
  // so its letter can still be asked.
  Play(0.2f);
  for (size_t i = 0; i < std::size(kStates); ++i) {
    std::string state = kStates[i].first;
    EXPECT_EQ(letters[i]->object().Get<Collider>()->enabled(), !state.starts_with("off")) << state;
  }
}

TEST_F(LetterTest, DiesOfWhatIsMeantForIt) {
  constexpr auto nothing = [](LetterBehaviour&) {};
  const struct {
    const char* tag;
    void (*prepare)(LetterBehaviour&);
    // Dying and coming back are separate answers, since a container_platform kills for good.
    bool dies, returns;
  } kCases[] = {
      {"spikes_death", nothing, true, true},
      {"trap_death", nothing, true, true},
      {"trap_death", [](LetterBehaviour& letter) { letter.buildingMonster = true; }, false, false},
      {"platform_death", nothing, true, true},
      {"platform_death",
       [](LetterBehaviour& letter) {
         // The danger is put wherever the letter is, so it touches this one too; what saves it is
         // being in the air.
         letter.transform().Translate({0, 4});
         letter.letterIsGrounded = false;
       },
       false, false},
      {"container_platform", nothing, true, false},
      {"water", nothing, false, false},
  };
  for (const auto& [tag, prepare, dies, returns] : kCases) {
    Ref<LetterBehaviour> letter = MakeLetter("x", {0, 1});
    Play(1.5f);
    prepare(*letter);
    Ref<Object> danger = MakeGround(tag, letter->transform().position(), {0.5f, 0.5f});
    danger->SetLayer(World::main);  // nobody stands on it
    danger->Get<BoxCollider>()->SetTrigger(true);
    Play(0.1f);
    EXPECT_EQ(letter->letterDestroyed, dies) << tag;
    Destroy(danger);
    // Together with the 0.1 above this is 2.2 seconds, enough for the old letter to be gone and a
    // new one to be there.
    Play(2.1f);
    EXPECT_EQ(!letter, dies) << tag;
    Ref<LetterBehaviour> next = Find("x");
    // Find also returns a letter that has survived, so it counts as a return only if it isn't the
    // old one.
    EXPECT_EQ(next && next != letter, returns) << tag;
    if (next) Destroy(next->object().parent());
    Play(0.1f);
  }
}

TEST_F(LetterTest, ComesBackBesideWhateverLiesInItsPlace) {
  Ref<Object> places = MakeObject("places");
  places->Add<RespawnContainer>().places = {{5, 1, 0}, {5.3f, 1, 0}};
  World::lettersRespawnContainer = places;
  MakeLetter("a", {5, 1});
  Play(1);
  // Taken away from its place, so that the o can lie down there first. The two places are only 0.3
  // apart, and the o at 5.3 blocks the one at 5 as well.
  Find("a")->transform().SetPosition(vec2(12, 1));
  MakeLetter("o", {5.3f, 1});
  Play(1);
  Find("a")->DestroyLetter(0.5f, "fadeout");
  Play(5);
  vec2 lies = Find("a")->transform().position();
  // On the ground its middle is at 0.75; lying on the o it would be higher than 1.
  EXPECT_LT(lies.y, 1) << "not on top of it";
  EXPECT_GT(std::abs(lies.x - 5.3f), 2) << "nor in one word with it";
  // The container is static and would otherwise outlast this test.
  World::lettersRespawnContainer = nullptr;
}

TEST_F(LetterTest, ComesDownPastWhoeverStandsInItsPlace) {
  MakeLetter("t", {0, 1});
  Play(1);
  Ref<Object> hero = World::hero = MakeGround("hero", {0, 1.5f}, {1, 3});
  hero->SetLayer(World::main);
  // The origin goes down to his feet and the box up by 1.5, so he still fills y 0 to 3, right
  // where the t comes down.
  hero->transform().SetPosition(vec2(0));
  hero->Get<BoxCollider>()->SetOffset({0, 1.5f});
  Find("t")->DestroyLetter(0.5f, "smash");
  Play(3);
  EXPECT_NEAR(Find("t")->transform().position().y, kAtRest, 0.1f) << "it lies on his head";
  EXPECT_EQ(Find("t")->object().layer(), World::fallen_letter);
  hero->transform().SetPosition(vec2(3, 0));
  // Until he steps aside the letter lies on a layer of its own; a few frames without him in it
  // must be enough to change that.
  Play(0.1f);
  EXPECT_EQ(Find("t")->object().layer(), World::letter) << "he can take it now";
}

TEST_F(LetterTest, DestroyedTwiceComesBackOnce) {
  Ref<LetterBehaviour> letter = MakeLetter("x", {0, 1});
  Play(1);
  letter->DestroyLetter(1, "smash");
  // Comes while the first death is still running, and with another way to die. It mustn't start a
  // second countdown, or two letters would come back.
  letter->DestroyLetter(1, "destroy");
  Play(1.1f);
  EXPECT_EQ(FindAll<Letter>().size(), 1u);
}

TEST_F(LetterTest, DoesNotTakeWithItWhoStandsOnIt) {
  MakeGround("moving_ground", {0, 0.5f}, {8, 1});
  // With zero there is no time of dying in which the rider could leave, and as a child of the m it
  // would go with it.
  for (float seconds : {2, 0}) {  // until it is gone
    Ref<LetterBehaviour> below = MakeLetter("m", {0, 2}), above = MakeLetter("i", {0, 4});
    Play(2);
    EXPECT_EQ(above->object().parent(), &below->object());
    below->doNotRespawn = true;
    below->DestroyLetter(seconds, "smash");
    Play(3);
    ASSERT_TRUE(above) << seconds;
    EXPECT_FALSE(above->letterDestroyed);
    EXPECT_NEAR(above->transform().position().x, 0, 1);
    Destroy(above->originalParent->object());
  }
}

TEST_F(LetterTest, ComesBackAsItsSegmentMadeItUnlessItWasCarved) {
  DataSource source("segment");
  // The glint hangs below the letter's body, not below the root, and each new life has to get it
  // again.
  Json things = Json::parse(R"([{"letters": {"a": 0, "carved/o": 6}, "children": [
    {"name": "letter_body", "children": ["chapter2/glint"]}]}])");
  WorldTriggers& segment = FindNamed("segment")->Add<WorldTriggers>();
  Read(segment.things, Data(things, source));
  segment.Spawn(true);
  for (int life = 0; life < 3; ++life) {
    Play(1);
    ASSERT_TRUE(Find("a") && Find("o"));
    EXPECT_TRUE(Find("a")->object().Child("glint")) << life;
    // Only the first o is carved; the later ones come back loose and stay so.
    EXPECT_EQ(Find("o")->letterScript->carved(), life == 0);
    for (const char* letter : {"a", "o"}) Find(letter)->DestroyLetter(0.5f, "smash");
    Play(1);
  }
}

// Another w hangs there then, and the word that a Lie has turned over stands there again.
TEST_F(LetterTest, FromACutRopeOrALieGoesWithThisLifeEvenIfItWasSmashed) {
  Ref<Object> rope = Instantiate(Load<Template>("chapter1/cut_rope"));
  ::MakeLetter('v', {-9, 1, 0}, true)->doNotRespawn = false;
  Play(1);
  // The v was made directly, but the w comes only once the rope is told that it is cut.
  rope->Get<Assets>()->ActivateAsset(true, "cut", nullptr);
  Play(1);
  for (const char* letter : {"v", "w"}) Find(letter)->DestroyLetter(0.5f, "smash");
  Play(1);
  for (const char* letter : {"v", "w"}) {
    ASSERT_TRUE(Find(letter)) << letter;
    // This is the root of the second life: the new letter must be on the list itself, not just the
    // one it replaces.
    Object& made = Find(letter)->originalParent->object();
    EXPECT_TRUE(World::destroyOnDeathAdditionalGameObjects.Contains(&made)) << letter;
  }
}

TEST_F(LetterTest, ABumpSetsOnlyAnORolling) {
  for (const char* character : {"o", "x"}) {
    Ref<LetterBehaviour> bumped = MakeLetter(character, {0, 1}), other = MakeLetter("i", {-3, 1});
    Play(1);
    // At 14 a second the 3 units between them take about 0.2 seconds, so the bump falls within the
    // half second.
    other->thisRigisbody2D->velocity = {14, 0};
    Play(0.5f);
    EXPECT_EQ(bumped->thisRigisbody2D->fixedAngle, character[0] != 'o') << character;
    for (Ref<LetterBehaviour> letter : {bumped, other}) Destroy(letter->object().parent());
  }
}

TEST_F(LetterTest, LandsSoftlyOrHardOnceTheSceneHasSettled) {
  for (const char* clip : {"letters/land_0", "letters/land_1", "letters/drop_0", "letters/drop_1"})
    AudioMixer::staticLetterLandAudio.push_back({Load<AudioClip>(clip), 1});
  Ref<LetterBehaviour> letter = MakeLetter("a", {0, 2});
  AudioSource& sound = *letter->audiosources[1];
  Play(2.5f);
  // With no clip set by the first fall, the landings below can't pass on what it left behind.
  EXPECT_FALSE(sound.clip) << "it fell while the scene was settling";

  auto landing = [&](float height) {
    // Letters rest at 0.75, so one put at 2 falls 1.25 and one put at 7 falls 6.25; the first must
    // sound soft and the second hard.
    letter->transform().SetPosition(vec2(0, height));
    Play(2);
    return sound.clip ? sound.clip->path() : std::string();
  };
  EXPECT_TRUE(landing(2).starts_with("letters/land_"));
  EXPECT_TRUE(landing(7).starts_with("letters/drop_"));
}

TEST_F(LetterTest, FindsItsNeighboursByAFlatBoxThatTurnsWithAnOOnly) {
  Ref<LetterBehaviour> l = MakeLetter("l", {-4, 1}), o = MakeLetter("o", {4, 1});
  Play(1);
  auto size = [](LetterBehaviour& letter) { return letter.letterScript->TriggerBounds().size(); };
  vec2 upright_l = size(*l), upright_o = size(*o);
  // 1.14 and 0.7 make a box 1.84 wide, centred on the letter, so that of the l reaches from x
  // -4.92 to -3.08.
  EXPECT_NEAR(upright_l.x, 1.14f + 0.7f, 0.001f);
  EXPECT_NEAR(upright_l.y, 0.6f, 0.001f);
  EXPECT_NEAR(l->letterScript->TriggerBounds().min.x, -4 - upright_l.x / 2, 0.01f);

  for (Ref<LetterBehaviour> letter : {l, o}) letter->transform().SetAngle(90);
  Play(0.1f);
  EXPECT_NEAR(size(*l).x, upright_l.x, 0.001f);
  // A quarter turn leaves the l its 1.84, while the o's width shrinks in the ratio 1.6 to 1.64,
  // about 2 percent.
  EXPECT_NEAR(size(*o).x, upright_o.x * 1.6f / 1.64f, 0.001f);
}

TEST_F(LetterTest, StaysAwakeOnIceWhileTheShoreAndTheNextLetterTouchIt) {
  // Ice from x 0 to 10 and shore from -10 to 0 have the same top at 0.15, so a letter near 0 can
  // touch both.
  MakeGround("ice", {5, 0}, {10, 0.3f});
  MakeGround("ground", {-5, 0}, {10, 0.3f});
  Ref<Object> lamp = MakeObject("lamp");
  lamp->Add<Shining>();
  WordCraft::ConfigureSegment({"me"}, {lamp}, {});
  Ref<LetterBehaviour> m = MakeLetter("m", {-4.3f, 1}), e = MakeLetter("e", {-1.7f, 1});
  for (Ref<LetterBehaviour> letter : {m, e})
    letter->object().parent()->GetBelow<Letter>()->activationRequired = true;
  Play(2);
  EXPECT_EQ(Take(), "") << "they sleep on land";
  // Takes them from -4.3 and -1.7 to 1.3 and 3.9, both onto the ice and still 2.6 apart.
  for (Ref<LetterBehaviour> letter : {m, e}) letter->transform().Translate({5.6f, 0});
  for (int i = 0; i < 100; ++i) {
    // Presses the e towards the m in each frame. A single line in the log then means that the word
    // lit up once and didn't go out in between.
    e->thisRigisbody2D->velocity = {-1, 0};
    Frames(1);
  }
  EXPECT_EQ(Take(), "me shines\n");
}

// One may hang in the air until it is spelled; what is carved stays there.
TEST_F(LetterTest, ComesLooseFromWhereItsTemplateHoldsItOnceAWordHasIt) {
  const struct {
    const char *drives, *plain, *letter;
    bool falls;
  } kCases[] = {{"up", "", "letters/p", true},
                {"", "up", "letters/p", true},
                {"down", "on", "letters/p", false},
                {"up", "", "carved/p", false}};
  for (const auto& c : kCases) {
    SCOPED_TRACE(Log::Join(c.drives, " ", c.plain, " ", c.letter));
    Ref<Object> lamp = MakeObject("lamp");
    lamp->Add<Assets>();
    WordCraft::ConfigureSegment({c.drives}, {lamp}, {c.plain});
    // The shelf covers x -1.2 to 0.8 with its top at 4.2. It carries the u, while the p at 2.3 has
    // nothing below it and is held by its kinematic body alone.
    Ref<Object> shelf = MakeGround("ground", {-0.2f, 4}, {2, 0.4f});
    Ref<LetterBehaviour> u = MakeLetter("u", {0, 4.2f + kAtRest});
    Ref<Object> held = Instantiate(Load<Template>(c.letter), vec3(2.3f, 4.2f + kAtRest, 0));
    held->GetBelow<Body>()->kinematic = true;
    Play(4);
    float y = held->GetBelow<LetterBehaviour>()->transform().position().y;
    // A fall ends at 0.75, and what is held stays at 4.95. The word may drive something or be a
    // plain one, but it must belong to the segment.
    EXPECT_NEAR(y, c.falls ? kAtRest : 4.2f + kAtRest, 0.1f);
    for (const Ref<Object>& one : {shelf, held, lamp, u->object().parent()}) Destroy(one);
  }
}

TEST_F(LetterTest, LetsItsWordGoOutOnlyWhereTheColdBlows) {
  Ref<Object> lamp = MakeObject("lamp");
  lamp->Add<Shining>();
  WordCraft::ConfigureSegment({"me"}, {lamp}, {});
  Component& cold = MakeObject("cold")->Add(*Type::Named("Cold"));
  Ref<LetterBehaviour> m = MakeLetter("m", {1.3f, 1}), e = MakeLetter("e", {3.9f, 1});
  for (Ref<LetterBehaviour> letter : {m, e}) letter->object().Add(*Type::Named("FreezesOver"));
  Play(2);
  EXPECT_EQ(Take(), "me shines\n") << "cold alone doesn't hinder it";
  FieldOf<bool>(cold, "blows") = true;
  Play(1);
  EXPECT_EQ(Take(), "me is dark\n");
  // The end of the wind alone doesn't light the word again; it takes the shift by 0.7 further
  // down, which stands for a push.
  FieldOf<bool>(cold, "blows") = false;
  Play(1);
  EXPECT_EQ(Take(), "") << "it comes back to life only where somebody pushes it";
  for (Ref<LetterBehaviour> letter : {m, e}) letter->transform().Translate({0.7f, 0});
  Play(1);
  EXPECT_EQ(Take(), "me shines\n");
  FieldOf<bool>(cold, "blows") = true;
  Play(1);
  EXPECT_EQ(Take(), "me is dark\n");
  // The cold goes on blowing, but from x 9, away from the letters at about 2 and 4.6, and now the
  // word shines again without a push.
  cold.transform().SetPosition(vec2(9, 0));
  Play(1);
  EXPECT_EQ(Take(), "me shines\n");
}

TEST_F(LetterTest, SlipsIntoTheGapOfACarvedWordWhenHeLetsGo) {
  Instantiate(Load<Template>("letter_gap"));
  Ref<LetterBehaviour> o = MakeLetter("o", {1, 1}), next = MakeLetter("a", {4, 1});
  // While this points to the o it counts as held, and the gap must leave it alone.
  World::letterBeingTouched = &o->transform();
  Play(1);
  EXPECT_NEAR(o->transform().position().x, 1, 0.1f) << "he still holds it";
  o->transform().SetAngle(-70);
  World::letterBeingTouched = nullptr;
  Play(1);
  EXPECT_NEAR(o->transform().position().x, 0, 0.1f);
  // An upright letter may have an angle near 360 as well as near 0; the remainder turns 359.5 into
  // -0.5, so both pass.
  EXPECT_NEAR(std::remainder(o->transform().angle(), 360.0f), 0, 1);
  EXPECT_NEAR(next->transform().position().x, 4, 0.1f);
}

TEST_F(LetterTest, AnOIsDrawnIntoTheGapOfItsWord) {
  Ref<LetterBehaviour> n = MakeLetter("n", {0, kAtRest}), o = MakeLetter("o", {-6, 1});
  // Puts another of the n's triggers in charge and gives it a gap at (-1.5, 2), before the first
  // frame runs.
  n->letterScript = n->object().parent()->Child("02_letterTrigger")->Get<Letter>();
  n->letterScript->specialDescription = LetterPart::ongine;
  n->letterScript->lerpPosition = &MakeObject("gap")->transform();
  n->letterScript->lerpPosition->SetPosition(vec2(-1.5f, 2));
  Play(1.5f);
  o->transform().SetPosition(vec2(-2.1f, kAtRest));
  Play(0.5f);
  EXPECT_NEAR(o->transform().position().y, kAtRest, 0.1f) << "there is no such word yet";
  // Set by hand in place of a word that was read, since this test configures no segment.
  o->letterScript->horizontalWCIndex = 0;
  Play(0.5f);
  EXPECT_EQ(vec2(o->transform().position()), vec2(-1.5f, 2));
  EXPECT_TRUE(o->thisRigisbody2D->kinematic);

  EXPECT_TRUE(o->letterScript->can_be_lifted()) << "and out again, though its word still shines";
  Ref<Transform> arm = &MakeObject("arm")->transform();
  arm->SetPosition(vec2(-4, 3));
  o->Lift(arm, 1);
  o->originalParent->SetPosition(arm->position());
  Play(0.1f);
  EXPECT_EQ(vec2(o->transform().position()), vec2(-4, 3));

  o->originalParent->SetPosition(vec2(-0.5f, kAtRest));
  o->Release({1, 1}, 1);
  o->letterScript->horizontalWCIndex = 0;
  Play(0.5f);
  EXPECT_EQ(vec2(o->transform().position()), vec2(-1.5f, 2)) << "he has laid it down over the n";
}

TEST_F(LetterTest, IsKickedOutOfThePictureWithItsWholeWord) {
  std::vector<Ref<LetterBehaviour>> letters;
  // The size is read before the letter is added, which puts them at x 0, 2 and 4.
  for (const char* letter : {"s", "k", "y"})
    letters.push_back(MakeLetter(letter, {static_cast<float>(letters.size()) * 2, 1}));
  Play(2);
  // Only the middle letter is told to go; the s and the y must follow as parts of its word.
  letters[1]->ThrowLetterRight();
  Play(0.3f);
  for (Ref<LetterBehaviour> letter : letters) {
    EXPECT_GT(letter->transform().position().y, 1.5f);
    EXPECT_GT(letter->thisRigisbody2D->velocity.x, 1);
    EXPECT_LT(letter->transform().local_scale().x, 0.97f);
  }
  Play(0.3f);
  EXPECT_EQ(WordCraft::segmentLetters.size(), 0u);

  Ref<LetterBehaviour> carried = MakeLetter("a", {-9, 1});
  Play(1);
  carried->Lift(&MakeObject("arm")->transform(), 1);
  carried->ThrowLetterRight();
  Play(0.3f);
  EXPECT_FALSE(carried->scaleLetter) << "the hero doesn't let it go";
}

TEST_F(LetterTest, FollowsACurveToItsEnd) {
  // Without ground to land on, the curve alone decides where the letter ends.
  Destroy(FindNamed("ground"));
  Play(1);  // words have long been read when one flies
  Ref<LetterBehaviour> letter = MakeLetter("r", {0, 0});
  letter->IgnoreHero();
  Ref<Object> hero = World::hero = MakeObject("hero");
  // Half a unit above the curve's end at (7, -7), so the letter arrives in him and mustn't become
  // ground yet. At -5, further down, he is clear of it.
  hero->transform().SetPosition({7, -6.5f, 0});
  auto& flight = letter->object().Add<LetterCurveLerp>();
  flight.SetCurvePositions({{0, 0}, {0, 0}, {7, 0}, {7, -7}});
  flight.lerpThroughCurve = true;
  Play(0.16f);
  EXPECT_NEAR(letter->transform().position().x, 4.9f, 0.8f);
  Play(0.4f);
  EXPECT_EQ(vec2(letter->transform().position()), vec2(7, -7));
  EXPECT_TRUE(letter->thisRigisbody2D->kinematic);
  EXPECT_EQ(letter->object().layer(), World::fallen_letter) << "he stands in it";

  hero->transform().SetPosition({7, -5, 0});
  Play(0.1f);
  EXPECT_EQ(letter->object().layer(), World::ground);
  EXPECT_TRUE(letter->object().Get<Collider>()->enabled());
}

}  // namespace
