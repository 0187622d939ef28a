/*
 * Keeps the rules in force as one bit each, by their order in the enum. LetHold empties the set
 * first, so nothing of an earlier segment lingers.
 */
#include "game/play/rules.h"

#include "game/foundation/renewed.h"

namespace {

PerChapter<unsigned> in_force = 0u;

unsigned Bit(Rule rule) { return 1u << static_cast<unsigned>(rule); }

}  // namespace

bool Holds(Rule rule) { return in_force & Bit(rule); }

void LetHold(const std::vector<Rule>& of_chapter, const std::vector<Rule>& of_segment) {
  in_force = 0u;
  for (const auto* rules : {&of_chapter, &of_segment})
    for (Rule rule : *rules) in_force |= Bit(rule);
}
