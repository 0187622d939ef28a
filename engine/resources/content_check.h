#pragma once

#include <string>

struct Options;

// Loads every scene, template and animation there is, without playing any. What is wrong goes to
// the log with its file and place; the result is the program's exit code.
int CheckContent(const Options& options);
// The same for one file, such as "templates/prologue/up.json".
void CheckFile(const std::string& file);
