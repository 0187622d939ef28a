// What lies over the play, or leads it. All of it is asked for: see hold.h.
#pragma once
#include "engine/math.h"
#include "game/play/hold.h"

struct Shot {  // where the picture goes in place of him; whoever moves it asks in each frame
  vec2 place{0};
  float size = 0;     // half the height that is seen; 0: as much as before
  float follows = 0;  // of the way there, a second
  float hurries = 0;  // by which that grows, a second; both 0: it is there
  bool operator==(const Shot&) const = default;
};

struct Stage {
  static inline Hold still, silent;  // time; all sound
  static inline Hold faint;          // the play is heard from below a page
  static inline Hold covered;        // a page or a board lies over the thumbs' buttons
  static inline Hold bars;           // a scene is played: no buttons, no hints
  static inline Hold hushed;         // the game music makes room
  static inline Hold noMenu;         // nobody can open it now
  static inline Asked<Shot> shot;
  static inline Asked<vec2> beside;  // what he shall see happen there, unless he leaves it
  static inline float pace = 1;      // of time, for testers

  static void Settle();  // writes time and sound: each frame by menu, HUD and chapter, and at once
  static void EndScenes();  // their hand lets go of all this: with each life, and with the play
};
