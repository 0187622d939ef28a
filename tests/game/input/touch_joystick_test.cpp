/*
 * Moves fingers over the TouchJoystick of the fixture and checks how it tells swipes, taps, steady
 * touches and pushes of the stick apart. Mostly the answers come through the questions set up in
 * the constructor, which are asked once per frame; the position of the stick is read directly.
 * Speed, length in frames, place and the state of hud and stage decide what a touch means, so the
 * pauses between the touches are part of the tests.
 */
#include "game/hero/hero_controller.h"
#include "tests/game/input/player.h"

namespace {

// Looks the joystick up at each call, so it may be used only while one is entered there.
TouchJoystick& Touches() { return *MyInput::m_TouchJoyStick; }

class TouchJoystickTest : public PlayerTest {
 protected:
  TouchJoystickTest() {
    // A Question holds a plain function pointer, so these lambdas cannot capture touch_ and go
    // through Touches instead.
    questions = {{"left", [] { return Touches().LeftSwipe(); }},
                 {"right", [] { return Touches().RightSwipe(); }},
                 {"up", [] { return Touches().LiftLetterDown(); }},
                 {"down", [] { return Touches().DropLetterDown(); }},
                 {"tap", [] { return Touches().OnTouchUpClick(0); }},
                 {"second tap", [] { return Touches().OnTouchUpClick(1); }},
                 {"released", [] { return Touches().OnTouchUp(0); }},
                 {"jump", MyInput::JumpKeyDown}};
  }
};

// The step is what the finger moves in one frame. Steps of 14 are told as a swipe at the third, 42
// pixels from the start, and only once; steps of 7 are too slow, and an even slant has no
// direction. The release afterwards is never a tap.
TEST_F(TouchJoystickTest, AFastStrokeIsASwipe) {
  struct {
    vec2 step;
    const char* swipe;
  } cases[] = {{{14, 3}, "right"}, {{-14, 0}, "left"}, {{3, 14}, "up"},
               {{0, -14}, "down"}, {{7, 0}, ""},       {{14, 14}, ""}};
  for (const auto& c : cases) {
    SCOPED_TRACE(Log::Join(c.step.x, " ", c.step.y));
    auto at = [&](int steps) {
      vec2 place = vec2(400, 300) + c.step * static_cast<float>(steps);
      return Log::Join("touch 0 move ", place.x, " ", place.y);
    };
    Play({{"touch 0 down 400 300", ""},
          {at(1), ""},
          {at(2), ""},
          {at(3), c.swipe},
          {at(4), ""},
          {"touch 0 up", "released"}});
  }
  Do("touch 0 down 400 300");
  // This covers 95 pixels in the end, yet at 5 a frame it is no swipe: speed counts, not the way.
  for (int x = 405; x < 500; x += 5) Play({{Log::Join("touch 0 move ", x, " 300"), ""}});
}

TEST_F(TouchJoystickTest, AShortTouchIsATap) {
  Play({{"touch 0 down 400 300", ""}, {"", ""}, {"touch 0 up", "tap, released"}});
  // For a moment after the stick was let go, taps may be meant for it.
  Play({{"touch 0 tap 400 300", ""}, {"", "released"}});
  // Long enough for that moment to pass, so that what follows is judged by itself.
  Frames(20);
  Play({{"touch 0 down 400 300", ""}});
  // The finger now stays too long for a tap, and only its release is told.
  Frames(15);
  Play({{"touch 0 up", "released"}});
  Frames(20);
  // While a letter is held, a short touch is not a tap.
  touch_->HoldingLetter(true);
  Play({{"touch 0 tap 400 300", ""}, {"", "released"}});
  touch_->HoldingLetter(false);
  Frames(20);
  // The second finger can tap while the first is down. The first was short too, but a touch that
  // is cancelled counts as released and not as a tap.
  Play({{"touch 0 down 400 300", ""},
        {"touch 1 tap 800 300", ""},
        {"", "second tap"},
        {"touch 0 cancel", "released"}});
}

TEST_F(TouchJoystickTest, TheStickFollowsItsFinger) {
  auto stick = [&](const char* deeds) {
    Do(deeds);
    return Log::Join(touch_->GetX(), " ", touch_->GetY());
  };
  // A finger 25 units from where it came down gives 0.5, and pushes beyond the end stay at 1 or
  // -1.
  EXPECT_EQ(stick("touch 0 down 200 100"), "0 0");
  EXPECT_EQ(stick("touch 0 move 225 100"), "0.5 0");
  EXPECT_EQ(stick("touch 0 move 225 145"), "0.5 0.99");
  EXPECT_EQ(stick("touch 0 move 260 54"), "1 -1");
  EXPECT_NEAR(touch_->GetYWide(), -46 / 734.3f, 0.001f);
  EXPECT_EQ(stick("touch 0 move 400 100"), "1 0");
  // The middle came along by a fifth of the 100 units that the finger was too far away.
  EXPECT_EQ(stick("touch 0 move 245 100"), "0.5 0");
  EXPECT_EQ(stick("touch 0 cancel"), "0 0");
  // The stick belongs to the finger that came first, and it is not handed on when that one goes.
  Do("touch 0 down 200 100; touch 1 down 600 100");
  EXPECT_EQ(stick("touch 0 move 225 100"), "0.5 0");
  EXPECT_EQ(stick("touch 0 up"), "0 0");
  EXPECT_EQ(stick("touch 1 move 700 100"), "0 0") << "a finger that was down already";
}

TEST_F(TouchJoystickTest, ASwipeUpMovesTheStick) {
  struct {
    const char* what;
    int begin;  // x, in a touch that began at 200
    vec2 step;
    float x;
  } cases[] = {{"slanted: a push remains", 225, {8, 14}, 1},
               {"straight: a slight push ends", 210, {0, 20}, 0},
               {"straight: a strong push goes on", 240, {0, 20}, 0.8f}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    Do("touch 0 down 200 300");
    Do(Log::Join("touch 0 move ", c.begin, " 300"));
    // The push to the side was itself a quick move; after this pause the stroke upwards is judged
    // alone.
    Frames(10);
    // The answer lasts one frame, so the loop stops as soon as it is there.
    for (int i = 1; i <= 3 && last_->answers != "up"; ++i)
      Do(Log::Join("touch 0 move ", c.begin + i * c.step.x, " ", 300 + i * c.step.y));
    EXPECT_EQ(last_->answers, "up");
    EXPECT_NEAR(touch_->GetX(), c.x, 0.011f);
    Do("touch 0 up");
    // The stick must have come to rest before the next case begins.
    Frames(60);
    EXPECT_EQ(touch_->GetX(), 0);
  }
}

TEST_F(TouchJoystickTest, WhoeverStillDragsWhenTheButtonsComeBackMovesNobody) {
  Do("touch 0 down 200 100");
  Do("touch 0 move 240 100");
  EXPECT_GT(touch_->GetX(), 0);
  Stage::bars = false;
  // The finger is now 50 units out, which would be a full push, but the stick reads 0.
  Do("touch 0 move 250 100");
  EXPECT_EQ(touch_->GetX(), 0);
  Stage::bars = true;
}

// Without the bars a touch that begins at 1 is not even released, while one at 0 is. With useDpad
// touches are heard, but they neither move the stick nor swipe or tap. The jump button works all
// the same, for one frame.
TEST_F(TouchJoystickTest, ButtonsInItsPlaceSilenceIt) {
  Stage::bars = false;
  Play({{"touch 0 down 1 100", ""}, {"touch 0 move 60 100", ""}, {"touch 0 up", ""}});
  EXPECT_EQ(touch_->GetX(), 0);
  Play({{"touch 0 tap 0 100", ""}, {"", "released"}});
  Stage::bars = true;

  hud_->useDpad = true;
  Play({{"touch 0 down 200 100", ""}, {"touch 0 move 225 100", ""}});
  EXPECT_EQ(touch_->GetX(), 0);
  Play({{"touch 0 up", "released"}, {"", ""}});
  // After a swipe as well.
  for (int x = 200; x < 300; x += 20)
    Do(Log::Join("touch 0 ", x == 200 ? "down " : "move ", x, " 100"));
  Play({{"", ""}, {"touch 0 up", "released"}, {"", ""}});

  touch_->MobileJumpButton();
  Play({{"", "jump"}, {"", ""}});
}

TEST_F(TouchJoystickTest, ASteadyTouchStaysInItsRectangle) {
  // Static, so that the lambdas below can use it without a capture.
  static const Rect kArea{100, 100, 50, 50};
  questions = {{"steady", [] { return Touches().SteadyTouchDown(kArea, 0); }},
               {"second steady", [] { return Touches().SteadyTouchDown(kArea, 1); }}};
  Play({{"touch 0 down 100 100", ""}, {"touch 0 up", ""}});
  // The same touch was not answered before this was set.
  HeroController::heroIsUsingDisplay = true;
  Play({{"touch 0 down 100 100", ""}, {"touch 0 up", "steady"}});
  // The finger may wander 9 pixels but not 12. It also has to begin and end inside, where 150 is
  // already outside: from 145 to 152 is a short way and still fails. The answer comes with the
  // release, and a cancelled touch has none.
  Play({{"touch 0 down 100 100", ""}, {"touch 0 move 109 100", ""}, {"touch 0 up", "steady"}});
  Play({{"touch 0 down 100 100", ""}, {"touch 0 move 112 100", ""}, {"touch 0 up", ""}});
  Play({{"touch 0 down 100 100", ""}, {"touch 0 cancel", ""}});
  Play({{"touch 0 down 150 100", ""}, {"touch 0 up", ""}});
  Play({{"touch 0 down 145 100", ""}, {"touch 0 move 152 100", ""}, {"touch 0 up", ""}});
  // The second finger is forgiven the 12 pixels that spoil the first one's touch.
  Play({{"touch 0 down 500 100; touch 1 down 100 100", ""},
        {"touch 1 move 112 100", ""},
        {"touch 1 up", "second steady"}});
}

}  // namespace
