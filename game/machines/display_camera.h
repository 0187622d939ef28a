// Shows the board of a letter dispenser over the play.
#pragma once

class DisplayCamera {
 public:
  static void EnableCamera(bool condition, int displayTypeIndex, bool usingTimer);
};
