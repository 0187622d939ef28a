// The preference store, with a record of the keys that were written: for each type the list of its
// keys, joined by "-", which therefore no key may hold.
#pragma once
#include "engine/storage/preferences.h"
#include "game/foundation/save_game_storage.h"

class PreferenceStorage : public I_SaveGameStorage {
 public:
  bool IsInitialized() const override { return true; }

  bool hasKey(const std::string& name) const override { return Preferences::Has(name); }
  int getInt(const std::string& name, int otherwise) const override {
    return Preferences::GetInt(name, otherwise);
  }
  float getFloat(const std::string& name, float otherwise) const override {
    return Preferences::GetFloat(name, otherwise);
  }
  std::string getString(const std::string& name, std::string otherwise) const override {
    return Preferences::GetText(name, std::move(otherwise));
  }

  void setInt(const std::string& name, int value) override {
    Preferences::SetInt(name, value);
    addKey("keysInt", name);
  }
  void setFloat(const std::string& name, float value) override {
    Preferences::SetFloat(name, value);
    addKey("keysFloat", name);
  }
  void setString(const std::string& name, std::string value) override {
    Preferences::SetText(name, std::move(value));
    addKey("keysString", name);
  }

  void saveStorage() override { Preferences::FlushSoon(); }
  // Also what was written past this class.
  void resetStorage(bool (*stays)(std::string_view key)) override { Preferences::DeleteAll(stays); }

 private:
  static void addKey(const char* list, const std::string& key);
};
