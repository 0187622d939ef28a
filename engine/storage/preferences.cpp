#include "engine/storage/preferences.h"

void Preferences::Open(const std::string&) {}
bool Preferences::Flush() { return true; }
