// A lift ("chapter1/cut_lift") that goes up as often as it is told, and down only once: then its
// rope is cut.
#include "game/world/assets.h"

namespace {

void Move(Assets& lift, bool on, const std::string& word) {
  if (word != "down") return lift.SetFlag(word, on);
  if (!on || std::exchange(lift.alreadyDone, true)) return;
  lift.SetFlag("up", false);
  lift.MakeWordPlain();
}

const Register<ThingKind> kind{{"moving_cut_lift", {.act = Move, .flag = "up"}}};

}  // namespace
