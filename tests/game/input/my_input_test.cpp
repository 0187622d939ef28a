/*
 * Plays scripted key, pad, axis and touch deeds and checks what the static queries of MyInput and
 * MyInput_Logic3Pad answer. Most tests fill the shared table questions; Play then carries out one
 * moment per frame and compares the names answered true with the expected string. The names are
 * joined in the order of the table, so expected strings have to keep that order. One asker was
 * made before the input object and one after it, and both must hear the same, so a query may not
 * use up an event for whoever asks next.
 */
#include "game/foundation/developer_cfg.h"
#include "game/input/my_input_logic3pad.h"
#include "tests/game/input/player.h"

namespace {

using MyInputTest = PlayerTest;

// A case takes three frames: the button goes down, stays down, and goes up. The second frame tells
// queries that last from those that answer once: lift is still true there, while LayDownKeyPressed
// answers only in the first frame, in spite of its name. After the release nothing may be left
// over.
TEST_F(MyInputTest, EveryButtonMeansTheSameOnAllDevices) {
  questions = {{"jump", MyInput::JumpKeyDown},
               {"lift", MyInput::LiftKeyPressed},
               {"lay down", MyInput::LayDownKeyPressed},
               {"throw", MyInput::ThrowKeyDown},
               {"action", MyInput::ActionKeyDown},
               {"open menu", MyInput::MenuActivationKeyDown},
               {"choose", MyInput::MenuActionKeyDown},
               {"back", MyInput::MenuBackKeyDown},
               {"pass scramble", MyInput::PassScrambleKeyDown},
               {"close scrambler", MyInput::ScrambleDeactivationDown},
               {"pass letter", MyInput::PassSpawnsorLetterDown},
               {"remove letter", MyInput::RemoveSpawnsorLetterKeyDown},
               {"apply letters", MyInput::ApplySpawnsorKeyDown},
               {"leave display", MyInput::CancelSpawnsorKeyDown}};
  // What the pad's buttons mean, in the order of the table above, since the answers are compared
  // as one string.
  const std::string lower = "jump, choose, pass scramble, pass letter, remove letter",
                    right = "lift, lay down, back, close scrambler, leave display",
                    upper = "close scrambler, apply letters";
  struct {
    const char *pad, *key;
    std::string pressed, held;
  } cases[] = {
      {"", "W", "jump, lift", "lift"},
      {"", "Up", "jump, lift", "lift"},
      {"", "S", "lay down", ""},
      {"", "Down", "lay down", ""},
      {"", "Space", "throw, action, pass letter, remove letter", ""},
      {"", "Return", "choose, pass scramble, apply letters", ""},
      {"", "Escape", "open menu, close scrambler, leave display", ""},
      {"Some Pad", "PadLower", lower, ""},
      {"Some Pad", "PadRight", right, "lift"},
      {"Some Pad", "PadLeft", "", ""},
      {"Some Pad", "PadUpper", upper, ""},
      {"Some Pad", "PadStart", "open menu", ""},
      {"Some Pad", "PadRightTrigger", "", ""},  // its axis is the action
      {"Logitech Cordless RumblePad 2", "PadRightTrigger", "action", ""},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(Log::Join(c.pad, " ", c.key));
    // An empty name means that the case is played without a pad.
    if (*c.pad) Do(Log::Join("pad connect ", c.pad));
    Play({{Log::Join("key ", c.key, " down"), c.pressed},
          {"", c.held},
          {Log::Join("key ", c.key, " up"), ""}});
    // The next case must not find this pad still connected, or its own would not become the one in
    // use.
    if (*c.pad) Do(Log::Join("pad disconnect ", c.pad));
  }
}

// The cases build on one another, so their order matters. The second pad changes nothing while the
// first is there and takes over when that one goes; a pad that comes later does not displace it.
// When both are gone the last names stay, until a pad with the same name in small letters brings
// back the general ones, because the name is compared with regard to case.
TEST_F(MyInputTest, ThePadInUseStaysUntilItIsGone) {
  DeveloperCfg::platform = "Android";
  struct {
    const char *deed, *axis, *dpad;
  } cases[] = {
      {"pad connect 無線", "Horizontal", "NOTHING"},
      {"pad connect ©Some Pad", "Horizontal", "dpad_xbox_x"},
      {"pad connect Sony Pad", "Horizontal", "dpad_xbox_x"},
      {"pad disconnect ©Some Pad", "PS4_HORIZONTAL", "dpad_ps4_x"},
      {"pad connect Some Pad", "PS4_HORIZONTAL", "dpad_ps4_x"},
      {"pad disconnect Some Pad; pad disconnect Sony Pad", "PS4_HORIZONTAL", "dpad_ps4_x"},
      {"pad connect sony pad", "Horizontal", "dpad_xbox_x"},
  };
  for (const auto& c : cases) {
    Do(c.deed);
    Frames(1);  // with two pads the name must not change back and forth
    EXPECT_EQ(MyInput::horizontalAxe, c.axis) << c.deed;
    EXPECT_EQ(MyInput::m_DPadAxis_X, c.dpad) << c.deed;
  }
}

// A push is told once, when the axis goes beyond the limit, and again only after it has come back
// far enough.
TEST_F(MyInputTest, APushOfAnAxisIsOneStep) {
  // The limits 0.7 and 0.9 are asked in the same frame on purpose: one question must not swallow
  // the push for the others, so a jump to 0.95 answers right, far right and step right together.
  questions = {{"right", [] { return MyInput::HorizontalAxeDown("right", 0.7f); }},
               {"left", [] { return MyInput::HorizontalAxeDown("left", 0.7f); }},
               {"far right", [] { return MyInput::HorizontalAxeDown("right", 0.9f); }},
               {"up", [] { return MyInput::VerticalAxeDown(1, 0.7f); }},
               {"dpad left", [] { return MyInput::IsDpadXDown("left", 0.7f); }},
               {"step right", MyInput::DiferentialRightKeyDown},
               {"step left", MyInput::DiferentialLeftKeyDown},
               {"step up", MyInput::DiferentialUpKeyDown},
               {"step down", MyInput::DiferentialDownKeyDown}};
  // The limit itself is not enough: 0.7 is silent and 0.75 answers. Going on to 1 gives no far
  // right, as this push has been told already, and swinging straight over to -0.8 gives no left.
  // Only 0.5 makes the axis ready again. The step queries hear arrows and keys too, so with W held
  // a push of LeftY answers up but not another step up.
  Play({{"pad connect Wireless Controller", ""},
        {"axis LeftX 0.7", ""},
        {"axis LeftX 0.75", "right, step right"},
        {"axis LeftX 1", ""},
        {"axis LeftX 0.7", ""},
        {"axis LeftX 0.75", ""},
        {"axis LeftX -0.8", ""},
        {"axis LeftX 0.5", ""},
        {"axis LeftX 0.95", "right, far right, step right"},
        {"axis LeftX 0", ""},
        {"axis LeftX -0.8", "left, step left"},
        {"axis LeftX 0; axis LeftY 1", "up, step up"},
        {"axis LeftY 0", ""},
        {"pad ArrowLeft down", "dpad left, step left"},
        {"", ""},
        {"pad ArrowLeft up; pad ArrowUp down", "step up"},
        {"", ""},
        {"pad ArrowUp up", ""},
        {"pad ArrowDown down", "step down"},
        {"pad ArrowDown up; key W down", "step up"},
        {"axis LeftY 1", "up"}});

  Do("axis LeftX 0; axis LeftY 0; key W up");
  // This has to come after the frame in which the axes went back to zero, since such a frame
  // clears the flag. While it is set the first push is taken as told already; the return to 0
  // clears it and the next push counts.
  MyInput::horizontalInputDownAlready = true;  // as the hero does when he grabs a ladder
  Play({{"axis LeftX 1", ""},
        {"axis LeftX 0", ""},
        {"axis LeftX 1", "right, far right, step right"}});
}

// Holding does not mean the same to all of these queries. The stick gives right only in the frame
// in which it is pushed over, whereas the pad's arrow gives left for as long as it is down. A
// finger on the touch joystick counts for HorizontalAxePressed but not for right, and fully needs
// an axis at its end, in either direction.
TEST_F(MyInputTest, WhatIsHeldIsToldUntilItIsLetGo) {
  questions = {{"jump", MyInput::JoystickJumpPressed},
               {"menu", MyInput::MenuActivationKeyPressed},
               {"stick", [] { return MyInput::HorizontalAxePressed("right", 0.7f); }},
               {"right", MyInput::IsHorizontalInputPressedRight},
               {"left", MyInput::IsHorizontalInputPressedLeft},
               {"fully", MyInput::MoveAxesPressed}};
  Play({{"pad connect Wireless Controller; pad Lower down", "jump"},
        {"", "jump"},
        {"pad Lower up; key Escape down", "menu"},
        {"", "menu"},
        {"key Escape up; axis LeftX 0.8", "stick, right"},
        {"", "stick"},
        {"axis LeftX 1", "stick, fully"},
        {"axis LeftX 0; axis LeftY -1", "fully"},
        {"axis LeftY 0; pad ArrowLeft down", "left"},
        {"", "left"},
        {"pad ArrowLeft up; touch 0 down 200 100", ""},
        {"touch 0 move 245 100", "stick"},
        {"touch 0 up", ""}});
}

TEST_F(MyInputTest, AnOlderPadHasItsButtonsElsewhere) {
  using Pad = MyInput_Logic3Pad;
  // The object brings the older pad's logic into the scene beside the MyInput that the fixture
  // made; the questions go to the static methods of this class.
  MakeObject("older pad")->Add<Pad>();
  questions = {{"jump", Pad::JumpKeyDown},
               {"lift", Pad::LiftKeyPressed},
               {"throw", Pad::ThrowKeyDown},
               {"action", Pad::ActionKeyDown},
               {"holds", Pad::ActionKeyPressed},
               {"lets go", Pad::ActionKeyUp},
               {"open menu", Pad::MenuActivationKeyDown},
               {"choose", Pad::MenuActionKeyDown}};
  // Here the right button jumps and the upper one both lifts and throws, with lift lasting while
  // it is held. Space is only the action, although MyInput takes it for a throw as well.
  Play({{"pad connect Some Pad", ""},
        {"pad Right down", "jump, choose"},
        {"pad Right up; pad Upper down", "lift, throw"},
        {"", "lift"},
        {"pad Upper up; pad RightShoulder down", "open menu"},
        {"pad RightShoulder up; key Space down", "action, holds"},
        {"key Space up", "lets go"}});

  questions.clear();  // these two answer one asker only
  std::string told;
  // The two axes become ready again at different points. Sideways 0.8 answers once, and 0.5 is not
  // low enough to make it ready, so the next 0.8 is silent; after 0.1 it answers again. Upwards a
  // push of 0.1 is enough, and each return to 0 makes it ready.
  for (float push : {0.7f, 0.8f, 0.8f, 0.5f, 0.8f, 0.1f, 0.8f}) {
    Do(Log::Join("axis LeftX ", push, "; axis LeftY ", push > 0.7f ? 0.1f : 0.0f));
    told += Log::Join(Pad::HorizontalAxeDown("right"), " ", Pad::VerticalAxeDown("up"), ", ");
  }
  EXPECT_EQ(told,
            "false false, true true, false false, false false, false true, false false, "
            "true true, ");
}

// Follows the action through press, hold and release, for the key, the trigger as an axis and the
// trigger as a button. The axis has to go beyond 0.9 to count. At 0.8 it is neither held nor up,
// and back at 1 it is held without a new down. On the way back up is told at 0.3 and once more at
// 0, but a straight fall from 1 to 0 tells it once.
TEST_F(MyInputTest, OnlyTheTouchButtonHoldsTheActionByItself) {
  questions = {{"down", MyInput::ActionKeyDown},
               {"held", MyInput::ActionKeyPressed},
               {"up", MyInput::ActionKeyUp}};
  Play({{"key Space down", "down, held"},
        {"", "held"},
        {"key Space up", "up"},
        {"", ""},
        {"axis RightTrigger 0.9", ""},
        {"axis RightTrigger 1", "down, held"},
        {"", "held"},
        {"axis RightTrigger 0.8", ""},
        {"axis RightTrigger 1", "held"},  // it was not let go far enough to be pressed again
        {"axis RightTrigger 0.3", "up"},
        {"axis RightTrigger 0", "up"},
        {"", ""},
        {"axis RightTrigger 1", "down, held"},
        {"axis RightTrigger 0", "up"},
        {"pad connect Logitech Cordless RumblePad 2", ""},
        {"pad RightTrigger down", "down, held"},
        {"pad RightTrigger up", "up"},
        {"", ""}});
  // Switched on, the touch button keeps held true without a key. A tap of Space still gives its
  // own down and up, and held outlives it.
  touch_->ToogleButtonState();
  Play({{"", "held"}, {"key Space tap", "down, held"}, {"", "held, up"}, {"", "held"}});
  touch_->ToogleButtonState();
  Play({{"", ""}});
  touch_->ToogleButtonState();
  // This ends the hold as a second toggle would.
  touch_->SetActionButtonFalse();
  Play({{"", ""}});
}

// The state carries over from case to case. A frame without deeds and the letting go of buttons
// change nothing, and if both devices speak in one frame the pad wins. The stick has to be pushed
// beyond 0.6 before it counts, so a slight push does not take the game away from the keyboard.
TEST_F(MyInputTest, TheDeviceInUseIsTheOneThatSpokeLast) {
  struct {
    const char* deed;
    bool keyboard;
  } cases[] = {
      {"", true},
      {"pad Left tap", false},
      {"", false},
      {"key Space tap", true},
      {"pad Left down; key A down", false},
      {"pad Left up; key A up", false},
      {"key Mouse1 tap", true},
      {"axis LeftX 0.6", true},
      {"axis LeftX 0.75", false},
      {"axis LeftX 0; key Mouse0 tap", true},
      {"key D down", true},
      {"axis LeftX 0.75", true},  // so does a key
      {"key D up; axis LeftX 0", true},
      {"axis RightTrigger 1", false},
  };
  for (const auto& c : cases) {
    Do(c.deed);
    EXPECT_EQ(MyInput::IsKeyboardInUse(), c.keyboard) << c.deed;
  }
}

// The greatest push wins, whatever its sign. The finger is 15 of 50 units away, which is 0.3 and
// beats the stick's 0.2; then -0.4 beats 0.3, and the pad's arrow beats both with 1. The arrows on
// the screen outrank even that, and with both of them set right goes before left.
TEST_F(MyInputTest, TheStrongestDeviceMovesTheHero) {
  questions = {{"given", MyInput::HorizontalInput}};
  auto moves = [&](const char* deeds) {
    Do(deeds);
    return MyInput::GetHorizontalAxisValue();
  };
  Do("pad connect Wireless Controller");
  EXPECT_EQ(moves("touch 0 down 200 100"), 0);
  EXPECT_NEAR(moves("touch 0 move 215 100; axis LeftX 0.2"), 0.3f, 1e-6f);
  EXPECT_EQ(moves("axis LeftX -0.4"), -0.4f);
  EXPECT_EQ(moves("pad ArrowRight down"), 1);
  EXPECT_EQ(MyInput::GetRawHorizontalAxisValue(), 1);
  hud_->leftArrow = true;
  EXPECT_EQ(moves(""), -1);
  EXPECT_TRUE(MyInput::HorizontalKeyPressed("left"));
  hud_->rightArrow = true;
  EXPECT_EQ(moves(""), 1);
  // Arrows left standing would go on outranking the stick, and the values below would never be
  // seen.
  hud_->ResetValues();
  Do("pad ArrowRight up; touch 0 up; axis LeftX 0");

  // It counts as given while it holds or grows.
  std::string given;
  // Only first_ is read from here on, so the question is put once a frame.
  last_->SetEnabled(false);
  // Compared with the frame before: 0.5 grows from 0, holds, then grows to 0.9, which gives three
  // pluses; 0.8 falls, holds, and 0 falls again.
  for (float x : {0.5f, 0.5f, 0.9f, 0.8f, 0.8f, 0.0f}) {
    Do(Log::Join("axis LeftX ", x));
    given += first_->answers.empty() ? "-" : "+";
  }
  EXPECT_EQ(given, "+++-+-");
}

// The length is taken between press and release: about 19 frames are still a tap, about 27 are
// not. The clock of the input decides and not the number of frames, so 50 frames with the clock
// standing still make a tap, and moving it on to 0.6 spoils the next one.
TEST_F(MyInputTest, ATapOfTheRemoveKeyIsShort) {
  questions = {{"tapped", MyInput::RemoveSpawnsorLetterBoardKeyTapped}};
  Play({{"key Space down", ""}});
  Frames(18);
  Play({{"key Space up", "tapped"}, {"key Space down", ""}});
  Frames(26);
  Play({{"key Space up", ""}, {"key Space down", ""}});
  Stage::still = true;  // the clock stands still, unless somebody moves it on
  Frames(50);
  Play({{"key Space up", "tapped"}, {"key Space down", ""}});
  MyInput::SetInputTime(0.6f);
  Play({{"key Space up", ""}});
}

TEST_F(MyInputTest, ASecondInputMakesWay) {
  questions = {{"jump", MyInput::JumpKeyDown}};
  Ref<Object> second = MakeObject("second");
  second->Add<MyInput>();
  // The newcomer is gone by the end of this frame, and the Ref to its object turns false. The jump
  // below shows that the first input still listens.
  Do("pad connect Some Pad");
  EXPECT_FALSE(second);
  Play({{"pad Lower down", "jump"}});
}

}  // namespace
