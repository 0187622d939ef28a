// The way to all that the game remembers: progress, settings, found words, statistics.
//
// A key that was never written reads as what the caller names instead, or else as 0 or an empty
// text. Writes reach the disk with SaveGameStorage, which belongs after each group of them. That is
// done once, as the frame ends.
#pragma once
#include <memory>
#include <set>
#include <string>

#include "engine/object/event.h"
#include "game/foundation/save_game_storage.h"

class SaveGameWrapper {
 public:
  using Words = std::set<std::string, std::less<>>;

  static SaveGameWrapper& getInstance();
  // Every run begins with this: it brings what an older build left behind to this build's form.
  void UpdateStorage();

  // ---- where it is kept: in the preference store, until a platform has a place of its own
  bool IsInitialized() const { return mLocalStorage->IsInitialized(); }
  void SetLocalStorage(std::unique_ptr<I_SaveGameStorage> storage);
  static inline Event<> OnStorageChanged;  // what was read from the old one no longer holds
  // Copies all that the source has a list of, so that a new place begins where the old one ended.
  static void SynchroniseStorages(const I_SaveGameStorage& source, I_SaveGameStorage& target);

  bool HasKey(const std::string& name) const { return mLocalStorage->hasKey(name); }
  int GetInt(const std::string& name, int otherwise = 0) const {
    return mLocalStorage->getInt(name, otherwise);
  }
  float GetFloat(const std::string& name, float otherwise = 0) const {
    return mLocalStorage->getFloat(name, otherwise);
  }
  std::string GetString(const std::string& name, std::string otherwise = "") const {
    return mLocalStorage->getString(name, std::move(otherwise));
  }
  void SetInt(const std::string& name, int value) { mLocalStorage->setInt(name, value); }
  void SetFloat(const std::string& name, float value) { mLocalStorage->setFloat(name, value); }
  void SetString(const std::string& name, std::string value) {
    mLocalStorage->setString(name, std::move(value));
  }

  // A set of words, kept in a form that spoils no surprise to whoever opens the file. Words hold
  // neither ":" nor "!".
  Words GetDictionary(const std::string& key) const;
  void SetDictionary(const std::string& name, const Words& words);

  void SaveGameStorage() { mLocalStorage->saveStorage(); }
  // But for the keys that are to stay.
  void ResetEverything(bool (*stays)(std::string_view key) = nullptr) {
    mLocalStorage->resetStorage(stays);
  }

 private:
  SaveGameWrapper();

  std::unique_ptr<I_SaveGameStorage> mLocalStorage;
};

inline SaveGameWrapper& Saves() { return SaveGameWrapper::getInstance(); }
