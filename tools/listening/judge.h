// What ears would notice of a sound or a piece, in lines that a person can act on.
#pragma once
#include <string>
#include <vector>

#include "tools/render_sound/ears.h"
#include "tools/render_sound/recipe.h"

class Report {
 public:
  void Tell(const std::string& subject, const std::string& text);
  void Warn(const std::string& text);  // of what is wrong
  void Print() const;

 private:
  std::vector<std::string> lines_, warnings_;
};

void JudgeLoudness(const std::vector<Samples>& channels, Report& report);
// How it begins, rings and fades, and how far its takes differ.
void JudgeSound(const std::vector<std::vector<Samples>>& takes, Report& report);
// What its notes do: where they stand, whether they sing, and what rubs.
void JudgePiece(const Recipe& recipe, const Family& family, Report& report);
// Where a loop begins again.
void JudgeSeam(const std::vector<Samples>& channels, Report& report);

std::string Percent(float share);
