#include "game/hints/asset_hint_trigger.h"

#include <sstream>

#include "engine/log.h"
#include "engine/number.h"
#include "engine/resources/text.h"

std::vector<AssetHintTrigger> AssetHintTrigger::ReadTable(const std::string& name) {
  std::vector<AssetHintTrigger> triggers;
  std::istringstream lines(Load<TextFile>("HintSystem/" + name)->text);
  for (std::string line; std::getline(lines, line);) {
    if (line.empty()) continue;
    AssetHintTrigger trigger;
    std::istringstream fields(line);
    std::string hint, behaviour;
    std::getline(fields, hint, ';');
    std::getline(fields, trigger.assetType, ';');
    std::getline(fields, trigger.wordCraft, ';');
    std::getline(fields, behaviour, ';');
    if (!ReadNumber(hint, trigger.hint) || (behaviour != "inc" && behaviour != "off")) {
      Log::Error(name, ": \"", line, "\" isn't \"hint;kind of thing;word;inc\", or \"off\"");
      continue;
    }
    trigger.switchBehaviour = behaviour == "off" ? off : inc;
    triggers.push_back(trigger);
  }
  return triggers;
}
