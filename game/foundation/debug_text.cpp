/*
 * Takes over the text fields of the first DebugText as static lines, so that code anywhere can
 * write to them without knowing the object.
 */
#include "game/foundation/debug_text.h"

#include <utility>

#include "engine/log.h"
#include "game/foundation/developer_cfg.h"

COMPONENTS(DebugText, Debug_Functions);

// Every chapter brings one, and the first stays.
void DebugText::Create() {
  if (!DeveloperCfg::debug || lines_[0].text) return Destroy(object());
  lines_ = {Line{text}, Line{text2}};
}

void DebugText::Show(int number, const std::string& line) {
  Line& now = lines_[number];
  // After A and B, another A equals before_last and is dropped, so B stays on show.
  if (!now.text || line == now.last || line == now.before_last) return;
  Log::Game("New Debug Text: ", line, " oldText: ", now.last);
  now.text->text = line;
  now.before_last = std::exchange(now.last, line);
}
