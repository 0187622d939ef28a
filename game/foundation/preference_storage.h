// The preference store, with a record of the keys that were written: for each type the list of its
// keys, joined by "-", which therefore no key may hold.
#pragma once
#include <string>

#include "engine/storage/preferences.h"

class PreferenceStorage {
 public:
  bool hasKey(const std::string& name) const { return Preferences::Has(name); }
  int getInt(const std::string& name, int otherwise = 0) const {
    return Preferences::GetInt(name, otherwise);
  }
  float getFloat(const std::string& name, float otherwise = 0) const {
    return Preferences::GetFloat(name, otherwise);
  }
  std::string getString(const std::string& name, std::string otherwise = "") const {
    return Preferences::GetText(name, std::move(otherwise));
  }

  void setInt(const std::string& name, int value) {
    Preferences::SetInt(name, value);
    addKey("keysInt", name);
  }
  void setFloat(const std::string& name, float value) {
    Preferences::SetFloat(name, value);
    addKey("keysFloat", name);
  }
  void setString(const std::string& name, std::string value) {
    Preferences::SetText(name, std::move(value));
    addKey("keysString", name);
  }

  bool saveStorage() { return Preferences::Flush(); }
  // Also what was written past this class.
  void resetStorage(bool (*stays)(std::string_view key)) { Preferences::DeleteAll(stays); }

 private:
  static void addKey(const char* list, const std::string& key);
};
