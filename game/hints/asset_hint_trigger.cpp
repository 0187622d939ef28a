/*
 * Turns a table of semicolon-separated lines into rules, kept in the order of the file. A
 * malformed line is logged and left out, and the rest still load.
 */
#include "game/hints/asset_hint_trigger.h"

#include "engine/log.h"
#include "engine/number.h"
#include "engine/resources/text.h"
#include "game/foundation/text_tools.h"

std::vector<AssetHintTrigger> AssetHintTrigger::ReadTable(const std::string& name) {
  std::vector<AssetHintTrigger> triggers;
  Loaded<TextFile> table = Load<TextFile>("HintSystem/" + name);
  for (std::string_view line : Split(table->text, "\n")) {
    if (line.empty()) continue;
    std::vector<std::string_view> fields = Split(line, ";");
    // A short line is padded with empty fields, so fields[3] can be read: "53;simple;door" gets an
    // empty behaviour and is rejected below. Fields after the fourth are dropped.
    fields.resize(4);
    std::string_view behaviour = fields[3];
    AssetHintTrigger trigger;
    trigger.assetType = fields[1];
    trigger.wordCraft = fields[2];
    if (!ReadNumber(fields[0], trigger.hint) || (behaviour != "inc" && behaviour != "off")) {
      Log::Error("text/", table->path(), ": expected \"hint;kind of thing;word;inc\", or \"off\", ",
                 "found \"", line, "\"");
      continue;
    }
    trigger.switchBehaviour = behaviour == "off" ? off : inc;
    triggers.push_back(trigger);
  }
  return triggers;
}
