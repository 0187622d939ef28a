/*
 * Drives the hero through running, jumping, letters, uneven ground, landings and deaths, and
 * checks where he and the letters end up. A test lays out ground or letters, sets him down, gives
 * him keys or a gamepad, lets simulated time run with Pass or Frames, and reads his place, speed
 * and flags. HeroMotionTest does so at three frame rates, HeroTest at one. MakeFloor is given the
 * height of the surface, MakeGround the centre of the block. Keys stay down until they are let go,
 * and static state such as World::death is reset before it is checked.
 */
#include "game/hero/hero_controller.h"

#include "game/environment/danger.h"
#include "game/foundation/save_game_wrapper.h"
#include "game/play/how_he_moves.h"
#include "game/words/letter_behaviour.h"
#include "game/world/assets.h"
#include "tests/game/hero/hero_stage.h"

namespace {

// The same on slow and on fast devices.
struct HeroMotionTest : HeroStage, testing::WithParamInterface<int> {
  // The parameter is the frame rate. Whatever has to be watched frame by frame is stepped by
  // frame_, so that loops cover the same time at each rate.
  HeroMotionTest() : HeroStage(static_cast<float>(GetParam())) {}
};
INSTANTIATE_TEST_SUITE_P(FramesASecond, HeroMotionTest, testing::Values(30, 60, 144),
                         testing::PrintToStringParamName());

TEST_P(HeroMotionTest, HeRunsAtOnceAndStopsAtOnce) {
  Press("D");
  // A single frame has to be enough for both his pose and his body to react; full speed is only
  // asked for after another 0.2 s.
  Frames(1, frame_);
  EXPECT_GT(hero->animator->GetFloat("WalkRunIndex"), 0) << "his pose waits for nothing";
  EXPECT_GT(velocity().x, 0.5f) << "nor does his body, beyond the next step";
  Pass(0.2f);
  EXPECT_NEAR(velocity().x, hero->runningSpeed(), 0.1f);
  float from = place().x;
  Pass(1);
  EXPECT_NEAR(place().x - from, hero->runningSpeed(), 0.2f);
  LetGo("D");
  from = place().x;
  Pass(0.5f);
  EXPECT_NEAR(velocity().x, 0, 0.01f);
  EXPECT_LT(place().x - from, 0.6f);
  EXPECT_NEAR(place().y, 0, 0.02f);
}

TEST_P(HeroMotionTest, HeJumpsAsHighAndFarAsOthersReckon) {
  Press("D");
  Pass(0.5f);
  Press("W");
  Pass(0.04f);
  LetGo("W");
  float from = place().x, highest = 0;
  // The first condition keeps the loop going while he rises, the second until he is down again. W
  // was held for 0.04 s before, so he is already off the ground when it starts.
  while (place().y > highest || place().y > 0.02f) {
    highest = std::max(highest, place().y);
    Frames(1, frame_);
    // Ends the test if he never comes down, as the loop has no other limit.
    ASSERT_LT(place().x, 20);
  }
  EXPECT_NEAR(highest, HowHeMoves::Get().jumpHeight, 0.1f);
  EXPECT_NEAR(place().x - from, HowHeMoves::Get().JumpWidth(), 0.4f);
  Pass(0.1f);
  EXPECT_NEAR(velocity().x, hero->runningSpeed(), 0.1f) << "he runs on";
  LetGo("D");
}

TEST_P(HeroMotionTest, HePushesALetterAndPullsItBack) {
  Ref<LetterBehaviour> n = MakeLetter("n", {4, kAtRest});
  Pass(0.3f);
  // The first second or so is the counter-check: he runs against the n without Space, and it may
  // move by no more than 0.1.
  Hold("D", 0.8f);
  EXPECT_NEAR(n->transform().position().x, 4, 0.1f) << "without a grip it stays";
  Press("Space");
  Pass(0.4f);
  EXPECT_TRUE(hero->pushLetter());
  Hold("D", 1);
  float pushed = n->transform().position().x;
  EXPECT_GT(pushed, 7);
  Hold("A", 1);
  // Pulling has to bring it back by more than 1.5, so a letter that merely stops when he turns
  // round would fail.
  EXPECT_LT(n->transform().position().x, pushed - 1.5f);
  LetGo("Space");
  Pass(0.1f);
  EXPECT_FALSE(hero->pullLetter);
}

// Golden, sheltering and driving words alike, and one that does nothing.
TEST_P(HeroMotionTest, AWordHoldsWhereHeSlowsDownStopsOrLetsGo) {
  Ref<Object> bell = MakeObject("bell");
  bell->Add<Assets>();
  WordCraft::ConfigureSegment({"sun"}, {bell}, {});
  // A pad rather than keys, because its stick can be pushed by 0.4, which a key cannot. The
  // trigger is his grip and stays pulled until he is to let go.
  Input::Play("0 pad connect Some Pad\n0 axis RightTrigger 1");
  for (const std::string word : {"love", "dome", "sun", "light"}) {
    for (float way : {1.0f, -1.0f}) {
      SCOPED_TRACE(testing::Message() << word << " by its " << (way > 0 ? "first" : "last"));
      std::vector<Ref<LetterBehaviour>> letters;
      for (float x = -4; const char letter : word)
        letters.push_back(MakeLetter(std::string(1, letter).c_str(), {x += 2, kAtRest}));
      hero->transform().SetPosition(vec2(way > 0 ? -5 : 7, 0));
      // From the centre of the first letter to that of the last: it shrinks if he squeezes the
      // word and grows if the word comes apart.
      auto length = [&] {
        return letters.back()->transform().position().x - letters[0]->transform().position().x;
      };
      // Multiplied by the way, so that a larger value means farther from him on either side: an
      // end at -6 that he pushes left counts as 6.
      auto far_end = [&] {
        return (way > 0 ? letters.back() : letters[0])->transform().position().x * way;
      };
      Pass(1);
      Input::Play(Log::Join("0 axis LeftX ", way));
      Pass(1.2f);
      float pushed = length();
      // He slows down, stops, goes on at full tilt and stops again; the length must not change by
      // more than 0.05 at any of these.
      for (float strength : {0.4f, 0.0f, 1.0f, 0.0f}) {
        Input::Play(Log::Join("0 axis LeftX ", strength * way));
        Pass(0.7f);
        EXPECT_NEAR(length(), pushed, 0.05f) << "at " << strength;
      }
      Input::Play(Log::Join("0 axis LeftX ", way));
      Pass(0.5f);
      // Each letter may add up to 0.25 once the pressure is gone. For the four of "love" grows is
      // 1, so the check below accepts 0.5 ± 0.55 beyond the old end, that is from 0.05 back to
      // 1.05 forward.
      float end = far_end(), grows = letters.size() * 0.25f;  // they no longer press together
      Input::Play("0 axis LeftX 0\n0 axis RightTrigger 0");
      Pass(1);
      EXPECT_NEAR(far_end(), end + grows / 2, grows / 2 + 0.05f) << "he has let go";
      for (const Ref<LetterBehaviour>& letter : letters) {
        // "light" is the word that does nothing, so it alone must not count as shown; it is here
        // to prove that holding together doesn't depend on that.
        EXPECT_EQ(letter->letterScript->is_in_shown_word(), word != "light");
        Destroy(letter->originalParent->object());
      }
      Input::Play("0 axis RightTrigger 1");
      Pass(0.3f);
    }
  }
}

TEST_P(HeroMotionTest, AWordThatShinesStaysWhenHeLeapsAwayFromIt) {
  std::vector<Ref<LetterBehaviour>> letters;
  for (float x = -4; const char* letter : {"d", "o", "m", "e"})
    letters.push_back(MakeLetter(letter, {x += 2, kAtRest}));
  hero->transform().SetPosition(vec2(-5, 0));
  Pass(1);
  Press("Space");
  Press("D");
  Pass(2.5f);
  float first = letters[0]->transform().position().x;
  LetGo("Space");
  LetGo("D");
  // Space and D are released first, so nothing but the leap itself could still drag the word
  // along.
  hero->LetGoAndJump();
  Pass(1.5f);
  EXPECT_LT(letters[0]->transform().position().x, first + 0.6f);
  EXPECT_TRUE(letters[0]->letterScript->is_in_shown_word());
}

// He lands on them, and goes on over some that are higher.
TEST_P(HeroMotionTest, LettersLieWhereTheyLieWhoeverHopsOverThem) {
  std::vector<Ref<LetterBehaviour>> letters;
  for (float x = -3.8f; const char* letter : {"n", "t", "o", "l", "n"})
    letters.push_back(MakeLetter(letter, {x += 1.8f, kAtRest}));
  Pass(0.5f);
  // Eight starts, half a unit apart, shift where his four jumps come down, so that he meets the
  // letters at different points of his flight.
  for (float from = -8; from < -4; from += 0.5f) {
    SCOPED_TRACE(from);
    hero->transform().SetPosition(vec2(from, 0));
    Pass(0.3f);
    // Noted anew for each start, since small shifts of up to 0.25 are allowed and would otherwise
    // add up.
    std::vector<float> before;
    for (const auto& letter : letters) before.push_back(letter->transform().position().x);
    Press("D");
    for (int i = 0; i < 4; ++i) {
      Pass(0.1f);
      Press("W");
      Pass(0.3f);
      LetGo("W");
    }
    LetGo("D");
    Pass(0.5f);
    EXPECT_GT(place().x, 0);
    for (size_t i = 0; i < letters.size(); ++i)
      EXPECT_NEAR(letters[i]->transform().position().x, before[i], 0.25f) << i;
  }
}

// Else he would spell what he doesn't mean to. But none may keep him from getting up onto a shelf.
TEST_P(HeroMotionTest, HeShovesNoLetterThatHeCanLeapOver) {
  const struct {
    const char* letter;
    float shelf;  // so high lies the letter, at its edge
    bool shoves;
  } cases[] = {{"b", 0, false}, {"n", 0, false}, {"o", 0, false}, {"n", 1, false}, {"n", 2, true}};
  for (const auto& [name, shelf, shoves] : cases) {
    SCOPED_TRACE(testing::Message() << name << " at " << shelf);
    // The block reaches from x 0 to 12 with its top at the shelf's height, so the letter at 0.8
    // lies close to its left edge, the side he comes from.
    Ref<Object> ground = shelf > 0 ? MakeGround("ground", {6, shelf / 2}, {12, shelf}) : nullptr;
    float farthest = 0;
    // The length of the run-up decides where in his leap he reaches the letter. A fresh letter is
    // made for each, and the farthest shove of them all is kept: one bad run-up is enough to fail
    // a case that should not shove.
    for (float runs = 0.1f; runs < 0.6f; runs += 0.1f) {
      Ref<LetterBehaviour> letter = MakeLetter(name, {0.8f, shelf + kAtRest});
      hero->transform().SetPosition(vec2(-6, 0));
      Pass(0.5f);
      float before = letter->transform().position().x;
      Press("D");
      Pass(runs);
      Press("W");
      Pass(0.8f);
      LetGo("W");
      LetGo("D");
      Pass(0.3f);
      farthest = std::max(farthest, std::abs(letter->transform().position().x - before));
      Destroy(letter->originalParent->object());
    }
    EXPECT_EQ(farthest > 0.1f, shoves) << farthest;
    if (ground) Destroy(ground);
  }
}

// He jumps up beside it, and steers towards it as he comes down.
TEST_P(HeroMotionTest, HeComesDownBesideLettersWithoutShovingThem) {
  const struct {
    const char* letters;
    vec2 apart;
  } cases[] = {{"n", {0, 0}}, {"up", {1.75f, 0}}, {"nnn", {0, 1.9f}}};
  for (const auto& [name, apart] : cases) {
    std::vector<Ref<LetterBehaviour>> letters;
    // The step between letters makes the arrangement: "up" stands side by side, 1.75 apart, while
    // "nnn" is a pile, each 1.9 above the last.
    for (vec2 at{0, kAtRest}; const char letter : std::string(name)) {
      letters.push_back(MakeLetter(std::string(1, letter).c_str(), at));
      at += apart;
    }
    Pass(1);
    // The time between his jump and his steering, from 0.2 s up in steps of 0.04 s, so that he
    // turns towards them at many heights, rising and falling.
    for (float steers = 0.2f; steers < 0.9f; steers += 0.04f) {
      SCOPED_TRACE(testing::Message() << name << " after " << steers);
      hero->transform().SetPosition(vec2(-3, 0));
      Hold("D", 0.8f);
      Pass(0.2f);
      // Taken after he has walked up to them, so that whatever this approach did to them is not
      // counted against his landing.
      std::vector<float> before;
      for (const auto& letter : letters) before.push_back(letter->transform().position().x);
      Press("W");
      Pass(steers);
      LetGo("W");
      Hold("D", 0.4f);
      Pass(0.5f);
      for (size_t i = 0; i < letters.size(); ++i)
        EXPECT_NEAR(letters[i]->transform().position().x, before[i], 0.05f) << i;
    }
    for (const auto& letter : letters) Destroy(letter->originalParent->object());
  }
}

// Space right after W: he would sweep along what he leaps over.
TEST_P(HeroMotionTest, HeTakesHoldOfALetterOnlyWhereHeStands) {
  for (const char* name : {"l", "b"}) {
    SCOPED_TRACE(name);
    Ref<LetterBehaviour> letter = MakeLetter(name, {0, kAtRest});
    hero->transform().SetPosition(vec2(-3.5f, 0));
    Pass(0.5f);
    // The tap on W comes at 0.3 s and Space follows 0.04 s later, when he is already in the air;
    // it is released at 0.5 s.
    Input::Play("0 key D down\n0.3 key W tap\n0.34 key Space down\n0.5 key Space up");
    Pass(1.2f);
    LetGo("D");
    EXPECT_GT(place().x, 1);
    EXPECT_NEAR(letter->transform().position().x, 0, 0.05f);
    Destroy(letter->originalParent->object());
  }
}

TEST_P(HeroMotionTest, AnOStaysWhereHeLetsGoOfItWhileHeRunsOn) {
  Ref<LetterBehaviour> o = MakeLetter("o", {0, kAtRest});
  hero->transform().SetPosition(vec2(-3, 0));
  Press("D");
  Pass(0.4f);
  Hold("Space", 0.8f);
  Pass(0.1f);
  float let_go = o->transform().position().x;
  // Proves that he did take it along. Without this an o that he never gripped would pass the last
  // check as well.
  EXPECT_GT(let_go, 1);
  Pass(1);
  LetGo("D");
  EXPECT_NEAR(o->transform().position().x, let_go, 0.1f);
}

// Wherever he comes down on it, he runs to its end without another jump; only a j is too high.
TEST_P(HeroMotionTest, HeStepsOverTheStemsOfAWordThatHeRunsOn) {
  for (const std::string word : {"ladder", "wink", "hello", "stop", "jab"}) {
    hero->transform().SetPosition(vec2(-15, 0));
    std::vector<Ref<LetterBehaviour>> letters;
    // Laid out 4 apart at first, so that they don't touch, since their widths can only be read
    // from letters that exist.
    for (float x = -12; const char letter : word)
      letters.push_back(MakeLetter(std::string(1, letter).c_str(), {x += 4, kAtRest}));
    Pass(0.1f);
    std::vector<float> places;
    for (float edge = -5; const auto& letter : letters) {
      // Now they are packed with gaps of 0.05. Were halfscale.x 0.8, the first centre would be -5
      // + 0.8 = -4.2 and the next letter would begin at -5 + 1.6 + 0.05 = -3.35.
      places.push_back(edge + letter->halfscale.x);
      edge += 2 * letter->halfscale.x + 0.05f;
      letter->transform().SetPosition(vec2(places.back(), kAtRest));
    }
    Pass(0.5f);
    for (float way : {1.0f, -1.0f}) {
      for (float from = places[0] + 1; from < places.back(); from += 0.7f) {
        SCOPED_TRACE(testing::Message() << word << " from " << from << " to " << way);
        // SetPosition only moves him; the speed of the previous round would otherwise carry him
        // sideways as he drops.
        hero->thisRigidBody->velocity = vec2(0);
        hero->transform().SetPosition(vec2(from, 3));
        Pass(0.4f);
        Press(way > 0 ? "D" : "A");
        float highest = 0, steepest = 0;
        for (float passed = 0; passed < 2; passed += frame_) {
          float before = place().y;
          Frames(1, frame_);
          highest = std::max(highest, place().y);
          // The greatest rise within a single frame tells a step from a sudden shift: without it,
          // being put on top of a stem at once would go unnoticed.
          steepest = std::max(steepest, place().y - before);
        }
        LetGo(way > 0 ? "D" : "A");
        bool barred = word[0] == 'j' && way < 0;
        // The distance past the end letter, positive in his direction: running left to 2 below
        // places[0] gives -2 * -1 = 2. Only for "jab" on the way left, where the j comes last,
        // must he fail to get there.
        EXPECT_EQ((place().x - (way > 0 ? places.back() : places[0])) * way > 1, !barred);
        EXPECT_LT(highest, 3) << "he steps, and doesn't fly";
        EXPECT_LT(steepest, 0.35f) << "nor is he there at once";
        for (size_t i = 0; i < letters.size(); ++i)
          EXPECT_NEAR(letters[i]->transform().position().x, places[i], 0.1f) << i;
      }
    }
    for (const auto& letter : letters) Destroy(letter->originalParent->object());
  }
}

// A word that does something closes its gaps below him, and he stands on that.
TEST_P(HeroMotionTest, HeStepsOverTheStemsOfAWordThatCarriesHim) {
  Ref<Object> bell = MakeObject("bell");
  bell->Add<Assets>();
  WordCraft::ConfigureSegment({"solid"}, {bell}, {});
  hero->transform().SetPosition(vec2(-7, 0));
  // Placed by hand with small gaps, which the word is to close; the second before the first drop
  // gives it time for that.
  for (auto [letter, x] :
       {std::pair("s", -3.0f), {"o", -1.2f}, {"l", 0.35f}, {"i", 1.7f}, {"d", 3.45f}})
    MakeLetter(letter, {x, kAtRest});
  Pass(1);
  for (float way : {1.0f, -1.0f}) {
    for (float from = -3; from < 4; from += 0.5f) {
      SCOPED_TRACE(testing::Message() << from << " to " << way);
      hero->thisRigidBody->velocity = vec2(0);
      hero->transform().SetPosition(vec2(from, 3));
      Pass(1);
      Hold(way > 0 ? "D" : "A", 1.5f);
      // The outer letters are at -3 and 3.45, so 5 on either side means that he has left the word
      // behind.
      EXPECT_GT(place().x * way, 5);
    }
  }
}

// One that lies alone, too: he jumps to get over it.
TEST_P(HeroMotionTest, ALetterStaysWhenHeJumpsWhileHeStandsAtIt) {
  Ref<LetterBehaviour> letter = MakeLetter("s", {0, kAtRest});
  hero->transform().SetPosition(vec2(-4, 0));
  Press("D");
  // D stays down, so he is pressed against the s when he jumps and goes on pushing while he rises.
  Pass(1);
  Press("W");
  Pass(1);
  EXPECT_GT(place().x, 1);
  EXPECT_NEAR(letter->transform().position().x, 0, 0.05f);
}

// His foot on its bowl and his shin against its stem, he would push what he stands on.
TEST_P(HeroMotionTest, NobodyRidesALetter) {
  Ref<LetterBehaviour> letter = MakeLetter("d", {0, kAtRest});
  Pass(0.5f);
  for (float from = -7; from < -5; from += 0.25f) {
    SCOPED_TRACE(from);
    hero->transform().SetPosition(vec2(from, 0));
    Pass(0.3f);
    Input::Play("0 key D down\n0.1 key W tap\n1.5 key D up");
    float ridden = 0;
    for (float passed = 0; passed < 1.6f; passed += frame_) {
      float before = letter->transform().position().x;
      Frames(1, frame_);
      // Only what the letter moves while he stands on it counts; pushing it from the ground is
      // allowed here. The sum is what he has been carried by his own push.
      if (hero->groundTag == World::letterTag) ridden += letter->transform().position().x - before;
    }
    EXPECT_LT(ridden, 0.5f);
    letter->transform().SetPosition(vec2(0, kAtRest));
  }
}

// One foot on the corner of something low, and his hip against what is higher.
TEST_P(HeroMotionTest, WhoeverIsWedgedStandsAndCanJump) {
  for (const char* tag : {"ground", "wall"}) {
    for (float way : {1.0f, -1.0f}) {
      for (float gap : {0.78f, 0.82f, 0.86f}) {
        SCOPED_TRACE(testing::Message() << gap * way << " to a " << tag);
        // For way 1 the low block ends at x 0 with its top at 10, and the high one begins at gap
        // with its top at 12. That leaves a slot of 0.78 to 0.86 for him to slip into.
        Ref<Object> low = MakeGround("ground", {-2 * way, 5}, {4, 10});
        Ref<Object> high = MakeGround(tag, {(gap + 2) * way, 6}, {4, 12});
        hero->transform().SetPosition(vec2(-way, 10.2f));
        Press(way > 0 ? "D" : "A");
        Pass(0.8f);
        EXPECT_TRUE(hero->heroIsgrounded);
        // A check of the setting as much as of him: his soles must be below the low block's top,
        // or he was never wedged and the jump proves nothing.
        EXPECT_LT(place().y, 9.8f) << "he has sunk in between them";
        Hold("W", 0.8f);
        EXPECT_GT(place().x * way, gap) << "and is over it";
        LetGo(way > 0 ? "D" : "A");
        Destroy(low);
        Destroy(high);
        Pass(0.1f);
      }
    }
  }
}

TEST_P(HeroMotionTest, EachLandingIsNoticedOnceFromWhateverHeight) {
  // Sixteen tiles of width 1 rather than one long floor, so that he runs over seams, none of which
  // may count as another landing.
  for (int i = -8; i < 8; ++i) MakeFloor("ground", {static_cast<float>(i), 0}, {1, 2});
  Press("D");
  for (float height = 0.8f; height < 6; height += 0.13f) {
    SCOPED_TRACE(height);
    hero->transform().SetPosition(vec2(-7, height));
    hero->thisRigidBody->velocity = vec2(0);
    // Moving him doesn't clear these. Left at true from the round before, touchedGround might
    // never go from false to true, and the landing would be missed.
    hero->touchedGround = hero->heroIsgrounded = false;
    int landings = 0;
    for (float passed = 0; passed < 1.5f; passed += frame_) {
      bool before = hero->touchedGround;
      Frames(1, frame_);
      // Counts only the change from false to true, so a flag that stays set for many frames is one
      // landing, and one that flickers is several.
      landings += !before && hero->touchedGround;
    }
    EXPECT_EQ(landings, 1);
  }
  LetGo("D");
}

struct HeroTest : HeroStage {};

TEST_F(HeroTest, HeHearsWhatHeTreadsOn) {
  Instantiate(Load<Template>("audio_mixer"));
  // Each floor is 8 wide with its top at 9, so those at -4, 4 and 12 join without a gap from x -8
  // to 16. Stone is what the first one sounds like without being told.
  auto lay = [](float x) { return &MakeFloor("ground", {x, 9}, {8, 2})->Add<SoundMaterial>(); };
  lay(-4);
  lay(4)->thisMaterial = SoundMaterial::metal;
  Ref<SoundMaterial> ice = lay(12);
  for (const char* take : {"grounds/ice_0", "grounds/ice_1"})
    ice->steps.push_back({Load<AudioClip>(take)});
  ice->landings.push_back({Load<AudioClip>("grounds/land_ice_0")});
  hero->transform().SetPosition(vec2(-4, 10));
  Pass(0.2f);

  std::vector<std::string> heard;
  Input::Play("0 key D down\n1.3 key W tap\n2.4 key D up");
  for (float passed = 0; passed < 2.5f; passed += frame_) {
    Frames(1, frame_);
    if (!hero->audioSources[0]->clip) continue;
    std::string sound = hero->audioSources[0]->clip->path();
    // Cuts off the number of the take, so "grounds/ice_0" and "grounds/ice_1" both become
    // "grounds/ice" and it doesn't matter which is played.
    sound.resize(sound.rfind('_'));
    // Repeats are dropped, which leaves the order in which the sounds change. The jump at 1.3 s
    // has to take him from metal to ice, hence a landing between the two kinds of steps.
    if (heard.empty() || heard.back() != sound) heard.push_back(sound);
  }
  EXPECT_EQ(heard, (std::vector<std::string>{"steps/land_stone", "steps/stone", "steps/metal",
                                             "grounds/land_ice", "grounds/ice"}));
}

TEST_F(HeroTest, HeHearsOutEachLandingAndNothingElseSoundsLikeOne) {
  Instantiate(Load<Template>("audio_mixer"));
  Ref<AudioSource> feet = hero->audioSources[0];
  float rose = 0;
  // For how long each landing is heard before his steps go on.
  auto landings = [&](vec2 from, float rises) {
    hero->transform().SetPosition(from);
    hero->thisRigidBody->velocity = vec2(hero->runningSpeed(), rises);
    // He has to count as being in the air, and no clip may be left over, or the landing of the
    // previous call would be taken for a new one.
    hero->touchedGround = hero->heroIsgrounded = false;
    feet->clip = nullptr;
    std::vector<float> heard;
    bool before = false;
    for (float passed = 0; passed < 1; passed += frame_) {
      Frames(1, frame_);
      bool now = feet->clip && feet->clip->path().find("land_") != std::string::npos;
      // A new entry starts with each landing sound. Also keeps the fastest that he was rising at
      // such a moment, which should be next to nothing.
      if (now && !before) heard.push_back(0), rose = std::max(rose, velocity().y);
      if (now) heard.back() += frame_;
      before = now;
    }
    return heard;
  };
  Press("D");
  for (float height = 0.4f; height < 4; height += 0.3f) {
    SCOPED_TRACE(height);
    std::vector<float> heard = landings({-8, height}, 0);
    ASSERT_EQ(heard.size(), 1u);
    EXPECT_GT(heard[0], 0.15f);
  }
  // 0.05 above the ground is no fall, so no landing may be heard at all.
  EXPECT_TRUE(landings({-8, 0.05f}, 0).empty()) << "he was there already";
  MakeFloor("ground", {0, 2}, {8, 0.2f});
  // The result is not needed here: these calls only feed rose. The greater the speed, the higher
  // he is when he reaches the thin ledge, so that some of them meet its corner.
  for (float rises = 10; rises < 16; rises += 0.5f) landings({-6, 0.1f}, rises);
  EXPECT_LT(rose, 1) << "on his way up he only brushes its corner";
  LetGo("D");
}

TEST_F(HeroTest, TheDeeperHeFallsTheHarderHeLands) {
  Instantiate(Load<Template>("audio_mixer"));
  Ref<AudioSource> feet = hero->audioSources[0], knees = hero->audioSources[1];
  float last = 0;
  // Each fall must be louder than the one before, and only the one from 7 also sets the second
  // source.
  for (auto [height, knees_give_way] : {std::pair(0.6f, false), {2.0f, false}, {7.0f, true}}) {
    SCOPED_TRACE(height);
    feet->clip = knees->clip = nullptr;
    hero->transform().SetPosition(vec2(0, height));
    hero->touchedGround = hero->heroIsgrounded = false;
    Pass(1);
    EXPECT_GT(feet->volume, last);
    EXPECT_EQ(bool(knees->clip), knees_give_way);
    last = feet->volume;
  }
}

TEST_F(HeroTest, HeTakesHoldOfWhatIsRound) {
  for (float away : {1.4f, 1.5f, 1.6f}) {
    SCOPED_TRACE(away);
    // 1.4, 1.5 and 1.6 put him at 0, 10 and 20, so the letters of earlier rounds, which are not
    // removed, are out of his reach.
    hero->transform().SetPosition(vec2(100 * away - 140, 0));
    MakeLetter("o", place() + vec2(away, 0.85f));
    Pass(0.3f);
    Press("D");
    Pass(0.1f);
    Press("Space");
    Pass(0.3f);
    EXPECT_TRUE(hero->pullLetter);
    LetGo("D");
    LetGo("Space");
    Pass(0.1f);
  }
}

TEST_F(HeroTest, HeSlidesDownWallsAndOverSeams) {
  // Twenty tiles with their tops at 0; a body that caught on a seam would lose speed or hop, and
  // the loop below looks for both in each frame.
  for (int i = 0; i < 20; ++i) MakeFloor("ground", {static_cast<float>(i), 0}, {1, 2});
  MakeGround("wall", {15, 10}, {1, 20});
  Press("D");
  Pass(0.3f);
  for (int i = 0; i < 40; ++i) {
    Frames(1, frame_);
    EXPECT_NEAR(velocity().x, hero->runningSpeed(), 0.3f);
    EXPECT_NEAR(place().y, 0, 0.02f);
  }
  Pass(1.5f);
  Press("W");
  Pass(0.1f);
  LetGo("W");
  Pass(1);
  EXPECT_NEAR(place().y, 0, 0.02f) << "he has come down again, pressed to the wall all the while";
  LetGo("D");
}

TEST_F(HeroTest, HeCanStillJumpRightBehindAnEdge) {
  MakeFloor("ground", {0, 10}, {4, 1});
  hero->transform().SetPosition(vec2(0, 10));
  Press("D");
  // The floor ends at x 2, so he is 0.3 beyond it when W goes down. The limit of 100 frames keeps
  // a hero who is stuck from hanging the test.
  for (int i = 0; i < 100 && place().x < 2.3f; ++i) Frames(1, frame_);
  Press("W");
  Pass(0.2f);
  EXPECT_GT(place().y, 11);
  LetGo("W");
  LetGo("D");
}

TEST_F(HeroTest, HeMayLookOverAnEdge) {
  constexpr float kSlippery = 0.05f;  // as land is
  MakeFloor("ground", {0, 10}, {4, 1})->Get<Collider>()->SetFriction(kSlippery);
  // His centre is 0.15 beyond the edge at 2, where so little friction alone would hardly hold him.
  hero->transform().SetPosition(vec2(2.15f, 10));
  Pass(3);
  EXPECT_NEAR(place().x, 2.15f, 0.03f) << "he slides off while nobody moves him";
  hero->transform().SetPosition(vec2(2.3f, 10));
  Pass(3);
  // At 0.3 beyond the edge only his height is checked: he may shift a little, but not fall.
  EXPECT_NEAR(place().y, 10, 0.05f) << "one foot is still on it";
}

TEST_F(HeroTest, WhoPullsALetterGoesDownAStepButNotOverAnEdge) {
  for (float drop : {1.0f, 4.0f}) {
    SCOPED_TRACE(drop);
    Ref<Object> land = MakeFloor("ground", {4, drop}, {8, drop});
    Ref<LetterBehaviour> n = MakeLetter("n", {3.6f, drop + kAtRest});
    hero->transform().SetPosition(vec2(2, drop));
    Hold("D", 0.04f);
    Pass(0.3f);
    Press("Space");
    Pass(0.3f);
    Hold("A", 2);
    // After the step of 1 he must be down on the ground. At the drop of 4 he must still be on the
    // land, which begins at x 0, with the letter in his grip.
    EXPECT_TRUE(drop == 1 ? place().y < 0.1f : place().x > 0 && hero->pullLetter);
    LetGo("Space");
    Destroy(n->originalParent->object());
    Destroy(land);
    Pass(0.5f);
  }
}

TEST_F(HeroTest, HeRemembersAJumpUntilHeLands) {
  Press("W");
  Pass(0.1f);
  LetGo("W");
  while (velocity().y > 0 || place().y > 0.5f) Frames(1, frame_);
  Press("W");  // a moment too early
  Frames(2, frame_);
  LetGo("W");
  float highest = 0;
  for (int i = 0; i < 20; ++i, highest = std::max(highest, place().y)) Frames(1, frame_);
  // W was released before he landed, so a height above 2 can only come from the press that he
  // remembered.
  EXPECT_GT(highest, 2);
}

TEST_F(HeroTest, ACeilingsCornerCostsHimNoJump) {
  // The ceiling begins at x 0.25 with its underside at 3.5, the wall below it at 0.5 with its top
  // at 3. He stands at 0, so he has to give way to the left to get by.
  MakeGround("ground", {2.25f, 4}, {4, 1});  // over one of his shoulders
  MakeGround("ground", {2.5f, 1.5f}, {4, 3});
  for (bool leans_on_wall : {false, true}) {
    SCOPED_TRACE(leans_on_wall);
    hero->transform().SetPosition(vec2(0));
    if (leans_on_wall) Press("D");
    Pass(0.5f);
    Press("W");
    Pass(0.1f);
    LetGo("W");
    float highest = 0;
    for (int i = 0; i < 30; ++i, highest = std::max(highest, place().y)) Frames(1, frame_);
    EXPECT_GT(highest, 3);
  }
  LetGo("D");
}

TEST_F(HeroTest, NoKerbStopsARunner) {
  for (float high : {0.2f, 0.3f, 0.35f, 0.4f, 0.45f}) {
    SCOPED_TRACE(high);
    hero->transform().SetPosition(vec2(0));
    // It begins at x 4, and W is never pressed: he has to get up there by running alone, and to
    // stand on top, not in it.
    Ref<Object> kerb = MakeGround("ground", {8, high / 2}, {8, high});
    Hold("D", 1.2f);
    EXPECT_GT(place().x, 6);
    EXPECT_NEAR(place().y, high, 0.05f);
    Destroy(kerb);
    Pass(0.1f);
  }
}

TEST_F(HeroTest, HeJumpsOntoAWallThatHeRunsAgainst) {
  for (float high : {1.0f, 1.8f, 2.8f}) {
    SCOPED_TRACE(high);
    hero->transform().SetPosition(vec2(0));
    Ref<Object> wall = MakeGround("ground", {8, high / 2}, {8, high});
    Press("D");
    Pass(1);
    Hold("W", 0.6f);
    Pass(0.2f);
    LetGo("D");
    EXPECT_NEAR(place().y, high, 0.05f);
    Destroy(wall);
    Pass(0.3f);
  }
}

// Between a lever and a wall there is no room beside it.
TEST_F(HeroTest, ALetterOnHisHeadKeepsHimInNoCorner) {
  // The low block ends at x 9.6 and the wall begins at 11.7, which leaves him 2.1 with the letter
  // coming down on his head.
  MakeGround("ground", {9, 0.9f}, {1.2f, 1.8f});
  MakeGround("ground", {12.2f, 5}, {1, 10});
  hero->transform().SetPosition(vec2(10.6f, 0));
  Instantiate(Load<Template>("letters/e"), vec3(10.6f, 3.3f, 0));
  Pass(1);
  ASSERT_NEAR(place().x, 10.6f, 0.8f);
  Press("A");
  // Four tries, because a jump may first have to shake off the letter; the loop ends as soon as he
  // is past the low block, which begins at 8.4.
  for (int tries = 0; tries < 4 && place().x > 8; ++tries) {
    Hold("W", 0.4f);
    Pass(0.8f);
  }
  LetGo("A");
  EXPECT_LT(place().x, 8);
}

TEST_F(HeroTest, ALetterDoesNotHangAtTheEdgeOfHisHead) {
  MakeGround("ground", {1.1f, 5}, {1, 10});  // he can't make room for it
  Ref<LetterBehaviour> m = MakeLetter("m", {-1.5f, 4.6f});
  Pass(1.5f);
  EXPECT_NEAR(m->transform().position().y, kAtRest, 0.2f);
}

// In the gap of DOWN there is only room for one of them, so it lies half on him, half on the W.
TEST_F(HeroTest, AnOThatHasRolledOntoHisShoulderDoesNotPinHim) {
  Instantiate(Load<Template>("carved/d"), vec3(6, kAtRest, 0));
  Instantiate(Load<Template>("carved/w"), vec3(10.73f, kAtRest, 0));
  hero->transform().SetPosition(vec2(7.7f, 0));
  Ref<LetterBehaviour> o = MakeLetter("o", {8.7f, 4});
  Pass(1.5f);
  // Both make sure of the setting: the o must have stayed up there and he must stand on the
  // ground, otherwise there is nothing that could pin him.
  ASSERT_GT(o->transform().position().y, 2);
  ASSERT_LT(place().y, 0.1f);
  Hold("W", 0.3f);
  float highest = 0;
  for (int i = 0; i < 30; ++i, highest = std::max(highest, place().y)) Frames(1, frame_);
  EXPECT_GT(highest, 2.4f) << "the letters beside him are no higher";
}

TEST_F(HeroTest, HeRisesFromGroundThatHeHasSunkInto) {
  MakeGround("ground", {40, -8}, {20, 16});  // whose origin lies far below where one walks
  hero->transform().SetPosition(vec2(40, -0.6f));
  Pass(1.5f);
  EXPECT_NEAR(place().y, 0, 0.05f);
}

TEST_F(HeroTest, HeRidesOnWhatMoves) {
  Ref<Object> lift = MakeFloor("moving_ground", {0, 2}, {4, 0.2f});
  hero->transform().SetPosition(vec2(0, 2));
  Pass(0.2f);
  for (int i = 0; i < 50; ++i) {
    lift->transform().Translate({0.05f, 0.05f});
    Frames(1, frame_);
    EXPECT_NEAR(place().y - lift->transform().position().y, 0, 0.1f);
  }
  // 50 frames of 0.05 make 2.5: he must be taken along sideways as well as upwards, without a key
  // being pressed.
  EXPECT_NEAR(place().x, 2.5f, 0.1f);
}

// ---- deaths ----------------------------------------------------------------------------------

struct Death {
  const char* tag;
  bool kills;
  const char* why = "";
};
// GoogleTest prints a parameter with this, so a failing case shows its tag.
std::ostream& operator<<(std::ostream& out, const Death& death) { return out << death.tag; }

struct HeroDeathTest : HeroStage, testing::WithParamInterface<Death> {};
INSTANTIATE_TEST_SUITE_P(Tags, HeroDeathTest,
                         testing::Values(Death{"lightning_death", true},
                                         Death{"glas_trap_death", true}, Death{"trap_death", true},
                                         Death{"stone_death", true}, Death{"gillotine_death", true},
                                         Death{"doom_death_trigger", true}, Death{"water", true},
                                         Death{"monster", false, "only a falling doom does"},
                                         Death{"letter", false}));

TEST_P(HeroDeathTest, WhatHeTouchesKillsHimOnce) {
  World::death = false;
  hero->blockMovent = true;  // even while something else holds him
  Ref<Object> thing = MakeObject("thing");
  thing->SetTag(GetParam().tag);
  thing->transform().SetPosition(vec2(0, 1));
  thing->Add<BoxCollider>().SetTrigger(true);
  Pass(0.1f);
  EXPECT_EQ(HeroController::heroDied, GetParam().kills) << GetParam().why;
  // This makes 1.3 s since the start, and the next step 1.6 s, so World::death has to be set in
  // between.
  Pass(1.2f);
  EXPECT_FALSE(World::death) << "not before he has fallen apart";
  Pass(0.3f);
  EXPECT_EQ(World::death, GetParam().kills) << "and nobody has to wait any longer";
  // Reset by hand while he still touches the thing: were he killed again, it would be set once
  // more within the next 4.1 s.
  World::death = false;
  Pass(4.1f);
  EXPECT_FALSE(World::death) << "nobody dies twice";
}

// What a new danger needs: a file with its death, or no more than a few words in its template.
const Register<::Death> custard{
    {"custard",
     {.animation = "water", .body = ::Death::Sinks, .carries = true, .also = [](Hero&, Object&) {
        Happens("it gurgles");
      }}}};

TEST_F(HeroTest, ADangerSaysHowHeDies) {
  Ref<Object> sand = MakeObject("sand");
  sand->transform().SetPosition(vec2(0, 1));
  sand->Add<BoxCollider>().SetTrigger(true);
  // ::Death is the game's own type; inside this namespace the plain name means the test's struct
  // above. The entry is dereferenced at once, so it has to be registered under this name.
  sand->Add<Danger>().death = *Register<::Death>::Find("custard");
  hero->transform().SetPosition(vec2(0, 1));
  Pass(0.1f);
  EXPECT_TRUE(Hero::heroDied);
  EXPECT_EQ(Take(), "it gurgles\n");
}

TEST_F(HeroTest, WhoeverBurnsInTheAirFallsToTheGround) {
  Give("templates/weather/flare.json", R"({"name": "flare"})");
  hero->transform().SetPosition(vec2(0, 4));
  Ref<Object> fire = MakeObject("fire");
  fire->SetTag("fire_death");
  fire->transform().SetPosition(vec2(0, 5));
  fire->Add<BoxCollider>().SetTrigger(true);
  Pass(0.1f);
  EXPECT_TRUE(Hero::heroDied);
  // He is dead but still high up, so the fall that follows happens to a dead hero.
  EXPECT_GT(place().y, 3);
  Pass(0.9f);
  EXPECT_NEAR(place().y, 0, 0.1f);
}

TEST_F(HeroTest, WhoeverFallsIntoSomethingElseHasDiedOnce) {
  // The count is in the save game and not in the hero, so it has to start from 0. The second trap
  // is put where he lies after the first, and the count must stay at 1.
  SaveGameWrapper::getInstance().SetInt("HERO_DIED", 0);
  for (const char* tag : {"gillotine_death", "spikes_death"}) {
    Ref<Object> thing = MakeObject(tag);
    thing->SetTag(tag);
    thing->transform().SetPosition(hero->transform().position());
    thing->Add<BoxCollider>().SetTrigger(true);
    Pass(0.2f);
    EXPECT_EQ(SaveGameWrapper::getInstance().GetInt("HERO_DIED"), 1) << tag;
  }
}

// So many seconds after his death a key goes down.
TEST_F(HeroTest, APressBringsTheNextLifeAsSoonAsItMay) {
  struct Case {
    // Both are counted from his death: when the key goes down, and when World::death is to be set.
    // A press at 0.3 s changes nothing and it takes the full 1.5 s; one at 0.6 s shortens that to
    // 0.8 s.
    float pressed, over;
  };
  for (Case one : {Case{0.3f, 1.5f}, Case{0.6f, 0.8f}}) {
    SCOPED_TRACE(one.pressed);
    MakeHero({0, 0});
    World::death = false;
    hero->BeginDeath("a test");
    hero->Run(hero->KillHero({"idle"}));
    Pass(one.pressed);
    Hold("W", 0.04f);
    // With the 0.04 s of the key this ends 0.1 s before the time in over, and the next step 0.1 s
    // after it. For the second case: 0.6 + 0.04 + 0.06 = 0.7, then 0.9.
    Pass(one.over - one.pressed - 0.14f);
    EXPECT_FALSE(World::death);
    Pass(0.2f);
    EXPECT_TRUE(World::death);
    // The next round makes a hero of its own, so this one is switched off first.
    hero->object().SetActive(false);
  }
}

}  // namespace
