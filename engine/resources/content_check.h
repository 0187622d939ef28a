// Reads the content as the game would, and plays none of it. What is wrong goes to the log, with
// its file and place.
#pragma once

#include <string>

struct Options;

// Every scene, template and animation there is. The result is the program's exit code.
int CheckContent(const Options& options);
// One of them, such as "templates/prologue/up.json".
void CheckFile(const std::string& file);
