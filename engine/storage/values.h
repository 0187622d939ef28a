// Values by key, and the text that they are written as:
//
//   "segment" int 3
//   "volume" float 0.75
//   "last words" text "cat\x0adog"
//   end
//
// A person may edit it: blank lines and blanks don't matter, nor does the order. Without its last
// line it has been cut off.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <variant>

using Values = std::map<std::string, std::variant<int, float, std::string>, std::less<>>;

std::string WriteValues(const Values& values);
// Fills in every line that can be read. Gives the number of the first one that can't, or 0.
int ReadValues(std::string_view text, Values& values);
