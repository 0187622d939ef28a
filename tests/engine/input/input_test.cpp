/*
 * Checks how scripted input and SDL events turn into the keys, touches and axes that a frame sees.
 * Most tests play script lines, whose times count in seconds from the call of Play, then run
 * frames of 0.02 s and compare a text of what each frame saw. Others open the input for the
 * system's events and push these through SDL's queue or through pads made in memory. Input is
 * shared by the whole program, so the fixture opens it before a test and closes it afterwards.
 */
#include "engine/input/input.h"

#include <SDL2/SDL.h>

#include "engine/graphics/screen.h"
#include "engine/storage/preferences.h"
#include "tests/playground.h"

namespace {

class InputTest : public Playground {
 protected:
  InputTest() {
    Resources::SetRoot("content");  // the game's own axes
    // An empty path means that no script is played from the start. The tests that push SDL events
    // open the input a second time with false.
    Input::Open("", true);
  }
  ~InputTest() override { Input::Close(); }

  // What the next frames see of keys and touches, a line for each frame.
  std::string See(int frames) {
    constexpr std::pair<const char*, Key> kKeys[] = {
        {"space", Key::Space}, {"mouse", Key::Mouse0}, {"pad", Key::PadRight}};
    // Indexed by the value of the touch's phase, so the order has to match that enumeration.
    constexpr const char* kPhases[] = {"began", "moved", "stationary", "ended", "cancelled"};
    std::string all;
    while (frames-- > 0) {
      Frames(1);
      std::string line;
      // A key is named in the frame of its release too, when it may no longer count as held. A
      // frame in which nothing happens leaves an empty line, so the number of lines always equals
      // the number of frames.
      for (auto [name, key] : kKeys)
        if (Input::Held(key) || Input::Released(key))
          line += Log::Join(name, Input::Pressed(key) ? " down, " : "",
                            Input::Released(key) ? " up, " : "",
                            Input::Pressed(key) || Input::Released(key) ? "" : " held, ");
      for (const Touch& touch : Input::touches())
        line += Log::Join(touch.finger, " ", kPhases[static_cast<int>(touch.phase)], " ",
                          touch.position.x, " ", touch.position.y, ", ");
      all += line + "\n";
    }
    return all;
  }
};

TEST_F(InputTest, ATapBetweenTwoFramesIsSeenByBoth) {
  // All of this is due at once, but a press and its release need a frame each to be seen. Two taps
  // therefore take four frames, and the fifth is empty.
  Input::Play("0 key Space tap\n0 key Space tap");
  EXPECT_EQ(See(5), "space down, \nspace up, \nspace down, \nspace up, \n\n");
  Input::Play("0 touch 3 tap 10 20\n0 touch 3 tap 30 40");
  EXPECT_EQ(See(5),
            "mouse down, 0 began 10 20, \nmouse up, 0 ended 10 20, \n"
            "mouse down, 0 began 30 40, \nmouse up, 0 ended 30 40, \n\n");
  // Both moves fall into the frame after the press and become one, with the last position. The
  // cancel at 0.08 s belongs to the fourth frame.
  Input::Play("0 touch 0 down 1 1\n0 touch 0 move 2 2\n0 touch 0 move 3 3\n0.08 touch 0 cancel");
  EXPECT_EQ(See(5),
            "mouse down, 0 began 1 1, \nmouse held, 0 moved 3 3, \nmouse held, 0 stationary 3 3, \n"
            "mouse up, 0 cancelled 3 3, \n\n");
}

TEST_F(InputTest, FingersTakeTheSmallestFreeNumber) {
  Input::Play(
      "0.02 touch 7 down 1 1\n"
      "0.04 touch 5 down 2 2\n"
      "0.06 touch 7 up\n"
      "0.08 touch 8 down 3 3\n");
  // Finger 7 becomes 0 and finger 5 becomes 1. Once 7 has left, 0 is free again and goes to finger
  // 8, although 1 is still down. The mouse key follows finger 0, so it goes up and down with 7 and
  // 8 and ignores 5.
  EXPECT_EQ(See(4),
            "mouse down, 0 began 1 1, \n"
            "mouse held, 0 stationary 1 1, 1 began 2 2, \n"
            "mouse up, 0 ended 1 1, 1 stationary 2 2, \n"
            "mouse down, 1 stationary 2 2, 0 began 3 3, \n");
  EXPECT_EQ(Input::mouse(), vec2(3, 3));
  Input::Play("0 touch 5 up\n0 touch 8 up");
  // Lets both fingers end before the setting changes, so that the next script starts with none
  // down.
  See(2);
  // With a single touch allowed, the second finger leaves no trace, not even after the first has
  // gone up: the fourth frame is empty.
  Input::SetMultiTouch(false);
  Input::Play("0.02 touch 0 down 1 1\n0.04 touch 1 down 2 2\n0.06 touch 0 up\n0.06 touch 1 up");
  EXPECT_EQ(
      See(4),
      "mouse down, 0 began 1 1, \nmouse held, 0 stationary 1 1, \nmouse up, 0 ended 1 1, \n\n");
}

TEST_F(InputTest, TheMouseIsAFinger) {
  Input::Play(
      "0.02 mouse 5 6\n"
      "0.04 key Mouse0 down\n"
      "0.06 mouse 7 8\n"
      "0.08 key Mouse0 up\n"
      "0.1 mouse 9 9\n");
  // Moving without the button makes no touch, so the first and the last frame are empty. The
  // position is still followed, as the 9 9 at the end shows.
  EXPECT_EQ(See(5),
            "\nmouse down, 0 began 5 6, \nmouse held, 0 moved 7 8, \nmouse up, 0 ended 7 8, \n\n");
  EXPECT_EQ(Input::mouse(), vec2(9, 9));
}

TEST_F(InputTest, AxesReachTheirEndsExactly) {
  // One way to push an axis and to let it go again, with the names of the axes that have to answer
  // alike. The value at rest is given as well because it isn't always 0: the trigger's axis rests
  // at 1 and goes to -1 when pulled.
  struct Case {
    const char* begin;
    const char* end;
    std::vector<const char*> names;
    float pushed, rest;
  };
  const Case cases[] = {
      {"0 key D down", "0 key D up", {"Horizontal", "Horizontal_OSX", "PS4_HORIZONTAL"}, 1, 0},
      {"0 key Left down", "0 key Left up", {"Horizontal", "PS4_HORIZONTAL"}, -1, 0},
      {"0 axis LeftX -1", "0 axis LeftX 0", {"Horizontal"}, -1, 0},
      {"0 key W down", "0 key W up", {"Vertical", "Vertical_OSX", "PS4_VERTICAL"}, 1, 0},
      {"0 key Down down", "0 key Down up", {"Vertical"}, -1, 0},
      {"0 axis LeftY 0.5", "0 axis LeftY 0", {"Vertical"}, 0.5f, 0},
      {"0 axis RightTrigger 1",
       "0 axis RightTrigger 0",
       {"Action", "Action_OSX", "PS4_ACTION"},
       -1,
       1},
      {"0 pad ArrowLeft down", "0 pad ArrowLeft up", {"dpad_xbox_x", "dpad_ps4_x"}, -1, 0},
      {"0 pad ArrowUp down", "0 pad ArrowUp up", {"dpad_xbox_y", "dpad_ps4_y"}, 1, 0},
      {"0 key D down", "0 key D up", {"NOTHING", "", "no such axis"}, 0, 0},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.begin);
    Input::Play(c.begin);
    Frames(1);
    // The raw value jumps within one frame. The other one may take its time, but after ten more
    // frames it must equal the end value exactly, hence no tolerance.
    for (const char* name : c.names) EXPECT_EQ(Input::RawAxis(name), c.pushed) << name;
    Frames(10);
    for (const char* name : c.names) EXPECT_EQ(Input::Axis(name), c.pushed) << name;
    // Every case undoes its own push, so the next one begins with all axes at rest.
    Input::Play(c.end);
    Frames(1);
    for (const char* name : c.names) EXPECT_EQ(Input::RawAxis(name), c.rest) << name;
    Frames(10);
    for (const char* name : c.names) EXPECT_EQ(Input::Axis(name), c.rest) << name;
  }
}

TEST_F(InputTest, KeysPushAnAxisInRealTime) {
  Time::SetScale(0);
  Input::Play("0 key D down");
  Frames(1);
  float first = Input::Axis("Horizontal");
  Frames(1);
  EXPECT_GT(first, 0);
  // Twice the value after two frames means that the axis grows evenly, even though game time is
  // stopped.
  EXPECT_FLOAT_EQ(Input::Axis("Horizontal"), 2 * first);
  Input::Play("0 key D up\n0 key A down");
  Frames(1);
  // The axis stood at twice the first step. Going on from there would give +first; a start from
  // zero gives -first.
  EXPECT_FLOAT_EQ(Input::Axis("Horizontal"), -first) << "turning round begins at rest";
}

TEST_F(InputTest, WrongLinesOfAScriptAreReported) {
  Give("walk.txt",
       "# a walk\n"
       "0 key Right down\n"
       "key Right up\n"
       "0 key Rihgt up\n"
       "0 key Space\n"
       "0 touch 0 down 5\n"
       "0 pad Middle down\n"
       "0 axis LeftZ 1\n"
       "  \n"
       "0 jump # high\n"
       "0 key Left Shift tap  # is a name of two words\n");
  Input::Open(folder_ / "walk.txt", true);
  std::string lines;
  // Drops what stands before the first colon and blank, so that only the message is compared.
  for (const std::string& fault : faults) lines += fault.substr(fault.find(": ") + 2) + "\n";
  EXPECT_EQ(lines,
            "line 3 makes no sense: key Right up\n"
            "line 4 makes no sense: 0 key Rihgt up\n"
            "line 5 makes no sense: 0 key Space\n"
            "line 6 makes no sense: 0 touch 0 down 5\n"
            "line 7 makes no sense: 0 pad Middle down\n"
            "line 8 makes no sense: 0 axis LeftZ 1\n"
            "line 10 makes no sense: 0 jump # high\n");
  Frames(1);
  // The correct second line is played in spite of the wrong ones around it.
  EXPECT_TRUE(Input::Held(Key::Right));
}

struct Napper : Component {
  void Paused(bool paused) override {
    Happens(paused ? "paused" : "resumed");
    // Counts the calls for going and for coming back alike, so 1 means that only the pause has
    // been told so far.
    Preferences::SetInt("pauses", Preferences::GetInt("pauses") + 1);
  }
  BOOST_DESCRIBE_CLASS(Napper, (Component), (), (), ())
};
COMPONENTS(Napper);

TEST_F(InputTest, GoingToTheBackgroundLetsGoAndSaves) {
  Preferences::Open(folder_);
  MakeObject("napper")->Add<Napper>();
  Input::Play("0 key Space down\n0 touch 0 down 1 1\n0.06 pause\n0.1 resume\n0.12 quit");
  // The pause at 0.06 s falls into the third frame. It releases the key and cancels the touch
  // without any line of the script that lets them go.
  EXPECT_EQ(See(3),
            "space down, mouse down, 0 began 1 1, \nspace held, mouse held, 0 stationary 1 1, \n"
            "space up, mouse up, 0 cancelled 1 1, \n");
  EXPECT_EQ(Take(), "paused\n");
  // Opening the folder again has to find the number that the component set during its own Paused
  // call.
  Preferences::Open(folder_);
  EXPECT_EQ(Preferences::GetInt("pauses"), 1);
  // These are frames four to six, with the resume at 0.1 s and the quit at 0.12 s.
  Frames(3);
  EXPECT_EQ(Take(), "resumed\n");
  EXPECT_TRUE(Engine::quitting());
}

TEST_F(InputTest, TheSystemsEventsReachTheGame) {
  // The dummy driver needs no display. The hint has to be set before the input is opened, since
  // SDL reads it when video starts.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  Input::Open("", false);
  SDL_Event event{};
  event.type = SDL_KEYDOWN;
  event.key.keysym.scancode = SDL_SCANCODE_SPACE;
  SDL_PushEvent(&event);
  // The system's key repeat must not count as a new press: the second frame says held, not down.
  event.key.repeat = 1;
  SDL_PushEvent(&event);
  event = {};
  event.type = SDL_MOUSEBUTTONDOWN;
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = 10;
  // SDL counts y from the top and the game from the bottom, so this arrives as 20.
  event.button.y = Screen::height() - 20;
  SDL_PushEvent(&event);
  EXPECT_EQ(
      See(2),
      "space down, mouse down, 0 began 10 20, \nspace held, mouse held, 0 stationary 10 20, \n");
  event = {};
  event.type = SDL_KEYDOWN;
  event.key.keysym.scancode = SDL_SCANCODE_RETURN;
  event.key.keysym.mod = KMOD_LALT;
  SDL_PushEvent(&event);
  Frames(1);
  // Alt and Return together arrive as F11.
  EXPECT_TRUE(Input::Pressed(Key::F11));
  EXPECT_FALSE(Input::Held(Key::Return)) << "it would answer in the menu";
  event = {};
  event.type = SDL_MOUSEWHEEL;
  event.wheel.preciseY = -2;
  SDL_PushEvent(&event);
  // Turning the wheel counts for one frame only and then reads 0 again.
  for (float notches : {-2.0f, 0.0f}) {
    Frames(1);
    EXPECT_EQ(Input::wheel(), notches);
  }
  event = {};
  event.type = SDL_WINDOWEVENT;
  event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
  SDL_PushEvent(&event);
  // Losing the focus lets go of everything, though no event for a key or button going up was
  // pushed.
  EXPECT_EQ(See(1), "space up, mouse up, 0 cancelled 10 20, \n");
  event.window.event = SDL_WINDOWEVENT_EXPOSED;
  SDL_PushEvent(&event);
  See(1);
  EXPECT_TRUE(Input::uncovered()) << "and away: the picture is drawn again while the game waits";
}

TEST_F(InputTest, AStallLeavesOneTapOfEachKey) {
  std::string script;
  for (int i = 0; i < 4; ++i)
    script += "0 key Space tap\n0 key Mouse0 tap\n0 touch " + std::to_string(i) + " tap 1 1\n";
  // At two frames a tap, the four taps of Space alone would fill eight frames before this last
  // press was seen.
  Input::Play(script + "0 key Space down\n0 touch 4 down 2 2\n");
  Frames(1, 0.5f);
  EXPECT_TRUE(Input::Pressed(Key::Space));
  // After the long frame one tap of Space is left, then the press that stays. Finger 0 is the
  // mouse's and ends at 0 0; finger 1 is touch 4, still down at 2 2.
  EXPECT_EQ(See(3),
            "space up, mouse up, 0 ended 0 0, 1 stationary 2 2, \n"
            "space down, 1 stationary 2 2, \nspace held, 1 stationary 2 2, \n");
}

TEST_F(InputTest, WhoeverLeavesLetsGoOfThePad) {
  Input::Play("0 pad Lower down\n0 axis LeftX 1\n0 axis RightTrigger 1\n0.06 pause");
  Frames(1);
  // A stick acts at once, where a key pushes the axis step by step.
  EXPECT_EQ(Input::Axis("Horizontal"), 1);
  Frames(3);
  EXPECT_FALSE(Input::any_held());
  EXPECT_EQ(Input::Axis("Horizontal"), 0);
  // With the trigger let go this axis rests at 1, not 0.
  EXPECT_EQ(Input::Axis("Action"), 1);
}

// A pad that exists only in memory.
class VirtualPad {
 public:
  explicit VirtualPad(const char* name) {
    SDL_VirtualJoystickDesc description{};
    description.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
    description.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
    // With the full number of axes and buttons, every controller constant is a valid index.
    description.naxes = SDL_CONTROLLER_AXIS_MAX;
    description.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
    description.name = name;
    int index = SDL_JoystickAttachVirtualEx(&description);
    EXPECT_GE(index, 0) << SDL_GetError();
    // The index of a device can change when another one goes, but its instance id stays, so the id
    // is kept.
    id_ = SDL_JoystickGetDeviceInstanceID(index);
  }
  void Press(SDL_GameControllerButton button, bool down = true) {
    // SDL finds a joystick by its id only while it is open, so the input must have opened the pad
    // first. The new state counts from SDL's next update on.
    SDL_JoystickSetVirtualButton(SDL_JoystickFromInstanceID(id_), button, down);
  }
  void Push(SDL_GameControllerAxis axis, int16_t value) {
    SDL_JoystickSetVirtualAxis(SDL_JoystickFromInstanceID(id_), axis, value);
  }
  void Unplug() {
    // Detaching wants the current index, which is looked up by the id. The loop ends there, since
    // the indices may have shifted. A pad that is already gone is simply not found.
    for (int i = 0; i < SDL_NumJoysticks(); ++i)
      if (SDL_JoystickGetDeviceInstanceID(i) == id_) return (void)SDL_JoystickDetachVirtual(i);
  }

 private:
  SDL_JoystickID id_;
};

TEST_F(InputTest, AllPadsTogetherAreOne) {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  // Without this hint SDL drops joystick events while no window has the focus.
  SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
  Input::Open("", false);
  VirtualPad one("Some Pad"), other("Sony Some Pad");
  // Lets the input find and open both pads before anything is pressed on them.
  Frames(1);
  EXPECT_EQ(Input::pads(), (std::vector<std::string>{"Some Pad", "Sony Some Pad"}));
  one.Press(SDL_CONTROLLER_BUTTON_A);
  one.Press(SDL_CONTROLLER_BUTTON_START);
  one.Push(SDL_CONTROLLER_AXIS_LEFTX, 32000);
  // SDL's stick is negative upwards, while the game's vertical axis is positive, so this reads as
  // 1.
  one.Push(SDL_CONTROLLER_AXIS_LEFTY, -32768);
  one.Push(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 32767);
  other.Press(SDL_CONTROLLER_BUTTON_A);
  other.Push(SDL_CONTROLLER_AXIS_LEFTX, -16000);
  Frames(2);
  auto held = [] {
    std::string all;
    for (auto [name, key] : {std::pair("lower ", Key::PadLower), std::pair("start ", Key::PadStart),
                             std::pair("trigger ", Key::PadRightTrigger)})
      if (Input::Held(key)) all += name;
    return all + Log::Join(Round(Input::Axis("Horizontal") * 10), " ", Input::Axis("Vertical"), " ",
                           Input::Axis("Action"));
  };
  // The sticks pull in opposite directions. 32000 outweighs -16000, and the two are not added up.
  EXPECT_EQ(held(), "lower start trigger 10 1 -1") << "the strongest push counts";
  one.Press(SDL_CONTROLLER_BUTTON_A, false);
  Frames(2);
  EXPECT_EQ(held(), "lower start trigger 10 1 -1") << "the other one holds it";
  one.Unplug();
  Frames(2);
  // The place of the missing pad stays as an empty name, so the other one keeps its own.
  EXPECT_EQ(Input::pads(), (std::vector<std::string>{"", "Sony Some Pad"}));
  // What only the first pad held is let go, and the weaker push to the left now counts.
  EXPECT_EQ(held(), "lower -4 0 1");
  other.Unplug();
  Frames(2);
  EXPECT_EQ(held(), "0 0 1");
}

}  // namespace
