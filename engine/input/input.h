// What the player does with keys, pads, fingers and the mouse.
//
//   if (Input::Pressed(Key::Space)) Throw();
//   Walk(Input::Axis("Horizontal"));
//
// It is read once, at the start of a frame, so every asker in that frame gets the same answer.
// Nothing is lost between two frames: of a key or finger that went down and up again, the frame
// shows the first half and the next one the second. Of what is tapped again and again while the
// picture stands still only the first tap counts: nobody saw what the others would choose.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/input/key.h"
#include "engine/math.h"

struct Touch {
  enum class Phase : char { Began, Moved, Stationary, Ended, Cancelled };
  int finger = 0;  // the smallest number that was free when it went down; the same until it is up
  Phase phase = Phase::Began;
  vec2 position{0};  // pixels from the lower left corner

  bool over() const { return phase == Phase::Ended || phase == Phase::Cancelled; }
};

class Input {
 public:
  // ---- keys and buttons
  static bool Held(Key key);
  static bool Pressed(Key key);   // went down in this frame
  static bool Released(Key key);  // went up in this frame
  static bool any_held();         // any key, button or finger at all
  static bool any_pressed();

  // ---- pads
  // The names of the connected ones; a pad that was unplugged leaves an empty entry.
  static const std::vector<std::string>& pads();

  // ---- axes, as content/input.json describes them: from -1 to 1, both ends and 0 exactly
  static float Axis(std::string_view name);  // keys take a moment to reach the end
  static float RawAxis(std::string_view name);

  // ---- pointers: the left mouse button is a finger too, and finger 0 is the left mouse button
  static const std::vector<Touch>& touches();  // in the order in which they went down
  static void SetMultiTouch(bool on);          // off: a second finger is ignored
  static vec2 mouse();                         // pixels from the lower left corner
  static float wheel();                        // notches that it was turned up in this frame

  static bool away();       // the app is in the background, and nobody plays
  static bool uncovered();  // or resized: the window's picture is lost and has to be drawn again

  // ---- for the engine
  static void Open(const std::string& script, bool headless);
  static void Read();
  static void Close();

  // Plays a script from now on, as if somebody did it. Each line is a time in seconds and a deed:
  //
  //   0.5  key Right down         # keys by the names that are printed on them
  //   0.9  key Right up
  //   1    key Space tap          # down, and up in the next frame
  //   1.2  touch 0 down 640 360   # pixels from the lower left corner
  //   1.3  touch 0 move 700 360
  //   1.4  touch 0 up             # or cancel
  //   2    mouse 300 200          # moves it; its buttons are the keys Mouse0, Mouse1, Mouse2
  //   2.1  wheel -3               # notches up
  //   3    pad connect Wireless Controller
  //   3.1  pad Lower tap          # a button by its place: see key.h
  //   3.2  axis LeftX -0.75       # LeftX LeftY RightX RightY LeftTrigger RightTrigger
  //   4    pad disconnect Wireless Controller
  //   5    pause                  # the app goes to the background
  //   6    resume
  //   7    quit
  //
  // Lines that make no sense are reported with their number and left out.
  static void Play(std::string_view script, const std::string& name = "script");
};
