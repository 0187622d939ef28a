// A place that keeps what the game remembers. The preference store is one; a platform with a place
// of its own hands it to the game with SaveGameWrapper::SetLocalStorage.
//
// Each key has a value of one type. Asked for as another, or never written, it reads as what the
// caller names instead.
#pragma once
#include <string>
#include <string_view>

class I_SaveGameStorage {
 public:
  virtual ~I_SaveGameStorage() = default;
  virtual bool IsInitialized() const = 0;  // nothing is read or written before

  virtual bool hasKey(const std::string& name) const = 0;
  virtual int getInt(const std::string& name, int otherwise) const = 0;
  virtual float getFloat(const std::string& name, float otherwise) const = 0;
  virtual std::string getString(const std::string& name, std::string otherwise) const = 0;
  virtual void setInt(const std::string& name, int value) = 0;
  virtual void setFloat(const std::string& name, float value) = 0;
  virtual void setString(const std::string& name, std::string value) = 0;

  virtual void saveStorage() = 0;  // often several times in a frame
  virtual void resetStorage(bool (*stays)(std::string_view key)) = 0;
};
