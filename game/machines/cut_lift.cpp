// A lift ("chapter1/cut_lift") that hangs above until DOWN has called it. Below, its clips let it
// hear UP instead. If that has sent it up without him, DOWN spelled anew brings it back.
#include "game/words/word_craft.h"
#include "game/words/word_switches.h"
#include "game/world/assets.h"

namespace {

void Move(Assets& lift, bool on, const std::string& word) {
  if (word == "up") lift.SetFlag("up", on);
  else if (on) lift.SetFlag("up", false);
}

// What he orders on his board he spells anew, whatever it was before.
void HearDown(Assets& lift) {
  int down = WordCraft::usingScrambler ? -1 : WordCraft::GetHWCI("down");
  lift.myAnimator->SetBool("down", down >= 0);
  if (down >= 0 && lift.myAnimator->state() == "listening" &&
      WordCraft::IsInReach(lift.object(), WordCraft::WordCenter(down)))
    lift.object()
        .Get<WcToJustWordsSwitcher>()
        ->SwitchJustWordsToAllowedAndKeepSwitch_justWord_allowed("up_down");
}

const Register<ThingKind> kind{{"moving_cut_lift", {.act = Move, .flag = "up", .frame = HearDown}}};

}  // namespace
