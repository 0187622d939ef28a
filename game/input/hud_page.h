// A page over the world. While one is open the controls of the play are gone, and keys and pads do
// what fingers do: one of its words is always chosen, and light falls through it.
//
//   "HudPage": {"words": ["resume", "chapters"], "light": "light"}
//   "HudPage": {"back": "back", "on": "on"}
//
//                       keyboard             pad
//   another word        arrows, W A S D      stick, arrows
//   the chosen word     Return               lower button
//   right corner        the same, on a page without words
//   left corner         Escape               right button
#pragma once
#include <vector>

#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_area.h"

class HudPage : public Component {
 public:
  // The play waits behind it, and is silent. Boards lie over a play that goes on.
  bool holdsTime = true, holdsSound = true;
  bool faint = false;              // it goes on being heard, from far below
  std::vector<Ref<Button>> words;  // from above
  Ref<Image> light;                // stands behind the chosen one
  Ref<Button> back, on;            // the left corner, and the right one
  Ref<ScrollArea> reading;         // a text that is longer than its sheet; up and down move it

  // Seconds until the right corner answers, for pages that nobody has opened: whoever still jumps
  // when one comes has his thumb right there.
  float unasked = 0;

  // The left corner of the page on top, for the back key. False when that page has none.
  static bool GoBack();
  static void Leave();     // by that corner, or by the first word where there is none
  static bool any_open();  // also in the frame in which a key has closed it

  void LetTimeGoOn();  // while it is still being taken away

  void Enabled() override;
  void Disabled() override;
  void Frame() override;

 private:
  void Choose(int step);
  void Light();
  static void Press(const Ref<Button>& button);

  int chosen_ = 0;
  double opened_ = 0;

  BOOST_DESCRIBE_CLASS(HudPage, (Component),
                       (holdsTime, holdsSound, faint, words, light, back, on, reading, unasked), (),
                       ())
};
