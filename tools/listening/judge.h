// What ears would notice of a sound or a piece, in lines that a person can act on.
#pragma once
#include <string>
#include <vector>

#include "tools/listening/ears.h"
#include "tools/render_sound/recipe.h"

void Tell(const std::string& subject, const std::string& text);
void Warn(const std::string& text);  // of what is wrong

void JudgeLoudness(const std::vector<Samples>& channels);
// How it begins, rings and fades, and how far its takes differ.
void JudgeSound(const std::vector<std::vector<Samples>>& takes);
// What its notes do: where they stand, whether they sing, and what rubs.
void JudgePiece(const Recipe& recipe, const Family& family);
// Where a loop begins again.
void JudgeSeam(const std::vector<Samples>& channels);

std::string Percent(float share);
