// An eye that looks while its word stands, or from one word to the next. Its line shows where.
#include "engine/graphics/line_renderer.h"
#include "game/foundation/object_tree.h"
#include "game/world/assets.h"

namespace {

constexpr float kLineAppearsAfter = 1;  // second

Routine ShowLine(Ref<Assets> censor, bool on) {
  if (on) co_await Seconds(kLineAppearsAfter);
  if (Ref<LineRenderer> line = censor->object().Get<LineRenderer>()) line->SetEnabled(on);
}

void Look(Assets& censor, bool on) {
  censor.object().Send("ActivateCensor", on);
  censor.Run(ShowLine(censor, on));
}

void LookWithWord(Assets& censor, bool on, const std::string&) {
  censor.SetFlag("activate", on);
  Look(censor, on);
}

void LookOrRest(Assets& censor, bool, const std::string& word) {
  LookWithWord(censor, !censor.IsOn(), word);
  myClasses::TellFirst(censor.object(), "Deactivate");
}

const Register<ThingKind> kinds{
    {"censor", {.act = LookWithWord, .flag = "activate"}},
    {"toggle_censor",
     {.act = LookOrRest,
      .begin = [](Assets& censor) { Look(censor, censor.isActivatedAtStart); },
      .flag = "activate"}},
};

}  // namespace
