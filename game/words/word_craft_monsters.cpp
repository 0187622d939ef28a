#include "game/words/word_craft.h"

bool WordCraft::TransformerWordcraft(const std::string&) { return false; }
void WordCraft::BuildMonster(const std::string&, int) {}
