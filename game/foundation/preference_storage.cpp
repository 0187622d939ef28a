/*
 * Keeps keys in one preference text, joined by hyphens, each added once.
 */
#include "game/foundation/preference_storage.h"

void PreferenceStorage::addKey(const char* list, const std::string& key) {
  if (!Preferences::Has(list)) return Preferences::SetText(list, key);
  std::string keys = Preferences::GetText(list);
  // The outer hyphens keep "cat" from being found in "cats-dog".
  if (("-" + keys + "-").find("-" + key + "-") == std::string::npos)
    Preferences::SetText(list, keys + "-" + key);
}
