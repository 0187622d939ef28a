/*
 * The tests bring the hero into some state, rebuild the scene through BuildAnew and compare what
 * they find with what they measured before. What StayHere returns is taken while the old scene
 * still runs and called once the new one is open. A hero with ground under him is expected where
 * he was, while one who has lost his ground or was dying is expected at the start point.
 */
#include "game/world/staying.h"

#include "game/camera/camera_follow.h"
#include "game/land/earth.h"
#include "game/play/stage.h"
#include "game/world/chapter.h"
#include "game/world/world_triggers.h"
#include "tests/game/scrambler/scrambler_stage.h"

namespace {

class StayingTest : public ScramblerStage {
 protected:
  // As when a file has changed.
  void BuildAnew() {
    // The hero's state has to be taken before Open replaces the scene it belongs to. The function
    // that comes back may be empty, hence the check before the call.
    std::function<void()> back = StayHere();
    ASSERT_TRUE(Open("prologue"));
    Play::StartPending();
    if (back) back();
    Frames(1);
    ASSERT_TRUE(World::hero);
    EXPECT_EQ(Chapter::Instance()->night, 0) << "there is no night";
  }
  static vec2 Place() { return hero().transform().position(); }
  static vec2 Start() { return World::Instance()->startPoint->position(); }
};

TEST_F(StayingTest, HeStaysWhereHeIs) {
  hero().transform().Translate({4, 0});
  Frames(60);
  hero().Flip(-1);
  Frames(2);
  // Kept as plain values, since BuildAnew replaces the scene they are read from.
  vec2 place = Place(), camera = CameraFollow::thisTransform->position();
  BuildAnew();
  EXPECT_LT(glm::distance(Place(), place), 0.05f);
  EXPECT_LT(glm::distance(vec2(CameraFollow::thisTransform->position()), camera), 0.1f);
  EXPECT_TRUE(hero().heroComplete && !hero().facingRight && !hero().heroAssembling);
  EXPECT_EQ(World::segment->object().name(), "up");
  Frames(30);
  EXPECT_LT(glm::distance(Place(), place), 0.05f) << "and stands there";
  Input::Play("0 key D down");
  Frames(30);
  Input::Play("0 key D up");
  EXPECT_GT(Place().x, place.x + 1);
  EXPECT_LT(Start().x, place.x - 2) << "a death still brings him to the start";
}

TEST_F(StayingTest, WithoutGroundHeStandsAtTheStart) {
  Begin(0);
  Block({-5, -1}, {5, 0});  // which the file doesn't have
  Frames(10);
  BuildAnew();
  EXPECT_LT(glm::distance(Place(), Start()), 1);
}

TEST_F(StayingTest, TheOpeningIsBehindHim) {
  World::segment = Chapter::Instance()->worldTriggers[0];
  World::form = Form::Body;
  hero().transform().SetPosition(World::segment->transform().ToWorld({45, -3.4f, 0}));
  BuildAnew();  // with a hero who is only that
  Frames(60);
  // Measured only after a first rebuild and 60 frames, so that the second rebuild is compared with
  // a hero who has come to rest.
  vec2 place = Place();
  BuildAnew();
  EXPECT_EQ(World::segment->object().name(), "go");
  EXPECT_LT(glm::distance(Place(), place), 0.1f);
  EXPECT_TRUE(hero().bodyAndHead && !World::playingIntro);
  EXPECT_FALSE(FindTagged("body_e")) << "he stands on it";
  for (const Ref<Earth>& earth : World::segment->object().GetAllBelow<Earth>())
    EXPECT_TRUE(earth->written());
}

TEST_F(StayingTest, ADeathIsOver) {
  // The death is 30 frames along when the scene is rebuilt. The 300 frames after that give a death
  // that had survived the time to show.
  hero().Run(hero().KillHero({"doom_death"}));
  Frames(30);
  BuildAnew();
  Frames(300);
  EXPECT_TRUE(World::hero && !World::death);
  EXPECT_LT(glm::distance(Place(), Start()), 1);
}

TEST_F(StayingTest, TheBoardIsClosed) {
  Begin(0);
  Block({-5, -1}, {15, 0});
  Lay("tpo", 2);
  Frames(30);
  hero().ActivateScrambler(true, false);
  Frames(30);
  BuildAnew();
  Frames(60);
  EXPECT_FALSE(Stage::noMenu || WordScrambler::mScramblerActive);
  // Walking more than one unit shows that the keys reach him again and not the board.
  float x = Place().x;
  Input::Play("0 key D down");
  Frames(30);
  Input::Play("0 key D up");
  EXPECT_GT(Place().x, x + 1);
}

}  // namespace
